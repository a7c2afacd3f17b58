import { bookedTimes } from '../booking/bookedTimes.ts';
import { settingsOf } from '../booking/bookingSettings.ts';
import { classTimes } from '../classes/classTimes.ts';
import type { Db } from '../core/store/store.ts';
import type { BusySpan, BusyTime, WorkTime } from './busyTime.ts';
import { queueTimes } from './queueTimes.ts';
import { workInHand } from './workInHand.ts';

type Source = (db: Db, span: BusySpan) => BusyTime[];

/** Of customers without an appointment. They keep nobody's hours where the outlet doesn't want it so. */
const walkins: readonly Source[] = [queueTimes, workInHand];
export const walkinTimes: Source = (db, span) => walkins.flatMap((timesIn) => timesIn(db, span));
const walkinHolds: Source = (db, span) =>
  settingsOf(db, span.outletId).walkin_blocks_calendar ? walkinTimes(db, span) : [];

/** Whatever takes the time of people who serve. One line for each: nobody's hour is promised twice. */
const sources: readonly Source[] = [bookedTimes, classTimes, walkinHolds];

const overlap = (one: WorkTime, other: WorkTime): boolean =>
  one.staff_id === other.staff_id && one.from < other.until && other.from < one.until;

/**
 * What stands in the way of some work, if anything does, also within the work itself. `except` is the record that is
 * being changed. Ask inside the transaction that writes: two tills may want the same hour in the same second.
 */
export function clashWith(
  db: Db,
  wanted: readonly WorkTime[],
  { outletId, now, except }: { outletId: string; now: string; except?: string },
): WorkTime | undefined {
  if (wanted.length === 0) return undefined;
  const from = wanted.map((work) => work.from).sort()[0]!;
  const until = wanted
    .map((work) => work.until)
    .sort()
    .at(-1)!;
  const busy = sources
    .flatMap((timesIn) => timesIn(db, { outletId, from, until, now }))
    .filter((work) => work.of !== except);
  for (const [at, work] of wanted.entries()) {
    const clash = [...busy, ...wanted.slice(0, at)].find((other) => overlap(work, other));
    if (clash) return clash;
  }
  return undefined;
}
