/*
 * Controls the classic home: which figures and features it has, and where its taps lead. Figures
 * and features are derived from the session, while loading and refreshing are left to the base
 * class. The cards and the header call its methods and do no navigation of their own.
 */
import { studentSummary } from '#session/students.ts';
import { chooseOwnClass } from '#shell/choose-own-class.ts';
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

  protected override get offers() {
    return classicFeatures(this.app.session);
  }

  /**
   * Gives the features in two parts, shown and others, which the page draws as tiles and as the
   * overflow tile.
   */
  get features() {
    return withOverflow(this.offers);
  }

  /**
   * One class or none leaves nothing to choose. The header disables its button by this and hides
   * the arrow.
   */
  get mayChooseClass() {
    return this.app.session.classes.length > 1;
  }

  openAttendance() {
    void this.open('/attendance');
  }

  /**
   * The message also carries the fields of its child, so the student for the next page is made
   * from it.
   */
  openMessage(message: TodayStudentMessage) {
    void this.open('/reminderDetail', {
      argumentReminder: { id: message.StudentMessageId ?? '' },
      argumentStudent: studentSummary(message),
    });
  }

  async chooseClass() {
    await chooseOwnClass(this.app);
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
    // Leaving the choice without an option gives no task, and the home stays as it is.
    if (task) void this.open('/menuMeal');
  }
}
