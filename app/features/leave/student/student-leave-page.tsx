/*
 * Makes a page of its own out of one child's requests, with the child in the app bar and the list
 * below. The screen definition builds the StudentLeave from the arguments and wraps it in a
 * controller.
 */
import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { defineScreen } from '#shell/screen.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { StudentLeave } from './student-leave';
import { StudentLeaveList } from './student-leave-list';

/**
 * Without a day or a class, StudentLeave falls back on today and the class of the session.
 */
interface StudentLeaveArgs {
  argumentStudent: StudentSummary;
  argumentDate?: Date;
  argumentClassroom?: Classroom;
}

function StudentLeavePage({ controller: { leave } }: { controller: { leave: StudentLeave } }) {
  const { fullName, nickName, avatarUrl } = leave.student;
  return (
    <>
      <AppBar
        title={<ChildHeader fullName={fullName} nickname={nickName} photo={avatarUrl} />}
        onBack={leave.app.layers.back}
      />
      <StudentLeaveList leave={leave} />
    </>
  );
}

export const screen = defineScreen(
  (app, { argumentStudent, argumentDate, argumentClassroom }: StudentLeaveArgs) => {
    const leave = new StudentLeave(app, argumentStudent, argumentDate, argumentClassroom);
    // Starting and refreshing are the same load, which can be handed over bare because
    // StudentLeave binds its methods.
    return { leave, start: leave.load, refresh: leave.load };
  },
  StudentLeavePage,
  { shows: ['leave', 'attendance'], staleAfter: 10 },
);
