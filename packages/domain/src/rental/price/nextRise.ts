import type { RentalSpan } from '../types.ts';
import { type Bill, isCharged, playedWithin } from './billedMinutes.ts';
import { type Coverage, packageHoldsAt, packageMinutes } from './coverage.ts';
import type { PricedSession } from './normalise.ts';
import { rentalNextRiseSec } from './rounding.ts';
import { mergeSpans, subtractSpans, totalLength } from './spans.ts';
import type { Timeline } from './timeline.ts';

/**
 * The last instant at which the bill still has its present number of minutes, if play just goes on. Null
 * when it can't grow by itself: while paused, and once an alarm rings that makes time free.
 */
export function nextRise(
  session: PricedSession,
  timeline: Timeline,
  coverage: Coverage,
  bill: Bill,
): number | null {
  if (!session.live || timeline.pausedAtUntil || !isCharged(session)) return null;
  const { activeSeconds, freeFrom } = timeline;
  const { roundingMinutes, graceMinutes } = session.first.rules;
  const covered = coveredIfPlayGoesOn(session, timeline, coverage);
  const billed = bill.minutes.length;

  // The bill is the higher of two: all overtime rounded, or the added blocks plus the rounded rest.
  const rises = [[], coverage.blocks].map((blocks) => {
    const overtime = bill.overtimeSeconds - playedWithin(blocks, activeSeconds);
    const billedOutside = billed - totalLength(blocks);
    const seconds = rentalNextRiseSec(overtime, roundingMinutes, graceMinutes, billedOutside);
    return playedOutside(mergeSpans([...covered, ...blocks]), activeSeconds, seconds);
  });
  const at = session.until + Math.min(...rises) - activeSeconds;
  return freeFrom !== null && freeFrom <= at ? null : at;
}

/** A package sold for certain hours stops covering when they end, though its minutes aren't over. */
function coveredIfPlayGoesOn(
  session: PricedSession,
  { minutes, activeSeconds }: Timeline,
  { covered }: Coverage,
): RentalSpan[] {
  const duration = packageMinutes(session);
  let minute = minutes.length;
  while (minute < duration && packageHoldsAt(session, session.until + minute * 60 - activeSeconds)) minute++;
  return minute < duration ? subtractSpans(covered, [[minute, duration]]) : [...covered];
}

/** The second of play at which, going on from `from`, so many seconds have passed outside the runs of minutes. */
function playedOutside(runs: readonly RentalSpan[], from: number, seconds: number): number {
  let at = from;
  let left = seconds;
  for (const [startMinute, endMinute] of runs) {
    const [start, end] = [startMinute * 60, endMinute * 60];
    if (end <= at) continue;
    if (start - at > left) break;
    left -= Math.max(0, start - at);
    at = end;
  }
  return at + left;
}
