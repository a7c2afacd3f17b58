import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';

/** After so long without a touch the till asks for a PIN. */
export const PIN_IDLE_TIMEOUT_MS = 1_800_000;
const WRONG_CLOCK_MS = 60_000;

const LAST_ACTIVITY_KEY = 'meradin.cashier.idle.lastActivityAt';
const AUTO_LOCK_KEY = 'meradin.cashier.settings.security.autoLock.v1';

/** Kept on the disk, so that time in which the program was closed counts as well. Null when not known. */
export function readLastActivityMs(): number | null {
  const at = Number(attempt(() => getStringSync(LAST_ACTIVITY_KEY)));
  return Number.isFinite(at) && at > 0 ? at : null;
}

export const writeLastActivityMs = (ms: number): void =>
  void attempt(() => setStringSync(LAST_ACTIVITY_KEY, String(ms)));
export const stampActivityNow = (): void => writeLastActivityMs(Date.now());
export const clearLastActivityMs = (): void => void attempt(() => deleteSync(LAST_ACTIVITY_KEY));

export const autoLockEnabledSync = (): boolean => attempt(() => getStringSync(AUTO_LOCK_KEY)) !== '0';

/** Whether the till has to ask for a PIN as it starts. Any doubt says yes. */
export function idleExpiredAtBoot(autoLock: boolean, lastActivityMs: number | null, nowMs: number): boolean {
  if (!autoLock) return false;
  if (lastActivityMs === null || lastActivityMs - nowMs > WRONG_CLOCK_MS) return true;
  return nowMs - lastActivityMs >= PIN_IDLE_TIMEOUT_MS;
}

function attempt<T>(use: () => T): T | null {
  try {
    return use();
  } catch {
    return null;
  }
}
