/*
 * Shows the evaluation of one child at a time, with arrows to the children beside it, and passes
 * taps on to the StudentAssessment made for the screen. The form appears once the current child's
 * evaluation has loaded and has criteria. Levels and words go into the ChildEvaluation as unsaved
 * entries, and the observers here redraw from its getters. While quick mode is on, its panel takes
 * the place of the ordinary buttons. The classic and the newer screen share all this and differ in
 * the look they hand over.
 */
import { observer } from 'mobx-react-lite';
import type { TouchEvent } from 'react';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { TextArea } from '#ui/fields/text-area.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { AttachedPhotos } from '#ui/pictures/attached-photos.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import type { Look } from '../looks';
import type { ChildEvaluation } from './child-evaluation';
import styles from './child-page.module.css';
import { Criteria } from './criteria';
import { LevelForAll, QuickPanel, QuickSwitch } from './quick-controls';
import { StudentAssessment, type StudentAssessmentArgs } from './student-assessment';

interface PageProps {
  controller: StudentAssessment;
}

/**
 * The key on LoadState makes React mount the form afresh for another child, so nothing that a
 * field holds for itself carries over. A period with groups but no criteria in them counts as
 * empty, because `hasCriteria` looks for `IsParent === false`.
 */
const ChildPage = observer(({ controller }: PageProps) => {
  const { app, args, current, hasPrevious, hasNext } = controller;
  return (
    <>
      <AppBar title={args.evaluation.evaluationName} onBack={app.layers.back} />
      <StepperBar
        title={current?.child.fullName ?? ''}
        onPrevious={hasPrevious ? controller.previous : undefined}
        onNext={hasNext ? controller.next : undefined}
        band
      />
      {current && (
        <LoadState key={current.child.studentId} of={current.saved}>
          {() =>
            current.hasCriteria ? (
              <Form controller={controller} current={current} />
            ) : (
              <EmptyState
                picture="ic_empty_student_assessment"
                message={`${t('Kỳ đánh giá chưa được thêm tiêu chí')}!`}
              />
            )
          }
        </LoadState>
      )}
    </>
  );
});

/**
 * The look decides how many criteria are rated together: by ticking them, or with one level for
 * all. `current.write` can be passed bare because ChildEvaluation binds its methods.
 */
const Form = observer(({ controller, current }: PageProps & { current: ChildEvaluation }) => {
  const { look, quick } = controller;
  return (
    <>
      <div className={styles.form} data-fields onTouchMove={hideKeyboard}>
        {look.picksCriteria ? (
          <QuickSwitch quick={quick} />
        ) : (
          <LevelForAll layers={controller.app.layers} current={current} />
        )}
        <Criteria look={look} current={current} quick={quick} />
        <section className={styles.block}>
          <TextArea
            label={t('Nhận xét chung')}
            value={current.comment}
            onChange={current.write}
            maxLength={2500}
            rows={3}
            autoCapitalize="sentences"
          />
        </section>
        {look.maxPhotos > 0 && <Photos controller={controller} current={current} />}
      </div>
      {quick.isOn ? (
        <QuickPanel current={current} quick={quick} onSave={controller.saveQuickly} />
      ) : (
        <Buttons controller={controller} />
      )}
    </>
  );
});

/** What lies below it comes into sight when the list is pulled. */
function hideKeyboard({ target }: TouchEvent) {
  // The target of a touch stays the element where it began, even when the finger leaves it. A drag
  // that starts in the focused text area therefore keeps the keyboard, so long text can be
  // scrolled.
  const { activeElement } = document;
  if (activeElement instanceof HTMLTextAreaElement && activeElement !== target) {
    activeElement.blur();
  }
}

const Photos = observer(({ controller, current }: PageProps & { current: ChildEvaluation }) => {
  const { app, look } = controller;
  // The counter, the pictures and the viewer share this one list, so the `start` index given on
  // opening fits the photos that the viewer gets.
  const photos = current.photos.all;
  return (
    <section className={styles.block}>
      <h2 className={styles.head}>
        <span>
          {t('image')} <small>(tối đa {look.maxPhotos} ảnh)</small>
        </span>
        {photos.length > 0 && (
          <small>
            {photos.length}/{look.maxPhotos}
          </small>
        )}
      </h2>
      <AttachedPhotos
        photos={photos}
        max={look.maxPhotos}
        onAdd={controller.addPhotos}
        onRemove={current.photos.remove}
        onOpen={(start) => viewPhotos(app.layers, photos, { start })}
      />
    </section>
  );
});

const Buttons = observer(({ controller }: PageProps) => {
  const { app, args, look } = controller;
  return (
    <PageFoot>
      <div className={styles.buttons}>
        {look.closeButton && (
          <Button look="secondary" onClick={app.layers.back}>
            {t('close')}
          </Button>
        )}
        <Button onClick={controller.saveAndGoOn}>{look.saveButton(args.evaluation.isSent)}</Button>
      </div>
    </PageFoot>
  );
});

/**
 * The look is fixed when the screen is defined; the app and the arguments come later, when the
 * controller is made.
 */
const screenOf = (look: Look) =>
  defineScreen(
    (app, args: StudentAssessmentArgs) => new StudentAssessment(app, look, args),
    ChildPage,
    { shows: ['evaluations'] },
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
