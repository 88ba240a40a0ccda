/*
 * Opens the sheet for an absence and turns the way it closes into a result for the caller.
 * openAbsence makes one AbsenceForm, which holds all the state; the components only read it and
 * call its methods. The form's flags choose the parts: a fixed request shows the parents' lines
 * and a reason that can't be edited, a plain sheet has no choice of permission, and the days can
 * be picked only where several are possible.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { SavedValue } from '#ui/fields/saved-value.tsx';
import { TextArea } from '#ui/fields/text-area.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { HighlightedText } from '#ui/texts/highlighted-text.tsx';
import { type AbsenceArgs, AbsenceForm, type AbsenceResult, reasonPresets } from './absence-form';
import styles from './absence-sheet.module.css';

/** Records or edits an absence, or answers a parent's request; nothing when the teacher leaves. */
export async function openAbsence(app: App, args: AbsenceArgs): Promise<AbsenceResult | undefined> {
  const form = new AbsenceForm(app, args);
  // Built once, before the sheet opens. In a child's month only the words for the absence are
  // highlighted, so the term must be the same text that the form puts into its title.
  const title = (
    <HighlightedText text={form.title} terms={args.inMonth ? [t('Nghỉ học')] : []} look="danger" />
  );
  // Taken before the wait for the sheet; afterwards it would be the same day as the one it is
  // compared with.
  const openedOn = new Date();
  const result = await openSheet<AbsenceResult>(app.layers, { title }, (close) => (
    <AbsenceSheet
      form={form}
      showsClass={app.session.classroom.ClassroomId === WHOLE_SCHOOL_ID}
      close={close}
    />
  ));
  // A reason typed last evening has kept the sheet open: the child would have come yesterday.
  if (result === 'arrives' && !isSameDate(openedOn, new Date())) return undefined;
  // Leaving after a try to save isn't the same as leaving untouched. If a save failed and the
  // teacher then closes the sheet, the caller gets 'unclear', as the service may have stored it
  // all the same.
  return result ?? (form.wasSent ? 'unclear' : undefined);
}

const permissionText = (withPermission: boolean) => t(withPermission ? 'Có phép' : 'Không phép');

interface AbsenceSheetProps {
  form: AbsenceForm;
  showsClass: boolean;
  close: (result?: AbsenceResult) => void;
}

const AbsenceSheet = observer(({ form, showsClass, close }: AbsenceSheetProps) => {
  const { child, isRequest, isPlain, isFixed, isOneDay, mayArrive, othersPermission } = form;
  // A failed save leaves the sheet open with what was typed. When a colleague was first, save
  // gives true as well, so the sheet closes with 'saved' although the colleague's record stands.
  const save = async () => {
    if (await form.save()) close('saved');
  };
  // The left button answers 'arrives' only where the child can still come, and otherwise closes
  // without a result. A colleague's permission is compared with undefined because false is a real
  // choice that must be shown.
  return (
    <SheetForm
      answers={
        <>
          <Button look="tint" size="large" onClick={() => close(mayArrive ? 'arrives' : undefined)}>
            {t(mayArrive ? 'Bé vẫn đi học' : 'Đóng')}
          </Button>
          <Button size="large" disabled={!form.mayConfirm} onClick={save}>
            {t(isFixed ? 'Xác nhận đơn' : 'Xác nhận')}
          </Button>
        </>
      }
    >
      <div className={styles.child}>
        <ChildHeader
          fullName={child.fullName}
          nickname={child.nickName}
          photo={child.avatarUrl}
          className={showsClass || !isPlain ? child.className : undefined}
        />
      </div>
      {isFixed && <RequestLines form={form} />}
      {!isPlain && <Permission form={form} />}
      <SavedValue
        value={othersPermission === undefined ? undefined : permissionText(othersPermission)}
      />
      {!isOneDay && (
        <button type="button" className={styles.days} onClick={form.pickDays}>
          <Icon name="ic_calendar_solid" />
          <span>
            <small>
              {t('Ngày nghỉ')} <em>*</em>
            </small>
            {form.daysText}
          </span>
        </button>
      )}
      <TextArea
        label={t('Lý do nghỉ')}
        placeholder={t('Nhập lý do...')}
        value={form.shownReason}
        onChange={form.setReason}
        maxLength={2000}
        rows={3}
        required={isRequest && !isFixed}
        readOnly={isFixed}
      />
      {!isRequest && (
        <div className={styles.presets}>
          {reasonPresets.map((preset) => (
            <Button
              key={preset.reason}
              look="grey"
              size="small"
              onClick={() => form.usePreset(preset)}
            >
              {t(preset.reason)}
            </Button>
          ))}
        </div>
      )}
    </SheetForm>
  );
});

/**
 * Reads the dates from the child's row. The form's own start and end are just the one day here,
 * while the request may cover more.
 */
function RequestLines({ form: { child } }: { form: AbsenceForm }) {
  const { relationshipName, sendDate, startDate, endDate } = child;
  const sender = relationshipName ?? t('parent');
  const dateTime = formatDate(sendDate, 'HH:mm - dd/MM/yyyy');
  // The range appears only if both dates give a text and the texts differ: 15/10/2025 and
  // 17/10/2025 add the line, a request for one day doesn't.
  const [first, last] = [formatDate(startDate), formatDate(endDate)];
  return (
    <p className={styles.request}>
      {t('application_absence_desc', { sender, dateTime })}
      {first && last && first !== last && (
        <strong>{`${t('Nghỉ từ')} ${first} ${t('đến')} ${last}`}</strong>
      )}
    </p>
  );
}

/**
 * For several days the second choice is marked as disabled, but its input still works: a tap
 * reaches choosePermission, which explains the refusal in a toast. The checked state comes from
 * the form, so a refused choice doesn't stay selected. The mark falls back to undefined because
 * React would write false into a data attribute as text.
 */
const Permission = observer(({ form }: { form: AbsenceForm }) => (
  <div className={styles.permission}>
    {[true, false].map((withPermission) => (
      <label
        key={String(withPermission)}
        data-disabled={(!withPermission && !form.mayBeWithoutPermission) || undefined}
      >
        <input
          type="radio"
          name="permission"
          checked={form.withPermission === withPermission}
          onChange={() => form.choosePermission(withPermission)}
        />
        {permissionText(withPermission)}
      </label>
    ))}
  </div>
));
