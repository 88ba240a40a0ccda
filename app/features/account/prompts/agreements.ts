/*
 * Finds documents the signed-in user has yet to agree to, asks for the agreement and reports it to
 * the service. checkAgreements fetches the status, filters it through pendingDocuments, waits a
 * moment, opens the dialog and sends the acceptance. It stops quietly if the status cannot be had,
 * nothing is pending, the session has ended or no agreement is given. A failed acceptance, by
 * contrast, is left to the surrounding task to handle.
 */
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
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
/**
 * In milliseconds.
 */
const PAUSE = 2000;

export interface PendingDocument {
  name: string;
  address: string | undefined;
}

/** Asks for the agreement to documents that have changed. Until it is given, every start asks. */
export function checkAgreements(app: App) {
  const check = async () => {
    const { service, session } = app;
    // A failure is logged and becomes undefined, so the next line ends the check without a toast.
    const status = await fetchAgreements(service).catch((error) => console.debug(error));
    if (!status) return;
    const pending = pendingDocuments(status, app.platform.settings.links.documentViewer);
    if (pending.length === 0) return;
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
    // The login is checked after the pause, as the session may have ended in the meantime.
    if (!session.isLoggedIn || !(await askForAgreement(app, pending))) return;
    // Carries the Id of just those documents that were asked about. With privacy accepted and the
    // terms pending, PrivacyId is undefined.
    const acceptance = {
      TermsOfServiceId: isPending(status.TermsOfService) ? status.TermsOfService?.Id : undefined,
      PrivacyId: isPending(status.Privacy) ? status.Privacy?.Id : undefined,
      TavoIdKey: session.login.User?.TavoId,
      ConfirmationDate: formatDate(new Date(), TIME_WITH_MICROSECONDS),
      LastName: session.teacher.LastName,
      FirstName: session.teacher.FirstName,
    };
    // Asks the service afresh: an empty list means the acceptance has arrived. Only the count
    // matters here, so no viewer is passed.
    const isAccepted = async () => pendingDocuments(await fetchAgreements(service)).length === 0;
    await surely(() => acceptAgreements(service, acceptance), isAccepted);
  };
  return app.task(check, { key: 'agreements', cover: false });
}

export function pendingDocuments(
  { Privacy, TermsOfService }: AgreementStatus,
  viewer = '',
): PendingDocument[] {
  // Gives a list of one or none, so that spreading drops what is not pending and keeps the order.
  const named = (name: string, document: AgreementDocument | undefined) =>
    isPending(document) ? [{ name, address: addressOf(document, viewer) }] : [];
  return [
    ...named('Chính sách quyền riêng tư', Privacy),
    ...named('Thỏa thuận sử dụng', TermsOfService),
  ];
}

/**
 * A missing document or status is not 0 and therefore not pending.
 */
function isPending(document: AgreementDocument | undefined): boolean {
  return document?.Status === NOT_ACCEPTED;
}

function addressOf(document: AgreementDocument | undefined, viewer: string) {
  // An empty one would be that of the app.
  const address = document?.Uri || undefined;
  // Without a viewer the address stays as it is. With one, an address ending in lower-case pdf is
  // encoded whole, so its own ? and & do not mix with the viewer's query.
  if (!viewer || !address?.endsWith('pdf')) return address;
  return `${viewer}/viewer?url=${encodeURIComponent(address)}`;
}
