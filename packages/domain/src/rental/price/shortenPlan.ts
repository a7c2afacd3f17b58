import type { RentalSessionInput } from '../types.ts';
import { layCoverage, packageMinutes } from './coverage.ts';
import { checkEvents, normaliseSession } from './normalise.ts';
import { ringOfAlarm } from './pauses.ts';
import { overlap } from './spans.ts';
import { buildTimeline } from './timeline.ts';

export interface RentalShortenPlan {
  /** Minutes to take off added blocks, by the id of the extension that added them. */
  trims: { of: string; minutes: number }[];
  /** The cut would reach into time that a package covers. */
  pastFloor: boolean;
  /** When the shortened alarm rings. */
  alarmAt?: number;
}

/** Plans taking minutes off a session's alarm, and off the added blocks that paid for them. */
export function rentalShortenPlan(
  input: RentalSessionInput,
  until: number,
  minutes: number,
): RentalShortenPlan {
  const noPlan = { trims: [], pastFloor: false };
  if (minutes <= 0 || until < input.startedAt || !input.snapshots?.length) return noPlan;
  const session = normaliseSession({
    ...input,
    until,
    live: true,
    events: (input.events ?? []).filter(({ at }) => at <= until),
  });
  checkEvents(session);
  const timeline = buildTimeline(session);
  const { covered, addedBlocks } = layCoverage(session, timeline, packageMinutes(session));

  const ring = ringOfAlarm(until, session.events);
  if (ring === null) return noPlan;
  const now = timeline.activeSeconds;
  const end = now + Math.max(0, ring - until);
  const cutFrom = end - minutes * 60;
  if (cutFrom < 60 * Math.max(0, ...covered.map(([, to]) => to))) return { trims: [], pastFloor: true };

  const trims: RentalShortenPlan['trims'] = [];
  let left = minutes;
  for (const { id, span } of [...addedBlocks].reverse()) {
    const taken = overlap([span[0] * 60, span[1] * 60], [Math.max(now, cutFrom), end]);
    const off = Math.min(left, Math.round(taken / 60));
    if (off <= 0 || id === null) continue;
    trims.push({ of: id, minutes: off });
    left -= off;
  }
  return { trims, pastFloor: false, alarmAt: ring - minutes * 60 };
}
