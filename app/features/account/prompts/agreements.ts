import type { App } from '#app.ts';
import { TIME_WITH_MICROSECONDS } from '#service/date-forms.ts';
import { formatDate } from '#text/dates.ts';
import { askForAgreement } from './ask-for-agreement';
import {
  type AgreementDocument,
  type AgreementStatus,
  acceptAgreements,
  fetchAgreements,
} from './requests';

const NOT_ACCEPTED = 0;
const PAUSE = 2000;

export interface PendingDocument {
  name: string;
  address: string | undefined;
}

/** Asks for the agreement to documents that have changed. Until it is given, every start asks. */
export function checkAgreements(app: App) {
  const check = async () => {
    const { service, session } = app;
    const status = await fetchAgreements(service);
    const pending = pendingDocuments(status, app.platform.settings.links.documentViewer);
    if (pending.length === 0) return;
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
    if (!session.isLoggedIn || !(await askForAgreement(app, pending))) return;
    await acceptAgreements(service, {
      TermsOfServiceId: isPending(status.TermsOfService) ? status.TermsOfService?.Id : undefined,
      PrivacyId: isPending(status.Privacy) ? status.Privacy?.Id : undefined,
      TavoIdKey: session.login.User?.TavoId,
      ConfirmationDate: formatDate(new Date(), TIME_WITH_MICROSECONDS),
      LastName: session.teacher.LastName,
      FirstName: session.teacher.FirstName,
    });
  };
  const log = (error: unknown) => console.debug('No agreement:', error);
  return app.task(() => check().catch(log), { key: 'agreements', cover: false });
}

export function pendingDocuments(
  { Privacy, TermsOfService }: AgreementStatus,
  viewer: string,
): PendingDocument[] {
  const named = (name: string, document: AgreementDocument | undefined) =>
    isPending(document) ? [{ name, address: addressOf(document, viewer) }] : [];
  return [
    ...named('Chính sách quyền riêng tư', Privacy),
    ...named('Thỏa thuận sử dụng', TermsOfService),
  ];
}

function isPending(document: AgreementDocument | undefined): boolean {
  return document?.Status === NOT_ACCEPTED;
}

function addressOf(document: AgreementDocument | undefined, viewer: string) {
  const address = document?.Uri;
  if (!viewer || !address?.endsWith('pdf')) return address;
  return `${viewer}/viewer?url=${encodeURIComponent(address)}`;
}
