import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { ServiceError } from '#service/error.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { chooseFromMenu } from '#ui/overlays/choose-from-menu.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { MessageStatus } from '../records';
import {
  approveMessage,
  deleteMessage,
  fetchMessage,
  isDeleted,
  markStudentMessagesRead,
} from '../requests';

const changes = ['messages'] as const;

/** Tells parents that their message was taken note of. True when the service has it. */
export async function confirmMessage(app: App, id: string): Promise<boolean> {
  app.analytics.log('Tương tác', 'Tin nhắn', 'Xác nhận');
  const write = async () => {
    if (!(await approveMessage(app.service, id))) throw new ServiceError('refused');
    return true;
  };
  const isWritten = async () => {
    const { status } = await fetchMessage(app.service, id);
    return status === MessageStatus.confirmed || undefined;
  };
  const failure = 'Có lỗi xảy ra. Vui lòng thử lại';
  return (await app.task(() => surely(write, isWritten), { changes, failure })) ?? false;
}

/** Asks first. True when the message has gone. */
export async function askToDelete(app: App, id: string): Promise<boolean> {
  const isSure = await confirm(app.layers, {
    title: t('Xóa tin nhắn'),
    message: t('Bạn có chắc chắn muốn xóa tin nhắn không?'),
  });
  if (!isSure) return false;
  const write = () => deleteMessage(app.service, id).then(() => true);
  const isWritten = async () => (await isDeleted(app.service, id)) || undefined;
  const isDone = (await app.task(() => surely(write, isWritten), { changes })) ?? false;
  if (isDone) app.toasts.show('success', 'Xóa tin nhắn thành công!');
  return isDone;
}

/** What the writer of a message can do with it. */
export function chooseMessageAction(
  { layers }: App,
  anchor: Element,
): Promise<'edit' | 'delete' | undefined> {
  return chooseFromMenu(layers, {
    anchor,
    label: 'Tin nhắn',
    options: [
      { value: 'edit', label: t('edit'), icon: 'ic_edit_1' },
      { value: 'delete', label: 'Xóa', icon: 'ic_delete_1' },
    ],
  });
}

/** Call it once the page shows the messages of the child. Nobody is told when it fails. */
export async function markRead(app: App, studentId: string | undefined, page: Layer<unknown>) {
  if (!studentId || !page.open) return;
  const write = () =>
    markStudentMessagesRead(app.service, studentId).catch((error) => console.debug(error));
  await app.task(write, { key: `read ${studentId}`, changes });
}
