import type { CodeProof } from '@meradin/wire/session/otp';
import type { PasswordLinkAsked } from '@meradin/wire/session/passwordReset';
import type { AppLocale } from '../../i18n/lang';
import { authRequest } from './authRequest';

/** Sends a link, also where no account has the address: nobody learns who has one. */
export const requestPasswordResetEmail = (email: string, locale: AppLocale): Promise<PasswordLinkAsked> =>
  authRequest('/v1/auth/forgot', { email, locale });

/** Ends the account's sessions everywhere. */
export const resetPasswordByPhone = (phone: string, proof: CodeProof, newPassword: string): Promise<void> =>
  authRequest('/v1/auth/reset-by-phone', { phone, ...proof, new_password: newPassword });
