/*
 * Turns a refused PIN attempt into a lock state with a wait in seconds, and that state into a
 * message.
 */
import type { Translate } from '../i18n/translate';
import type { PinLockState } from './types';

const USUAL_WAIT_S = 60;

export const isPinLocked = (result: unknown): result is PinLockState =>
  (result as PinLockState | null)?.locked === true;

/** From a refusal with status 429. Its body counts before its header. */
export function readPinLock(answer: Response, body: unknown): PinLockState {
  const { error, retry_after_s } = (body ?? {}) as { error?: unknown; retry_after_s?: unknown };
  // A missing header gives 0 and a date gives NaN; both end as the usual wait below.
  const seconds =
    typeof retry_after_s === 'number' ? retry_after_s : Number(answer.headers.get('Retry-After'));
  return {
    locked: true,
    retryAfterS: Number.isFinite(seconds) && seconds > 0 ? seconds : USUAL_WAIT_S,
    daily: error === 'pin_locked_daily',
  };
}

/**
 * Rounded up: 61 seconds are shown as 2 minutes.
 */
export const pinLockMessage = ({ daily, retryAfterS }: PinLockState, t: Translate): string =>
  daily ? t('pinLock.daily') : t('pinLock.waitTpl', { min: Math.ceil(retryAfterS / 60) });
