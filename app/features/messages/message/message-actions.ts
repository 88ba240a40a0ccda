import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { isGone, Overtaken, ServiceError, tellIfGone } from '#service/error.ts';
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { chooseFromMenu } from '#ui/overlays/choose-from-menu.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { MessageStatus, type StudentMessageDetail } from '../records';
import { approveMessage, deleteMessage, fetchMessage, markStudentMessagesRead } from '../requests';

const changes = ['messages'] as const;

/** Tells parents that their message was taken note of. True when the service has it. */
export async function confirmMessage(app: App, id: string): Promise<boolean> {
  app.analytics.log('Tương tác', 'Tin nhắn', 'Xác nhận');
  const write = async () => {
    if (!(await approveMessage(app.service, id))) throw new ServiceError('refused');
    return true;
  };
  const isConfirmed = async () => {
    const { status } = await readAgain(app, id);
    return status === MessageStatus.confirmed;
  };
  // A colleague's confirmation stays hers.
  const work = async () => (await isConfirmed()) || surely(write, isConfirmed);
  const failure = 'Có lỗi xảy ra. Vui lòng thử lại';
  return (await app.task(work, { changes, failure })) ?? false;
}

/** Before it is written to: it may have been deleted. */
export function readAgain({ service }: App, id: string): Promise<StudentMessageDetail> {
  return fetchMessage(service, id).catch(tellIfGone(t('Tin nhắn đã bị xóa')));
}

/**
 * Lets the writer of a message change or delete it. True when it has gone. `isAsSeen` asks the
 * service whether somebody has answered since: unread, that would go with it.
 */
export async function changeOrDelete(
  app: App,
  message: StudentMessageDetail,
  student: StudentSummary,
  anchor: Element,
  isAsSeen: () => Promise<boolean>,
): Promise<boolean> {
  const action = await chooseFromMenu(app.layers, {
    anchor,
    label: 'Tin nhắn',
    options: [
      { value: 'edit', label: t('edit'), icon: 'ic_edit_1' },
      { value: 'delete', label: 'Xóa', icon: 'ic_delete_1', danger: true },
    ],
  });
  if (action === 'edit') {
    const args = { argumentStudent: student, argumentReminder: message };
    await app.navigator.open('/reminderSend', args);
  }
  return action === 'delete' && askToDelete(app, message.id, isAsSeen);
}

export async function askToDelete(
  app: App,
  id: string,
  isAsSeen: () => Promise<boolean>,
): Promise<boolean> {
  const isSure = await confirm(app.layers, {
    title: t('Xóa tin nhắn'),
    message: t('Bạn có chắc chắn muốn xóa tin nhắn không?'),
  });
  if (!isSure) return false;
  const write = async () => {
    if (!(await isAsSeen())) throw new Overtaken();
    await deleteMessage(app.service, id);
    return true;
  };
  const isWritten = () =>
    fetchMessage(app.service, id).then(
      () => false,
      (error) => isGone(error) || Promise.reject(error),
    );
  const isDone = (await app.task(() => surely(write, isWritten), { changes })) ?? false;
  if (isDone) app.toasts.show('success', 'Xóa tin nhắn thành công!');
  return isDone;
}

/** Call it once the page shows the messages of the child. Nobody is told when it fails. */
export async function markRead(app: App, studentId: string | undefined, page: Layer<unknown>) {
  if (!studentId || !page.open) return;
  const write = () =>
    markStudentMessagesRead(app.service, studentId).catch((error) => console.debug(error));
  await app.task(write, { key: `read ${studentId}`, changes, isRead: true });
}
