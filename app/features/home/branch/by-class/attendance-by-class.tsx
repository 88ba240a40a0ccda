/*
 * Opens a sheet with one attendance bar per class and a switch between main and sub classes. A
 * loader made for each opening fetches the rows for the home's day and chosen kind; the switch
 * changes the kind on the home and loads again. The sheet's component observes the home, so the
 * switch follows the stored kind, and the rows pass through a filter before they become bars.
 */
import { observer } from 'mobx-react-lite';
import type { ClassAttendanceStats } from '#features/attendance/records.ts';
import { fetchAttendanceByClass } from '#features/attendance/requests.ts';
import { EClassType } from '#session/records.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { SegmentedSwitch } from '#ui/fields/segmented-switch.tsx';
import { ClassBars } from '#ui/figures/class-bars.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { BranchHome } from '../branch-home';
import styles from './attendance-by-class.module.css';

type Classes = Loader<{ date: Date; classType: number }, ClassAttendanceStats[]>;

/** Shows how the children of each class stand on the day of the home. */
export function showAttendanceByClass(home: BranchHome): Promise<void> {
  const { service, layers } = home.app;
  const classes: Classes = new Loader((query, signal) =>
    fetchAttendanceByClass(service, query, signal),
  );
  // Day and kind are read at each call rather than once, so a reload asks for what is chosen by
  // then.
  const read = () => classes.load({ date: home.dashboard.day, classType: home.classKind });
  void read();
  // The kind has to be set before reading, because read takes it from the home. As it is kept
  // there and not in the sheet, the same home opens the next sheet with the last choice.
  const choose = (kind: number) => {
    home.classKind = kind;
    void read();
  };
  return openSheet(layers, { title: t('Điểm danh'), tall: true }, () => (
    <AttendanceByClass home={home} classes={classes} onChoose={choose} />
  ));
}

interface AttendanceByClassProps {
  home: BranchHome;
  classes: Classes;
  onChoose: (kind: number) => void;
}

const AttendanceByClass = observer(({ home, classes, onChoose }: AttendanceByClassProps) => (
  <div className={styles.place}>
    <SegmentedSwitch
      label={t('class')}
      options={[
        { value: EClassType.mainClass, label: t('main_class') },
        { value: EClassType.subClass, label: t('sub_class') },
      ]}
      value={home.classKind}
      onChange={onChoose}
    />
    <LoadState of={classes}>
      {(rows) => (
        <ClassBars
          legend={[
            { label: t('Đi học'), tone: 'present' },
            { label: t('Có phép'), tone: 'leave' },
            { label: t('Chưa điểm danh'), tone: 'waiting' },
            { label: t('Không phép'), tone: 'no-leave' },
          ]}
          empty={t('Chưa có học sinh nào có kết quả điểm danh')}
          classes={withResults(rows, home.classKind).map((row) => ({
            id: row.ClassroomId,
            name: row.ClassName,
            photo: row.AvatarUrl,
            total: row.Total,
            segments: [
              { count: row.InClass, tone: 'present' },
              { count: row.NotCheckedIn, tone: 'waiting' },
              { count: row.AbsenceSchool, tone: 'leave' },
              { count: row.AbsenceSchoolNoPermission, tone: 'no-leave' },
            ],
          }))}
        />
      )}
    </LoadState>
  </div>
));

/** Sub classes don't meet every day: those in which nobody is marked are left out. */
function withResults(classes: ClassAttendanceStats[], kind: number): ClassAttendanceStats[] {
  // Main classes are kept even when nobody is marked yet. A sub class with Total 20 and
  // NotCheckedIn 20 is dropped; with NotCheckedIn 19 one child has a result, so it stays.
  if (kind === EClassType.mainClass) return classes;
  return classes.filter(({ Total, NotCheckedIn }) => Total !== NotCheckedIn);
}
