/*
 * Shows a button to confirm while the message is waiting, and a tag that says it is confirmed for
 * any other status, an absent one included.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { MessageStatus, type StudentMessageDetail } from '../records';

interface ConfirmStatusProps {
  message: StudentMessageDetail;
  onConfirm: () => void;
}

/** Whether a parent knows that the message was taken note of. */
export function ConfirmStatus({ message, onConfirm }: ConfirmStatusProps) {
  return message.status === MessageStatus.waiting ? (
    <Button look="text" size="small" icon="Check" onClick={onConfirm}>
      Xác nhận
    </Button>
  ) : (
    <Tag tone="present">{t('confirmed')}</Tag>
  );
}
