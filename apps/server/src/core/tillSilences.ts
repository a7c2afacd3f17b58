import { type DeviceRow, devices } from './identity.ts';
import { isDiskFull } from './store/isDiskFull.ts';
import type { Db } from './store/store.ts';

/** A till that has a connection asks for something every minute or so. */
const SILENCE_MS = 10 * 60_000;
/** What was done before even earlier ones has arrived long ago. */
const KEPT = 20;
/** So long something may be on its way from a till that has one: an answer is lost, the next try comes later. */
const UNDERWAY_MS = 15 * 60_000;
/** So much may the clocks of till and server differ. */
const SKEW_MS = 5 * 60_000;

/** Keeps from when to when each till was away, and gives the till with that. */
export function noteTill(db: Db, till: DeviceRow, now: string): DeviceRow {
  const { heard_at = till.last_seen_at ?? till.paired_at, silences = [] } = till;
  const away = Date.parse(now) - Date.parse(heard_at);
  if (away < SILENCE_MS / 2) return till;
  const silence = away > SILENCE_MS ? [{ from: heard_at, until: now }] : [];
  return note(db, till, { heard_at: now, silences: [...silences, ...silence].slice(-KEPT) });
}

/**
 * Keeps since when a till has nothing more to send, also where nobody is signed in there any more: it hears nothing then,
 * but could have told of a sale that waits.
 */
export function noteQueue(db: Db, till: DeviceRow, now: string, unsent: number): DeviceRow {
  const emptied_at = lastEmptied(till);
  const passed = Date.parse(now) - Date.parse(emptied_at);
  if (unsent > 0 || passed < SILENCE_MS / 2) return till;
  const waited = passed > SILENCE_MS && { waited: { from: emptied_at, until: now } };
  return note(db, till, { emptied_at: now, ...waited });
}

const lastEmptied = ({ emptied_at, paired_at }: DeviceRow) => emptied_at ?? paired_at;

function note(db: Db, till: DeviceRow, news: Partial<DeviceRow>): DeviceRow {
  try {
    return db.update(devices, till.id, news);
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

/**
 * Whether something that a till did at `at` may only arrive now: since then it was away, or told of sales that waited.
 * Whoever doesn't prove which till it is counts as the one that was there the most.
 */
export function mayArriveNow(db: Db, till: DeviceRow | undefined, at: string, now: string): boolean {
  const [done, arrives] = [Date.parse(at), Date.parse(now)];
  if (arrives - done < UNDERWAY_MS) return true;
  const tills = till ? [till] : db.list(devices, { device_kind: 'cashier', removed_at: null });
  return tills.every((each) => {
    const { paired_at, waited } = each;
    const isSince = (from: string) => done >= Date.parse(from) - SKEW_MS;
    if (at < paired_at || isSince(lastEmptied(each))) return true;
    return waited && isSince(waited.from) && arrives - Date.parse(waited.until) < UNDERWAY_MS;
  });
}
