/*
 * Asks for confirmation before measurements are sent and resolves to the answer; the sending
 * itself is left to the caller.
 */
import { twoDigitText } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import type { Layers } from '#ui/layers.ts';
import { confirm } from '#ui/overlays/confirm.tsx';

/** `missing` is how many children lack a value. */
export function askToSend(layers: Layers, missing: number): Promise<boolean> {
  // It changes only the wording: with 3 missing the title names that number, but the user can
  // still agree to send.
  const isComplete = missing === 0;
  return confirm(layers, {
    picture: <Illustration name="ic_meteor" />,
    title: isComplete
      ? t('measurement_number_all_student_measured')
      : t('measurement_number_student_not_measure_yet', { count: twoDigitText(missing) }),
    message: t(
      isComplete ? 'measurement_number_send_confirm_msg_2' : 'measurement_number_send_confirm_msg',
    ),
    yes: t('send'),
    no: t('close'),
  });
}
