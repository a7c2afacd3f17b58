/*
 * Keeps a count of PIN tries per person in one JSON record in the secure store and derives from it
 * whether the person is locked. Reading, counting and clearing share one `inTurn`, with each read
 * and the write that builds on it inside the same turn; split up, two tries at once could be
 * stored as one.
 */
import { createTurns } from '../../platform/createTurns';
import { secureStore } from '../../platform/storage/secureStore';

/**
 * Counts live under this name: with another one, everybody would start again from zero.
 */
const KEY = 'meradin.cashier.approval_lockout.v1';
export const APPROVAL_FAIL_THRESHOLD = 5;

/** Tries that only this device has seen. No time lifts a lock: the person has to approve once with the server. */
export interface ApprovalLockout {
  failureCount: number;
  locked: boolean;
}

/**
 * `locked` isn't stored but worked out on reading, so a changed threshold also applies to counts
 * already there.
 */
type Entries = Record<string, { failureCount: number }>;

const inTurn = createTurns();
/**
 * " Ab1" and "ab1" share one count. An access that skipped this would split a person's tries.
 */
const keyOf = (userId: string) => userId.trim().toLowerCase();
const lockoutOf = (failureCount: number): ApprovalLockout => ({
  failureCount,
  locked: failureCount >= APPROVAL_FAIL_THRESHOLD,
});

/** Fails on a damaged record: taken for an empty one, it would give a guesser five more tries. */
async function readEntries(): Promise<Entries> {
  const entries = JSON.parse((await secureStore.get(KEY)) ?? '{}');
  // null and arrays are objects to `typeof` as well, hence the extra checks.
  if (typeof entries !== 'object' || entries === null || Array.isArray(entries)) {
    throw new Error('approval_lockout: corrupt store');
  }
  for (const entry of Object.values<{ failureCount?: unknown } | null>(entries)) {
    const count = entry?.failureCount;
    // Zero is valid; -1, 2.5 and "3" are not. A negative count would put off the lock.
    if (!Number.isInteger(count) || (count as number) < 0) throw new Error('approval_lockout: corrupt entry');
  }
  return entries;
}

const countOf = (entries: Entries, userId: string) => entries[keyOf(userId)]?.failureCount ?? 0;

export const getApprovalLockout = (userId: string): Promise<ApprovalLockout> =>
  inTurn(async () => lockoutOf(countOf(await readEntries(), userId)));

export const recordApprovalAttempt = (userId: string): Promise<ApprovalLockout> =>
  inTurn(async () => {
    const entries = await readEntries();
    // Stops at the threshold: 4 becomes 5 and locks, 5 stays 5.
    const failureCount = Math.min(countOf(entries, userId) + 1, APPROVAL_FAIL_THRESHOLD);
    await secureStore.set(KEY, JSON.stringify({ ...entries, [keyOf(userId)]: { failureCount } }));
    return lockoutOf(failureCount);
  });

export const clearApprovalAttempts = (userId: string): Promise<void> =>
  inTurn(async () => {
    // Clearing also gets past a record that can't be read: it goes as a whole, with the counts of
    // others.
    const entries = await readEntries().catch(() => null);
    if (!entries) return secureStore.delete(KEY);
    const { [keyOf(userId)]: former, ...others } = entries;
    if (!former) return;
    await (Object.keys(others).length > 0
      ? secureStore.set(KEY, JSON.stringify(others))
      : secureStore.delete(KEY));
  });
