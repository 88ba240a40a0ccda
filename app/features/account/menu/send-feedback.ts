/*
 * Builds a mailto address from the device's description and the cached user name, and shows an
 * error if the mail cannot be written.
 */
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';

/** Opens an e-mail to the support that tells who writes, and on what device. */
export async function sendFeedback({ platform, storage, toasts }: App) {
  const { model, system } = await platform.device.describe();
  // The three parts are joined without separators; a missing user name adds nothing.
  const subject = t('feedback_product') + (storage.read('cacheUsername') ?? '') + model;
  const body = [
    t('Thông tin thiết bị: ') + model,
    t('Thông tin phiên bản hệ điều hành: ') + system,
  ].join('\n');
  // Encoding keeps a line break, & or = in the texts from breaking the query: the newline becomes
  // %0A.
  const parts = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`;
  const address = `mailto:${platform.settings.supportMailbox}?${parts}`;
  if (await platform.device.writeMail(address)) return;
  toasts.show('error', t('Bạn không thể gửi phản hồi từ thiết bị này'));
}
