/*
 * Sends the requests about the app's version and about the agreements, and states the shape in
 * which their replies are read. Each schema goes along as `reply`, and the exported types are
 * derived from the schemas, so a changed field has to be changed in one place. The version request
 * goes to 'business', the agreements to 'platform'.
 */
import { bool, int, type Read, record, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { APP_VERSION } from '../app-version';

const VersionCheckResult = record({
  IsUpdateNewVersion: bool,
  IsForceUpdate: bool,
  UpdateNewVersionWhatNew: text,
});

export function fetchNewVersion(service: Service) {
  return service.ask('business', 'teacher-mobile/Systems/NewVersion', {
    body: { CurrentVersion: APP_VERSION, Platform: 1 },
    reply: VersionCheckResult,
  });
}

const AgreementDocument = record({ Id: text, Uri: text, Status: int });
export type AgreementDocument = Read<typeof AgreementDocument>;

const AgreementStatus = record({ TermsOfService: AgreementDocument, Privacy: AgreementDocument });
export type AgreementStatus = Read<typeof AgreementStatus>;

export function fetchAgreements(service: Service) {
  return service.get('platform', 'Agreements', { reply: AgreementStatus });
}

/**
 * The caller has to name each key, even where its value is undefined; the date alone must have
 * one.
 */
interface AgreementAcceptance {
  TermsOfServiceId: string | undefined;
  PrivacyId: string | undefined;
  TavoIdKey: string | undefined;
  ConfirmationDate: string;
  LastName: string | undefined;
  FirstName: string | undefined;
}

export function acceptAgreements(service: Service, body: AgreementAcceptance) {
  return service.post('platform', 'Agreements/AgreementAccept', { body });
}
