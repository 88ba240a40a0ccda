/*
 * Asks for a last confirmation before the results of a class are sent, and resolves to true only
 * on a clear yes. The wording depends on how many children lack results and on whether the school
 * approves them first; the look decides between a dialog and a sheet.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import type { Layers } from '#ui/layers.ts';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { EvaluationLook } from '../looks';
import type { Evaluation } from '../records';
import styles from './ask-to-send.module.css';

/** Tells who gets the results, and how many children have none. */
export async function askToSend(
  layers: Layers,
  look: EvaluationLook,
  { isApprovalRequired }: Evaluation,
  missing: number,
): Promise<boolean> {
  // A count of 0 is falsy and gives the title for a fully evaluated class.
  const title = missing
    ? t('title_confirm_sent_assessment', { quantity: missing })
    : t('Toàn bộ các bé đã được đánh giá');
  const [complete, incomplete] = isApprovalRequired
    ? ([
        'Anh/chị xác nhận gửi kết quả đến Quản lý trường?',
        'desc_confirm_sent_assessment_school',
      ] as const)
    : ([
        'Anh/chị xác nhận gửi kết quả đến bố mẹ bé?',
        'desc_confirm_sent_assessment_parent',
      ] as const);
  // With approval required and 3 children missing, this is the text of
  // desc_confirm_sent_assessment_school.
  const message = t(missing ? incomplete : complete);

  if (!look.asksInSheet) {
    const picture = <Illustration name="ic_confirm_sent_assessment" />;
    return confirm(layers, { picture, title, message, yes: t('Gửi'), no: t('close') });
  }
  const answer = await openSheet<boolean>(layers, { label: title, cross: true }, (close) => (
    <div className={styles.question}>
      <Illustration name="ic_bg_send_push_evaluate" />
      <h2>{title}</h2>
      <p>{message}</p>
      <Button block size="large" onClick={() => close(true)}>
        {t('send')}
      </Button>
      <Button look="text" onClick={() => close(false)}>
        {t('Hủy')}
      </Button>
    </div>
  ));
  // A sheet closed without either button gives no true, which counts as a no.
  return answer === true;
}
