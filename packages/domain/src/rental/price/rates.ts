import { rentalWindowLookup } from '../clock/windowLookup.ts';
import type { RentalWindowHit } from '../types.ts';
import type { PricedSession } from './normalise.ts';
import type { PlayedMinute, Timeline } from './timeline.ts';

/** The price window that each billed minute is charged by. */
export function windowHits(
  session: PricedSession,
  timeline: Timeline,
  minutes: readonly PlayedMinute[],
): RentalWindowHit[] {
  const { mode, first, startedAt, openTableChargePerHour } = session;
  if (mode === 'open_table') {
    const pricePerHour = openTableChargePerHour ?? 0;
    return Array<RentalWindowHit>(minutes.length).fill({
      windowName: 'open_table',
      pricePerHour,
      memberPricePerHour: null,
      fallback: false,
    });
  }
  const lookups = session.snapshots.map((snapshot) =>
    rentalWindowLookup(snapshot, first.rules.midnightMode, startedAt),
  );
  if (mode === 'package' && first.rules.overtimeRate === 'package_start') {
    const hit = lookups[0]!(timeline.minutes[0]?.at ?? startedAt);
    return Array<RentalWindowHit>(minutes.length).fill(hit);
  }
  const hits = minutes.map(({ at, snap }) => lookups[snap]!(at));
  let from = 0;
  while (from < minutes.length) {
    const { snap } = minutes[from]!;
    let to = from + 1;
    while (minutes[to]?.snap === snap) to++;
    const ruling = rulingHit(hits.slice(from, to), session.snapshots[snap]!.rules.crossingMode);
    if (ruling) hits.fill(ruling, from, to);
    from = to;
  }
  return hits;
}

/** The one window that prices a whole run on a unit, or null when each minute keeps its own. */
function rulingHit(hits: readonly RentalWindowHit[], crossingMode: string): RentalWindowHit | null {
  if (crossingMode === 'split') return null;
  if (crossingMode !== 'higher') return hits[0] ?? null;
  return hits.reduce((best, hit) => (hit.pricePerHour > best.pricePerHour ? hit : best));
}

/** Tells whether a billed minute is played as a member: by the events up to it, or by those up to the end. */
export function memberMinutes(session: PricedSession): (minute: PlayedMinute) => boolean {
  const states = [
    { at: session.startedAt, member: session.memberAtStart },
    ...session.events.filter(({ type }) => type === 'member_changed'),
  ];
  const memberAt = (at: number) => states.findLast((state) => state.at <= at)?.member ?? false;
  const atEnd = memberAt(session.until);
  return ({ at, snap }) => (session.snapshots[snap]!.rules.memberAttach === 'whole' ? atEnd : memberAt(at));
}
