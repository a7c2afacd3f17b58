import type { OwnPinChange } from '@meradin/wire/session/cashierPin';
import type { CodeProof, CodeWishes, OtpChallenge } from '@meradin/wire/session/otp';
import { apiSend } from '../http/client';
import { apiErrorCode } from '../http/errors';
import type { WriteOptions } from '../http/request';

export type FirstPinError = 'pin_invalid_length' | 'pin_must_be_digits' | 'network';

const writePin = (change: OwnPinChange, options?: WriteOptions): Promise<void> =>
  apiSend('POST', '/v1/me/cashier-pin', change, options);

/**
 * Gives the account its first PIN. Fails with a `FirstPinError` as its message. The same PIN again is no refusal, so
 * a lost answer may be followed by another try.
 */
export async function setFirstCashierPin(newPin: string): Promise<void> {
  try {
    await writePin({ new_pin: newPin }, { sessionScoped: true });
  } catch (cause) {
    throw new Error(reasonOf(cause), { cause });
  }
}

function reasonOf(error: unknown): FirstPinError {
  if ((error as { status?: number }).status !== 400) return 'network';
  return apiErrorCode(error) === 'pin_must_be_digits' ? 'pin_must_be_digits' : 'pin_invalid_length';
}

/** Of the signed-in account, whose password stands in for the forgotten PIN. */
export const resetOwnCashierPinWithPassword = (currentPassword: string, newPin: string) =>
  writePin({ current_password: currentPassword, new_pin: newPin }, { sessionScoped: true });

/** The same, with the answer of the account's phone. */
export const resetOwnCashierPinWithCode = (proof: CodeProof, newPin: string) =>
  writePin({ ...proof, new_pin: newPin }, { sessionScoped: true });

/** Asks for the proof of the account's phone. */
export const requestPinResetVerification = (locale: string): Promise<OtpChallenge> =>
  apiSend('POST', '/v1/me/cashier-pin/verify', { locale, holds_secret: true } satisfies CodeWishes, {
    sessionScoped: true,
  });
