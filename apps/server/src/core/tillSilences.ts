import { type DeviceRow, devices } from './identity.ts';
import { isDiskFull } from './store/isDiskFull.ts';
import type { Db } from './store/store.ts';

/** A till that has a connection asks for something every minute or so. */
const SILENCE_MS = 10 * 60_000;
/** What was done before even earlier ones has arrived long ago. */
const KEPT = 20;

/** Keeps from when to when each till was away, and gives the till with that. */
export function noteTill(db: Db, till: DeviceRow, now: string): DeviceRow {
  const { heard_at = till.last_seen_at ?? till.paired_at, silences = [] } = till;
  const away = Date.parse(now) - Date.parse(heard_at);
  if (away < SILENCE_MS / 2) return till;
  const silence = away > SILENCE_MS ? [{ from: heard_at, until: now }] : [];
  try {
    return db.update(devices, till.id, { heard_at: now, silences: [...silences, ...silence].slice(-KEPT) });
  } catch (error) {
    // Tills can still read then.
    if (!isDiskFull(error)) throw error;
    return till;
  }
}

/** Before this moment the till had heard of everything, as it was done at `at`, whatever it says. */
export function surelyHeard(till: DeviceRow | undefined, at: number): number {
  const silence = till?.silences?.findLast(
    ({ from, until }) => Date.parse(from) < at && at <= Date.parse(until) + SILENCE_MS,
  );
  return (silence ? Date.parse(silence.from) : at) - SILENCE_MS;
}
