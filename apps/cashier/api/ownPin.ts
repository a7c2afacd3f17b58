import { apiFetch } from './http/client';
import { apiErrorCode } from './http/errors';

export type FirstPinError = 'pin_invalid_length' | 'pin_must_be_digits' | 'network';

/**
 * Gives the account its first PIN. Fails with a `FirstPinError` as its message. The same PIN again is no refusal, so
 * a lost answer may be followed by another try.
 */
export async function setFirstCashierPin(newPin: string): Promise<void> {
  try {
    await apiFetch('/v1/me/cashier-pin', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ new_pin: newPin }),
      sessionScoped: true,
    });
  } catch (cause) {
    throw new Error(reasonOf(cause), { cause });
  }
}

function reasonOf(error: unknown): FirstPinError {
  if ((error as { status?: number }).status !== 400) return 'network';
  return apiErrorCode(error) === 'pin_must_be_digits' ? 'pin_must_be_digits' : 'pin_invalid_length';
}
