import { int, type Read, record, text } from '#service/reply.ts';
import { IdentityUser } from '../records';

export const ForgotPasswordResult = record({
  /** Only for accounts of the identity service; their codes are longer. */
  ForgotTavoid: record({ SendMethod: text, User: IdentityUser }),
  TransactionID: text,
  Phone: text,
  Email: text,
  SendMethod: int,
});
export type ForgotPasswordResult = Read<typeof ForgotPasswordResult>;

export const IdentityVerifyResult = record({ TransactionID: text, AccessToken: text });
export type IdentityVerifyResult = Read<typeof IdentityVerifyResult>;
