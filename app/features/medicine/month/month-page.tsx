/*
 * Shows one child's medicine of a month as a full page, with the child's name as the title. The
 * controller turns the screen's arguments into a single StudentMedicine, which holds the child,
 * the month and what was loaded; the page observes that object and draws from it. Tapping the
 * title offers other children, and the one picked is shown in the same object, so the month stays.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { type Classroom, wholeSchool } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { defineScreen } from '#shell/screen.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { TitleButton } from '#ui/basics/title-button.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { logMedicine } from '../actions';
import { pickStudent } from './pick-student';
import { StudentMedicine } from './student-medicine';
import { StudentMedicineView } from './student-medicine-view';

interface MonthArgs {
  argumentStudent: StudentSummary;
  argumentDate?: Date;
  /** Among whose children the page can turn to another. */
  argumentClassroom?: Classroom;
}

class MonthController {
  readonly medicine: StudentMedicine;

  constructor(
    readonly app: App,
    private readonly args: MonthArgs,
  ) {
    const { argumentStudent: student, argumentDate: month } = args;
    // Without a date the key is left out and StudentMedicine falls back to the present month. Any
    // day of a month will do, since it goes to the month's first day.
    this.medicine = new StudentMedicine(app, { student, ...(month && { month }) });
  }

  start() {
    logMedicine(this.app, 'Xem theo học sinh tháng');
    return this.refresh();
  }

  /**
   * Arrow properties, because the page takes refresh and choose out of the controller and passes
   * them on bare; as plain methods they would lose their this.
   */
  refresh = () => this.medicine.load();

  choose = async (): Promise<void> => {
    const { ClassroomId: classroomId = '' } = this.args.argumentClassroom ?? wholeSchool;
    // Read at the time of the tap, so a month that the user has stepped to counts, not the one in
    // the arguments.
    const { month, student: showing } = this.medicine;
    const student = await pickStudent(this.app, { classroomId, month, showing });
    // With no child picked the page stays as it is. Otherwise show keeps the month, drops the
    // chosen day and loads.
    if (student) await this.medicine.show({ student });
  };
}

const MonthPage = observer(({ controller }: { controller: MonthController }) => {
  const { app, medicine, refresh, choose } = controller;
  const { fullName, nickName } = medicine.student;
  return (
    <>
      <AppBar
        title={
          <TitleButton onClick={choose}>{formatNameWithDetail(fullName, nickName)}</TitleButton>
        }
        onBack={app.layers.back}
      />
      <PullToRefresh onRefresh={refresh} refreshing={medicine.loaded.state === 'refreshing'}>
        <StudentMedicineView medicine={medicine} />
      </PullToRefresh>
    </>
  );
});

export const screen = defineScreen(
  (app, args: MonthArgs) => new MonthController(app, args),
  MonthPage,
  { shows: ['medicine'], staleAfter: 10 },
);
