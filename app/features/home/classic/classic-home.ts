import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { fetchTeacherInfo } from '#session/sync.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import type { TodayStudentMessage } from '../figures/records';
import { HomeTab } from '../home-tab';
import { classicFeatures, classicFigures, withOverflow } from '../offers/classic';

/** Today in the teacher's class. */
export class ClassicHome extends HomeTab {
  protected get shownFigures() {
    return classicFigures(this.app.session);
  }

  get features() {
    return withOverflow(classicFeatures(this.app.session));
  }

  get mayChooseClass() {
    return this.app.session.classes.length > 1;
  }

  openAttendance() {
    void this.open('/attendance');
  }

  openMessage({
    StudentMessageId,
    Created,
    Status,
    MessageContent,
    ...child
  }: TodayStudentMessage) {
    void this.open('/reminderDetail', {
      argumentReminder: { StudentMessageId, Created, Status, MessageContent },
      argumentStudent: child,
    });
  }

  async chooseClass() {
    const { app } = this;
    await app.task(() => this.#readClasses(), { key: 'classes', cover: true });
    const { classes, classroom } = app.session;
    const id = await chooseOption(app.layers, {
      title: t('Chọn lớp'),
      options: inOrder(classes).map(({ ClassroomId = '', ClassName }) => ({
        value: ClassroomId,
        label: withClassTitle(ClassName),
      })),
      selected: classroom.ClassroomId,
    });
    const chosen = classes.find(({ ClassroomId }) => ClassroomId === id);
    if (!chosen) return;
    app.analytics.log('Khác', 'Đăng nhập', 'Chọn lớp');
    app.session.selectClass({ ...chosen, IsSelected: true });
  }

  async chooseMealTask() {
    const task = await chooseOption(this.app.layers, {
      options: [
        {
          value: 'photo',
          icon: 'ic_menu_camera',
          label: t('option_menu_camera'),
          description: t('option_menu_camera_desc'),
        },
        {
          value: 'menu',
          icon: 'ic_menu_detail',
          label: t('option_menu_detail'),
          description: t('option_menu_detail_desc'),
        },
      ],
    });
    if (task) void this.open('/menuMeal');
  }

  /** Without an answer, the classes that are known already must do. */
  async #readClasses() {
    const { service, session } = this.app;
    await fetchTeacherInfo(service).then(session.saveTeacher, (error) => console.debug(error));
  }
}

/** By name, after the one that stands for the whole school. */
function inOrder(classes: Classroom[]): Classroom[] {
  const isClass = ({ ClassroomId }: Classroom) => Number(ClassroomId !== WHOLE_SCHOOL_ID);
  return classes.toSorted(
    (a, b) => isClass(a) - isClass(b) || `${a.ClassName}`.localeCompare(`${b.ClassName}`, 'vi'),
  );
}
