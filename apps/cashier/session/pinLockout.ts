/*
 * Keeps one record in the secure store with a count of wrong PINs and the end of a lock for each
 * staff id. Both writers read the whole record and write it back, so they go through `inTurn`; two
 * at once could lose a change. A lock that has run out is reported as none, and the next wrong PIN
 * counts from one.
 */
import { createTurns } from '../platform/createTurns';
import { secureStore } from '../platform/storage/secureStore';

const KEY = 'meradin.cashier.pin_cache_lockout.v1';
const MOST_FAILURES = 5;
const LOCK_MS = 300_000;

/** Wrong PINs that only this device has seen, since the server could not be asked. */
export interface PinLockout {
  failureCount: number;
  /** ISO time; null while PINs are taken. */
  lockedUntil: string | null;
}

const inTurn = createTurns();

async function readAll(): Promise<Record<string, PinLockout>> {
  const stored = await secureStore.get(KEY);
  try {
    const lockouts = JSON.parse(stored ?? '{}');
    if (typeof lockouts === 'object' && lockouts !== null) return lockouts;
  } catch {
    // Half a record counts nothing.
  }
  await secureStore.delete(KEY);
  return {};
}

/**
 * Strictly later than now: a lock is over at the very moment it names.
 */
const isInForce = ({ lockedUntil }: PinLockout) => Date.parse(lockedUntil ?? '') > Date.now();

export async function getLockout(staffId: string): Promise<PinLockout> {
  const lockout = (await readAll())[staffId] ?? { failureCount: 0, lockedUntil: null };
  // The stored entry keeps its old time, by which `recordFailure` tells a finished lock from a
  // running count.
  return isInForce(lockout) ? lockout : { ...lockout, lockedUntil: null };
}

export const recordFailure = (staffId: string): Promise<PinLockout> =>
  inTurn(async () => {
    const lockouts = await readAll();
    const former = lockouts[staffId];
    // Failures 1 to 4 store null and count on; the fifth stores now plus 300,000 ms. The first
    // failure after that is 1 again.
    const isNewStart = !former || (former.lockedUntil !== null && !isInForce(former));
    const failureCount = isNewStart ? 1 : former.failureCount + 1;
    const lockedUntil = failureCount < MOST_FAILURES ? null : new Date(Date.now() + LOCK_MS).toISOString();
    const lockout = { failureCount, lockedUntil };
    await secureStore.set(KEY, JSON.stringify({ ...lockouts, [staffId]: lockout }));
    return lockout;
  });

export const clearFailures = (staffId: string): Promise<void> =>
  inTurn(async () => {
    const { [staffId]: former, ...others } = await readAll();
    // Without an entry there is nothing to write.
    if (former) await secureStore.set(KEY, JSON.stringify(others));
  });

/** How long a lock still lasts, for people. */
export const lockMinutes = ({ lockedUntil }: PinLockout): number =>
  Math.ceil(Math.max(0, Date.parse(lockedUntil ?? '') - Date.now()) / 60_000);
