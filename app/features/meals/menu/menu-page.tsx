/*
 * Shows the menu of one day, with a `DayMenu` as the controller that the parts of the page share.
 * Flags of its area pick the layout: stepping through days or a calendar button, the class and
 * school buttons, and cards with a roll or rows with one photo. Each part is an observer that
 * reads what it needs from the controller, so typing into the note redraws `Note` and not the list
 * of meals.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { TextArea } from '#ui/fields/text-area.tsx';
import { RefreshPlace } from '#ui/lists/refresh-place.tsx';
import { dayText } from '../day-text';
import type { MenuArgs } from '../routes';
import { openSchoolMeals } from '../school/school-meals';
import { DayMenu } from './day-menu';
import { MealCard } from './meal-card';
import { MealRow } from './meal-row';
import styles from './menu-page.module.css';
import { LONGEST_NOTE } from './portion-note';

interface PageProps {
  controller: DayMenu;
}

/**
 * The order of the cases matters. A closed day wins, whatever has been loaded; without a class
 * there is no menu to ask for, so the page waits on `first` and draws nothing inside; only then is
 * the menu itself shown.
 */
const MenuPage = observer(({ controller: menu }: PageProps) => {
  // `closed` is both the condition and the title of the empty state. It also keeps the button for
  // the school's figures usable on a day without a loaded menu.
  const { app, area, date, closed } = menu;
  return (
    <>
      <DayBar controller={menu} />
      {area.stepsThroughDays && (
        <StepperBar
          title={`${weekdayLabel(date)} - ${formatDate(date)}`}
          onPrevious={() => menu.step(-1)}
          onNext={() => menu.step(1)}
          onTitle={menu.chooseDay}
        />
      )}
      {area.ofSchool && (
        <div className={styles.school}>
          <Button look="text" iconAfter="ic_arrow_down" onClick={menu.chooseClass}>
            {menu.classroom.ClassName ?? t('choose_class')}
          </Button>
          <Button
            look="text"
            icon="ic_chart"
            disabled={!closed && !menu.menu.value}
            onClick={() => openSchoolMeals(app, menu)}
          >
            {t('Số liệu toàn trường')}
          </Button>
        </div>
      )}
      {closed ? (
        <EmptyState picture="ic_menu_empty" title={closed} />
      ) : !menu.of.classroomId ? (
        <RefreshPlace of={menu.first}>{() => null}</RefreshPlace>
      ) : (
        <RefreshPlace of={menu.menu}>{() => <Meals controller={menu} />}</RefreshPlace>
      )}
    </>
  );
});

/**
 * Date and calendar button appear here just where the page has no stepper bar, which otherwise
 * offers both.
 */
const DayBar = observer(({ controller: { app, area, date, chooseDay } }: PageProps) => (
  <AppBar
    title={t('menu_title_empty')}
    subtitle={!area.stepsThroughDays && dayText(date)}
    onBack={app.layers.back}
    action={
      !area.stepsThroughDays && (
        <IconButton icon="ic_calendar_round" label={t('Chọn ngày')} onClick={chooseDay} />
      )
    }
  />
));

const Meals = observer(({ controller: menu }: PageProps) => {
  const { area, meals } = menu;
  // Both components take the same props, so one tag serves for either. Rows without an id fall
  // back to their index as key: two such meals at 0 and 1 stay distinct, where '' would clash.
  const Meal = area.roll ? MealCard : MealRow;
  return (
    <>
      {area.roll && <Note controller={menu} />}
      {meals.length > 0 ? (
        <ul className={styles.meals}>
          {meals.map((meal, index) => (
            <Meal key={meal.mealId || index} menu={menu} meal={meal} />
          ))}
        </ul>
      ) : (
        <EmptyState picture="ic_menu_empty" title={t('menu_empty')} />
      )}
    </>
  );
});

/**
 * `type` and `save` are handed over as bare functions, which works because `PortionNote` binds its
 * methods. The field limits what she types, but lines merged in from a colleague can exceed that,
 * so the length is checked again before saving.
 */
const Note = observer(({ controller: { note } }: PageProps) => (
  <div className={styles.note}>
    <TextArea
      label={t('note')}
      placeholder={t('Mô tả số lượng suất ăn')}
      maxLength={LONGEST_NOTE}
      value={note.text}
      onChange={note.type}
    />
    {note.isUnsaved && <LoadFailureLine onRetry={note.save} byHand />}
  </div>
));

/**
 * 'meals' is also what the photo and note tasks name under `changes`.
 */
export const screen = defineScreen((app, args: MenuArgs) => new DayMenu(app, args), MenuPage, {
  shows: ['meals', 'schoolDays'],
  staleAfter: 300,
});
