import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { OtpChallenge } from '@meradin/wire/session/otp';
import { clockNow } from '../../api/http/serverClock';
import { secureStore } from '../../platform/storage/secureStore';

const KEY = 'meradin.cashier.signupDraft.v1';
const KEPT_MS = 60 * 60_000;

export interface NewOwner {
  business: string;
  owner: string;
  group: BusinessGroup;
  /** A slug of the list, or the owner's own word. */
  type: string;
}

/** A sign-up under way, without its password. Phones end the till while people read the code in another program. */
export interface SignupDraft extends NewOwner {
  /** As typed. */
  contact: string;
  /** What was asked for last, and for whom. */
  asked?: { contact: string; challenge: OtpChallenge };
}

let draft: SignupDraft | null = null;
export const signupDraft = () => draft;

export function keepSignupDraft(next: SignupDraft): void {
  draft = next;
  void secureStore.set(KEY, JSON.stringify({ ...next, savedAt: clockNow() })).catch(() => undefined);
}

/** Whoever has left the sign-up isn't led back to it by a new start, yet finds there what they had typed. */
export function leaveSignupDraft(): void {
  void secureStore.delete(KEY).catch(() => undefined);
}

export function forgetSignupDraft(): void {
  draft = null;
  leaveSignupDraft();
}

/** What an ended till has left; null when that is long ago. */
export async function restoreSignupDraft(): Promise<SignupDraft | null> {
  const { savedAt, ...kept } = JSON.parse((await secureStore.get(KEY)) ?? '{}');
  if (!(savedAt > clockNow() - KEPT_MS)) return null;
  draft ??= kept;
  return draft;
}

/** The code for this number or address that can still be typed in. */
export function askedBefore(contact: string): OtpChallenge | undefined {
  const asked = draft?.asked;
  if (asked?.contact !== contact || Date.parse(asked.challenge.expires_at) <= clockNow()) return undefined;
  return asked.challenge;
}
