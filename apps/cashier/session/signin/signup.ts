/*
 * Turns the sign-up form into a request, sends it with the proof of the contact and returns the
 * new owner's session. The request is built first, because its id depends on what is in it; then
 * it is sent, the account is kept and the onboarding is marked. The id outlives a single call in
 * `last`, which lets a repeated try carry the same one.
 */
import { businessGroupVertical } from '@meradin/domain/outlet/businessType';
import type { EmailProof } from '@meradin/wire/session/otp';
import type { SignupAnswer, SignupRequest } from '@meradin/wire/session/signup';
import { langToLocale } from '../../i18n/lang';
import { getCurrentLangAsync } from '../../i18n/translate';
import { secureUuidV4 } from '../../platform/random';
import { markOnboardingPending } from '../../shell/onboardingMarks';
import type { MerchantSession } from '../types';
import { authRequest } from './authRequest';
import { keepAccount } from './login';
import type { NewOwner } from './signupDraft';

export interface SignupForm extends NewOwner {
  contact: { phone: string } | { email: string };
  password: string;
}

/**
 * Kept apart from the form so that it has no part in the request id: a fresh code after a lost
 * answer leaves the id as it was.
 */
export type SignupProof = Pick<SignupRequest, 'otp_code' | 'otp_token' | 'email_proof'>;

/**
 * The contact that wasn't given goes out as "", whereas an empty type leaves `business_type` out
 * altogether. The one business name, trimmed, fills all four name fields.
 */
export function buildSignupRequest({ contact, ...form }: SignupForm): SignupRequest {
  const business = form.business.trim();
  return {
    owner_email: 'email' in contact ? contact.email : '',
    phone: 'phone' in contact ? contact.phone : '',
    owner_password: form.password,
    owner_display_name: form.owner.trim(),
    business_legal_name: business,
    business_display_name: business,
    first_tenant_display_name: business,
    first_tenant_legal_name: business,
    first_tenant_outlet_code: 'OUT01',
    first_tenant_outlet_vertical: businessGroupVertical(form.group),
    ...(form.type && { business_type: form.type }),
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
  };
}

/** Makes the account with its first business, and signs its owner in. */
export async function signup(form: SignupForm, proof: SignupProof): Promise<MerchantSession> {
  const request = buildSignupRequest(form);
  const client_request_id = signupRequestIdFor(request);
  const locale = langToLocale(await getCurrentLangAsync());
  const session = await keepAccount(
    await authRequest<SignupAnswer>('/v1/auth/signup', { ...request, ...proof, client_request_id, locale }),
  );
  // Comes last, so a sign-up that failed leaves no mark.
  markOnboardingPending(session.user.userID);
  return session;
}

export const proveSignupEmail = (email: string, code: string): Promise<EmailProof> =>
  authRequest('/v1/auth/otp/verify', { purpose: 'signup', email, code });

/**
 * Held in memory and for the latest request only: a restart forgets it, and sending A, B and A
 * again makes three ids.
 */
let last = { business: '', id: '' };

/** The same for the same business: when the answer got lost, the next try must not open a second one. */
export function signupRequestIdFor({ owner_password: _, ...request }: SignupRequest): string {
  // The password is left out, so changing it alone keeps the id, and it doesn't linger in `last`.
  // A change to another field makes a new id.
  const business = JSON.stringify(request);
  if (business !== last.business) last = { business, id: secureUuidV4() };
  return last.id;
}
