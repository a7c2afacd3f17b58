import { addDays } from '../schedule/businessDay.ts';
import type { MemberPeriod } from './memberStatus.ts';

type Period = Pick<MemberPeriod, 'startsOn' | 'endsOn' | 'cancelled'> & {
  /** Its own plan, then those from which it goes on. */
  chain?: readonly string[];
};

/** Yoga ends when it ends, however long somebody may still come to the gym. */
const goesOn = ({ chain }: Period, from: Period): boolean =>
  !chain || !from.chain || chain.includes(from.chain[0]!) || from.chain.includes(chain[0]!);

/** The last day of a membership and of those that go on from it: whoever renews early has paid for both. */
export function paidUntil(period: Period, all: readonly Period[]): string {
  const { endsOn } = period;
  const next = all.find(
    (other) =>
      !other.cancelled &&
      other.endsOn > endsOn &&
      other.startsOn <= addDays(endsOn, 1) &&
      goesOn(other, period),
  );
  return next ? paidUntil(next, all) : endsOn;
}
