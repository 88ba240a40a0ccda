import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { fetchTeacherInfo } from '#session/sync.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';

/** Lets a teacher change to another of her classes; gives it. */
export async function chooseOwnClass(
  app: App,
  selected = app.session.classroom,
): Promise<Classroom | undefined> {
  const chosen = await pickOwnClass(app, selected);
  if (!chosen) return undefined;
  app.analytics.log('Khác', 'Đăng nhập', 'Chọn lớp');
  app.session.selectClass({ ...chosen, IsSelected: true });
  return chosen;
}

/** Lets a teacher name one of her classes, for one page alone. */
export async function pickOwnClass(app: App, selected: Classroom): Promise<Classroom | undefined> {
  await readClasses(app, { cover: true });
  const { classes } = app.session;
  const id = await chooseOption(app.layers, {
    label: t('Chọn lớp'),
    options: inOrder(classes).map(({ ClassroomId = '', ClassName }) => ({
      value: ClassroomId,
      label: withClassTitle(ClassName),
    })),
    selected: selected.ClassroomId,
  });
  return classes.find(({ ClassroomId }) => ClassroomId === id);
}

/**
 * Takes over her classes alone: another role would lead to another home, which only a sync opens.
 * Without an answer, the classes that are known already must do.
 */
export function readClasses(app: App, { cover = false } = {}): Promise<void> {
  const { service, session } = app;
  const read = () =>
    fetchTeacherInfo(service).then(
      ({ ClassroomTeachingAssignment }) =>
        session.saveTeacher({ ...session.teacher, ClassroomTeachingAssignment }),
      (error) => console.debug(error),
    );
  // Whoever waits for them isn't sent on because a home is reading them, too.
  return cover ? app.waitFor(read()) : app.task(read, { key: 'classes', isRead: true });
}

/** By name, after the one that stands for the whole school. */
function inOrder(classes: Classroom[]): Classroom[] {
  const isClass = ({ ClassroomId }: Classroom) => Number(ClassroomId !== WHOLE_SCHOOL_ID);
  return classes.toSorted(
    (a, b) => isClass(a) - isClass(b) || `${a.ClassName}`.localeCompare(`${b.ClassName}`, 'vi'),
  );
}
