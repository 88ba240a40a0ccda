import { bool, list, type Read, record, text } from '#service/reply.ts';
import { TenantItem } from '#session/records.ts';

export const AccountCheckResult = record({ Message: text, ErrorCode: text });

/** Comes with the refusal that asks for a second step. */
export const TokenDataResult = record({
  Token: text,
  Data: record({
    User: record({ Username: text }),
    Default: record({ AppAuthenticator: bool }),
  }),
});
export type TokenDataResult = Read<typeof TokenDataResult>;

/** Comes with the refusal that asks for a school. */
export const LoginTenantsResult = record({ Token: text, Tenants: list(TenantItem) });

export const IdentityUser = record({ PhoneNumber: text, Email: text });

/** The ways in which a user can get a one-time code. */
export const AuthenticatorInfo = record({ HasAuthenticator: bool, User: IdentityUser });
export type AuthenticatorInfo = Read<typeof AuthenticatorInfo>;

/** What a user's first password is set with. */
export interface PasswordChangeRequest {
  UserName: string;
  Password: string;
  ConfirmPassword: string;
  Code: string | null;
  CheckAccountCode: string;
}
