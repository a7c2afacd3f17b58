import type { RentalMinuteKind, RentalSegment, RentalWindowHit } from '../types.ts';
import type { PricedSession } from './normalise.ts';
import type { PlayedMinute } from './timeline.ts';

export interface PricedSegment {
  segment: RentalSegment;
  /** Position of the snapshot that prices it. */
  snap: number;
  /** Its price in sixtieths of a rupiah: the hourly rates of its minutes added up. */
  sixtieths: number;
}

/** Joins billed minutes that cost the same into segments, whose amounts add up to the whole price. */
export function buildSegments(
  session: PricedSession,
  minutes: readonly PlayedMinute[],
  kinds: readonly RentalMinuteKind[],
  hits: readonly RentalWindowHit[],
  isMember: (minute: PlayedMinute) => boolean,
): PricedSegment[] {
  const priced: PricedSegment[] = [];
  for (const [index, minute] of minutes.entries()) {
    const { at, end, snap } = minute;
    const kind = kinds[index]!;
    const { windowName, pricePerHour, memberPricePerHour } = hits[index]!;
    const member = memberPricePerHour !== null && isMember(minute);
    const ratePerHour = member ? memberPricePerHour : pricePerHour;
    const sixtieths = kind === 'paid' ? ratePerHour : 0;
    const last = priced.at(-1);
    if (
      last?.snap === snap &&
      last.segment.kind === kind &&
      last.segment.windowName === windowName &&
      last.segment.ratePerHour === ratePerHour &&
      last.segment.member === member
    ) {
      last.segment.billedMinutes++;
      last.segment.to = Math.max(last.segment.to, end);
      last.sixtieths += sixtieths;
      continue;
    }
    const { unitId } = session.snapshots[snap]!;
    priced.push({
      segment: {
        unitId,
        kind,
        from: at,
        to: end,
        windowName,
        ratePerHour,
        member,
        billedMinutes: 1,
        amount: 0,
      },
      snap,
      sixtieths,
    });
  }
  shareRoundedSum(priced);
  return priced;
}

/** Only the whole price is rounded up; the rupiah gained go to the largest fractions. */
function shareRoundedSum(priced: readonly PricedSegment[]): void {
  const sum = priced.reduce((total, { sixtieths }) => total + sixtieths, 0);
  let left = Math.ceil(sum / 60);
  for (const { segment, sixtieths } of priced) {
    segment.amount = Math.floor(sixtieths / 60);
    left -= segment.amount;
  }
  const byFraction = [...priced].sort((a, b) => (b.sixtieths % 60) - (a.sixtieths % 60));
  for (const { segment } of byFraction.slice(0, left)) segment.amount++;
}
