import type {
  IdentifierChange,
  IdentifierChanged,
  IdentifierChangeStarted,
  IdentifierConfirmed,
  IdentifierKind,
} from '@meradin/wire/session/identifiers';
import type { CodeProof, OtpChallenge } from '@meradin/wire/session/otp';
import { apiFetch, apiFetchWithResponse } from '../http/client';
import { sessionWasAdopted } from '../http/refreshedBearers';
import { writeRequest } from '../http/request';

/** As the account, whoever works the till: only its own session can outlive a change. */
const asAccount = (body: object) => writeRequest('POST', body, { sessionScoped: true });

/** Asks for the proof of a number or an address that the account has already. */
export const requestIdentifierVerification = (
  channel: IdentifierKind,
  locale: string,
): Promise<OtpChallenge> =>
  apiFetch('/v1/auth/verify-identifier/request', asAccount({ channel, locale, holds_secret: true }));

export const confirmIdentifierVerification = (
  channel: IdentifierKind,
  proof: CodeProof,
): Promise<IdentifierConfirmed> =>
  apiFetch('/v1/auth/verify-identifier/confirm', asAccount({ channel, ...proof }));

/** Asks for the proof of a new number or address. The former one counts until that is given. */
export const startIdentifierChange = (
  change: Omit<IdentifierChange, 'holds_secret'>,
): Promise<IdentifierChangeStarted> =>
  apiFetch('/v1/account/identifier-changes', asAccount({ ...change, holds_secret: true }));

/** Ends every other session of the account. False when this one has ended, too. */
export async function confirmIdentifierChange(changeId: string, proof: CodeProof): Promise<boolean> {
  const { body, res } = await apiFetchWithResponse<IdentifierChanged>(
    `/v1/account/identifier-changes/${encodeURIComponent(changeId)}/confirm`,
    asAccount(proof),
  );
  return body.session_kept && sessionWasAdopted(res);
}
