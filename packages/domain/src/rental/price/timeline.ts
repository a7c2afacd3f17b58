import type { RentalSessionEvent, RentalSpan } from '../types.ts';
import type { PricedSession } from './normalise.ts';
import { pauseIntervals, ringAt } from './pauses.ts';
import { overlap, subtractSpans, totalLength } from './spans.ts';

/** A started minute of play: when it ran on the wall clock, and whose terms held. */
export interface PlayedMinute {
  at: number;
  end: number;
  /** Position of the snapshot in force. */
  snap: number;
}

/** When a session was really in play. */
export interface Timeline {
  pauses: RentalSpan[];
  pausedAtUntil: boolean;
  /** Time after an alarm rang and before anyone reacted. */
  timeupGapSeconds: number;
  /** From this instant on an alarm rings that makes time free until someone reacts. */
  freeFrom: number | null;
  active: RentalSpan[];
  activeSeconds: number;
  minutes: PlayedMinute[];
  secondsPerSnapshot: number[];
  endSnap: number;
}

export function buildTimeline(session: PricedSession): Timeline {
  const { startedAt, until, events, first } = session;
  const { pauses, pausedAtUntil } = pauseIntervals(session, events);
  const running = subtractSpans([[startedAt, until]], pauses);
  const { gaps, ring } = timeupGaps(events, pauses, until);
  const gapsAreFree = session.waiveTimeupGap || first.rules.timeupGap === 'free';
  const active = gapsAreFree ? subtractSpans(running, gaps) : running;
  const stays = staysPerSnapshot(session);
  return {
    pauses,
    pausedAtUntil,
    timeupGapSeconds: gaps.reduce((sum, gap) => sum + secondsWithin(running, gap), 0),
    freeFrom: gapsAreFree ? ring : null,
    active,
    activeSeconds: totalLength(active),
    minutes: minutesOf(active, stays),
    secondsPerSnapshot: session.snapshots.map((_, snap) =>
      stays.reduce((sum, stay) => (stay.snap === snap ? sum + secondsWithin(active, stay.span) : sum), 0),
    ),
    endSnap: stays.at(-1)?.snap ?? 0,
  };
}

export function secondsWithin(spans: readonly RentalSpan[], span: RentalSpan): number {
  return spans.reduce((sum, each) => sum + overlap(each, span), 0);
}

const ALARM_EVENTS = new Set(['alarm_set', 'extended', 'asked', 'alarm_acked', 'alarm_cleared']);

/** `ring` is when the alarm still set at the end rings, or rang. */
function timeupGaps(
  events: readonly RentalSessionEvent[],
  pauses: readonly RentalSpan[],
  until: number,
): { gaps: RentalSpan[]; ring: number | null } {
  const gaps: RentalSpan[] = [];
  let ring: number | null = null;
  for (const { type, at, alarmAt = at } of events) {
    if (!ALARM_EVENTS.has(type)) continue;
    if (ring !== null && ring < at) gaps.push([ring, at]);
    if (type === 'alarm_set' || type === 'extended') ring = ringAt(at, alarmAt, pauses);
    else if (type === 'alarm_cleared' || (ring !== null && ring <= at)) ring = null;
  }
  if (ring !== null && ring < until) gaps.push([ring, until]);
  return { gaps, ring };
}

interface Stay {
  span: RentalSpan;
  snap: number;
}

/** Which unit's terms held from when to when. */
function staysPerSnapshot({ startedAt, until, events }: PricedSession): Stay[] {
  const stays: Stay[] = [{ span: [startedAt, until], snap: 0 }];
  for (const { type, at, snapshotIndex = 0 } of events) {
    if (type !== 'moved') continue;
    stays.at(-1)!.span[1] = at;
    stays.push({ span: [at, until], snap: snapshotIndex });
  }
  return stays;
}

/**
 * Cuts active time into minutes. A minute may span a pause; one that begins right where play was
 * interrupted begins when play goes on.
 */
function minutesOf(active: readonly RentalSpan[], stays: readonly Stay[]): PlayedMinute[] {
  const minutes: PlayedMinute[] = [];
  let stay = 0;
  let missing = 0;
  for (const [from, to] of active) {
    let at = from;
    if (missing > 0) {
      const last = minutes.at(-1)!;
      at = Math.min(to, from + missing);
      last.end = at;
      missing -= at - from;
    }
    for (; at < to; at += 60) {
      while (stay + 1 < stays.length && stays[stay + 1]!.span[0] <= at) stay++;
      const end = Math.min(at + 60, to);
      minutes.push({ at, end, snap: stays[stay]!.snap });
      missing = 60 - (end - at);
    }
  }
  return minutes;
}
