/*
 * Lays out the medicine page: an app bar, the switch between the views, and two pages to swipe
 * between, by date and by child. The area decides which controls appear, such as a strip of days
 * or fields to pick from, so one page serves different kinds of users. The components keep no
 * state of their own; they read the lists model and pass its bound methods as handlers. The screen
 * definition at the end makes one model for the page and hands it over as the controller.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate } from '#text/dates.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { DayStrip } from '#ui/dates/day-strip.tsx';
import { MonthStepper } from '#ui/dates/month-stepper.tsx';
import { PickField } from '#ui/fields/pick-field.tsx';
import { SegmentedSwitch } from '#ui/fields/segmented-switch.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { SwipePages } from '#ui/tabs/swipe-pages.tsx';
import { DayList } from './day-list';
import { EMedicineGroupType, MedicineLists } from './medicine-lists';
import styles from './medicine-page.module.css';
import { StudentList } from './student-list';

interface ListsProps {
  lists: MedicineLists;
}

const { byDate, byStudent } = EMedicineGroupType;

const MedicinePage = observer(({ controller: lists }: { controller: MedicineLists }) => {
  // Without a class neither view could load anything, so the page then shows a message in place of
  // both. The switch stays above it where the area puts it there.
  const { app, area, choice, groupType } = lists;
  return (
    <>
      <AppBar
        title={t('Dặn thuốc')}
        onBack={app.layers.back}
        action={area.choosesClass ? <BranchAction lists={lists} /> : <Today lists={lists} />}
      />
      {!area.iconSwitch && (
        <div className={styles.switch}>
          <GroupSwitch lists={lists} />
        </div>
      )}
      {choice.classroomId ? (
        <SwipePages
          value={groupType}
          onChange={lists.group}
          pages={[
            { value: byDate, content: <ByDate lists={lists} /> },
            { value: byStudent, content: <ByStudent lists={lists} /> },
          ]}
        />
      ) : (
        <EmptyState title={t('Giáo viên chưa được phân công giảng dạy')} />
      )}
    </>
  );
});

const GroupSwitch = observer(({ lists }: ListsProps) => {
  // With icons the words move into the label of each icon, so the options keep their names either
  // way. Tapping goes through `chooseGroup`, which logs, whereas the swipe pages call `group`.
  const { iconSwitch } = lists.area;
  return (
    <SegmentedSwitch
      label={t('Dặn thuốc')}
      value={lists.groupType}
      onChange={lists.chooseGroup}
      options={[
        {
          value: byDate,
          label: iconSwitch ? <Icon name="ic_list" label={t('Theo ngày')} /> : t('Theo ngày'),
        },
        {
          value: byStudent,
          label: iconSwitch ? (
            <Icon name="ic_profile" label={t('Theo học sinh')} />
          ) : (
            t('Theo học sinh')
          ),
        },
      ]}
    />
  );
});

/**
 * Needs no observer, as it reads nothing that changes; the switch inside observes for itself.
 */
const BranchAction = ({ lists }: ListsProps) => (
  <div className={styles.action}>
    <IconButton icon="ic_search" label={t('search_hint')} onClick={lists.findChild} />
    <GroupSwitch lists={lists} />
  </div>
);

const Today = observer(({ lists }: ListsProps) => {
  // The button concerns the day alone, so it disappears while the children of a month show.
  if (lists.groupType !== byDate) return null;
  return (
    <Button look="text" disabled={lists.day.isToday} onClick={() => lists.showDay(new Date())}>
      {t('Hôm nay')}
    </Button>
  );
});

/**
 * Both branches end in the model's `showDay`: the strip hands over a date directly, while the
 * field first opens a picker through `pickDay`.
 */
const ByDate = observer(({ lists }: ListsProps) => (
  <>
    {lists.area.dayStrip ? (
      <DayStrip day={lists.day.date} onDay={lists.showDay} />
    ) : (
      <Filters
        lists={lists}
        label="Ngày"
        period={formatDate(lists.day.date)}
        onPeriod={lists.pickDay}
      />
    )}
    <DayList lists={lists} />
  </>
));

/**
 * The month is written out in the stepper and shortened in the field: October 2025 reads "Tháng
 * 10/2025" in the one and "T10/2025" in the other.
 */
const ByStudent = observer(({ lists }: ListsProps) => (
  <>
    {lists.area.dayStrip ? (
      <MonthStepper
        month={lists.month}
        onMonth={lists.showMonth}
        title={`${t('Tháng ')}${formatDate(lists.month, 'M/yyyy')}`}
      />
    ) : (
      <Filters
        lists={lists}
        label={t('Tháng')}
        period={`T${formatDate(lists.month, 'M/yyyy')}`}
        onPeriod={lists.pickMonth}
      />
    )}
    <StudentList lists={lists} />
  </>
));

/**
 * One set of fields serves both views. The caller brings the finished text of the period and what
 * a tap on it does, so the fields needn't know whether it is a day or a month.
 */
interface FiltersProps extends ListsProps {
  label: string;
  period: string;
  onPeriod: () => void;
}

/** The class, the day or month, and the children that a manager has chosen. */
const Filters = observer(
  ({ lists: { choice, chooseClass, removeChild }, label, period, onPeriod }: FiltersProps) => (
    <>
      <div className={styles.filters}>
        <PickField
          label={t('Lớp')}
          value={withClassTitle(choice.classroom.ClassName)}
          icon="ic_arrow_down"
          onPick={chooseClass}
        />
        <PickField label={label} value={period} icon="ic_calendar_round" onPick={onPeriod} />
      </div>
      {choice.children.length > 0 && (
        <ul className={styles.children}>
          {choice.children.map((child) => (
            <li key={child.studentId}>
              <strong>{child.fullName}</strong>
              {child.nickName && <span>({child.nickName})</span>}
              <IconButton
                icon="X"
                label={`${t('Xóa')} ${child.fullName ?? ''}`}
                onClick={() => removeChild(child)}
              />
            </li>
          ))}
        </ul>
      )}
    </>
  ),
);

/**
 * The factory runs with the app and gives the model that `MedicinePage` receives as `controller`.
 */
export const screen = defineScreen((app) => new MedicineLists(app), MedicinePage, {
  shows: ['medicine'],
  staleAfter: 10,
});
