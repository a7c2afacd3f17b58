/*
 * Grants each key once, checking a set in memory and a list in storage that outlives a restart.
 * Check and claim happen without an await, so two callers can't both get true.
 */
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { KITCHEN_CANCEL_PRINTED_KEY } from '../api/storage/keys';

const REMEMBERED_MS = 48 * 3_600_000;
const MOST = 300;

/**
 * Still refuses a repeated key when storage could not be written.
 */
const claimed = new Set<string>();

/** True for the first who asks: a queue may bring the same cancel again, also after a restart. */
export function claimCancelSlip(key: string, now = Date.now()): boolean {
  const known = readPrinted().filter(([, at]) => now - at < REMEMBERED_MS);
  if (claimed.has(key) || known.some(([name]) => name === key)) return false;
  claimed.add(key);
  // The newest 299 and the new key make 300; older ones are forgotten.
  const latest = known.sort(([, a], [, b]) => b - a).slice(0, MOST - 1);
  try {
    setStringSync(KITCHEN_CANCEL_PRINTED_KEY, JSON.stringify(Object.fromEntries([[key, now], ...latest])));
  } catch (error) {
    console.warn('kitchen: a cancel slip is remembered only until the next start', error);
  }
  return true;
}

/**
 * Unreadable storage counts as empty, and entries without a finite time are left out.
 */
function readPrinted(): [string, number][] {
  try {
    const stored: unknown = JSON.parse(getStringSync(KITCHEN_CANCEL_PRINTED_KEY) ?? '{}');
    return Object.entries(stored ?? {}).filter(([, at]) => Number.isFinite(at));
  } catch {
    return [];
  }
}
