import { addDays } from '../schedule/businessDay.ts';
import type { MemberPeriod } from './memberStatus.ts';

type Period = Pick<MemberPeriod, 'startsOn' | 'endsOn' | 'cancelled'>;

/** The last day of a membership and of those that go on from it: whoever renews early has paid for both. */
export function paidUntil({ endsOn }: Period, all: readonly Period[]): string {
  const next = all.find(
    (other) => !other.cancelled && other.endsOn > endsOn && other.startsOn <= addDays(endsOn, 1),
  );
  return next ? paidUntil(next, all) : endsOn;
}
