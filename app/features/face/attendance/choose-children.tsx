/*
 * Lets children be chosen for face attendance, with a search by name that the service answers.
 * childrenToMark builds the list for both uses: another child for one face, or several children at
 * once. For several, the sheet combines that list with a ChildChoice, which holds the picks apart
 * from the rows. Pressing the button hands the picks to save, and the sheet closes only when that
 * succeeds.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { fetchStudents } from '#features/attendance/requests.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { PagedList } from '#state/paged-list.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { pickChild } from '#ui/lists/pick-child.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import styles from './choose-children.module.css';
import type { Candidate } from './match-faces';
import { isRecording } from './record-together';

const keyOf = ({ studentId }: StudentSummary) => studentId;

function headerOf({ fullName, nickName, avatarUrl, className }: StudentSummary, args: FaceArgs) {
  // The class is named only when the whole school is shown; within one class it would be the same
  // on each row.
  const hasClasses = args.argumentClassroom.ClassroomId === WHOLE_SCHOOL_ID;
  return {
    fullName,
    nickname: nickName,
    photo: avatarUrl,
    className: hasClasses ? className : undefined,
  };
}

/** The children of the class who can be marked now, searched by name; some stand first. */
function childrenToMark(
  app: App,
  { argumentAttendanceFor, argumentClassroom, argumentDate }: FaceArgs,
  first: readonly Candidate[] = [],
) {
  const { notAttend, attended } = AttendanceStatus;
  // The status to look for is the one before the marking: notAttend when marking as attended,
  // otherwise attended.
  const status = argumentAttendanceFor === attended ? notAttend : attended;
  // With candidates A and B the places are 0 and 1, and everyone else shares 2. Without candidates
  // everyone gets 0.
  const placeOf = ({ studentId }: StudentSummary) => {
    const place = first.findIndex(({ id }) => id === studentId);
    return place < 0 ? first.length : place;
  };
  return new PagedList<string, StudentSummary>({
    key: keyOf,
    take: Number.POSITIVE_INFINITY,
    // The query has no page, so one read brings all matches and the page number is ignored. Spaces
    // around the name are cut off.
    read: async (search, _page, signal) => {
      const query = {
        classroomId: argumentClassroom.ClassroomId ?? '',
        date: argumentDate,
        statuses: [status],
        fullName: search.trim(),
      };
      const children = await fetchStudents(app.service, query, signal);
      // Sorting is stable, so children with equal places stay in the order of the reply.
      return children.toSorted((a, b) => placeOf(a) - placeOf(b));
    },
  });
}

/** Another child for a face: those whom it resembles first. */
export function chooseForFace(
  app: App,
  args: FaceArgs,
  candidates: readonly Candidate[],
): Promise<StudentSummary | undefined> {
  // In the classic area the children come from the arguments, and the candidates have no influence
  // on their order.
  const isClassic = app.area === 'classic';
  return pickChild(app.layers, {
    title: t('change_student_face'),
    ...(isClassic && { subtitle: t('you_can_choose_another_student') }),
    children: isClassic ? (args.argumentStudentList ?? []) : childrenToMark(app, args, candidates),
    withClass: args.argumentClassroom.ClassroomId === WHOLE_SCHOOL_ID,
  });
}

/** Several children at once. Those who were picked stay so when another name is searched. */
class ChildChoice {
  /**
   * Replaced by a new array on each change and not altered in place, because with deep off MobX
   * notices only the assignment.
   */
  picked: readonly StudentSummary[] = [];

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  has({ studentId }: StudentSummary): boolean {
    // Compares ids and not objects, since another search reads the children anew.
    return this.picked.some((one) => one.studentId === studentId);
  }

  toggle(child: StudentSummary) {
    // From A and B, toggling A leaves B, while toggling C gives A, B and C in the order of
    // picking.
    this.picked = this.has(child)
      ? this.picked.filter(({ studentId }) => studentId !== child.studentId)
      : [...this.picked, child];
  }
}

/** Closes once the chosen children are saved. */
export async function chooseByHand(
  app: App,
  args: FaceArgs,
  save: (children: readonly StudentSummary[]) => Promise<boolean>,
): Promise<void> {
  const children = childrenToMark(app, args);
  // Starts the first read with an empty name and does not wait for it, so the sheet can open at
  // once.
  void children.load('');
  const options = {
    title: t('Chọn học sinh điểm danh'),
    // Asked as a function, so it answers for the moment of closing: while a recording runs, the
    // sheet stays.
    mayClose: () => !isRecording(app),
  };
  await openSheet(app.layers, options, (close) => (
    <Chooser
      app={app}
      args={args}
      from={children}
      choice={new ChildChoice()}
      onDone={async (chosen) => {
        // When save gives false the sheet stays open, and the teacher can try again.
        if (await save(chosen)) close();
      }}
    />
  ));
}

interface ChooserProps {
  app: App;
  args: FaceArgs;
  from: PagedList<string, StudentSummary>;
  choice: ChildChoice;
  onDone: (chosen: readonly StudentSummary[]) => void;
}

/**
 * The button works on the picks, not on the visible rows, so children hidden by the current search
 * are still counted and saved. With two picked its label ends in (2); with none it is disabled.
 */
const Chooser = observer(({ app, args, from, choice, onDone }: ChooserProps) => (
  <div className={styles.chooser}>
    <SearchField hint={t('enter_name_nickname')} onSearch={(text) => void from.load(text)} />
    <RefreshList from={from} rows={from.rows} keyOf={keyOf} cards pull={false}>
      {(child) => (
        <ChildRow
          {...headerOf(child, args)}
          mark="checkbox"
          selected={choice.has(child)}
          onClick={() => choice.toggle(child)}
        />
      )}
    </RefreshList>
    <Button
      size="large"
      disabled={choice.picked.length === 0}
      busy={isRecording(app)}
      onClick={() => onDone(choice.picked)}
    >
      {t('Chọn')} {choice.picked.length > 0 && `(${choice.picked.length})`}
    </Button>
  </div>
));
