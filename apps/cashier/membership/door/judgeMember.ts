/*
 * Judges one person by their membership rows and finds their latest check-in. Rows and waiting
 * check-ins give that time, `judgeAtDoor` picks the membership and the verdict, and the result
 * carries the row itself along with its visits and last paid day.
 */
import { type DoorVerdict, judgeAtDoor } from '@meradin/domain/membership/judgeAtDoor';
import { judgedMembership } from '@meradin/domain/membership/judgedMembership';
import { businessToday, type OutletClock } from '@meradin/domain/schedule/businessDay';
import type { MemberSettings } from '@meradin/wire/membership/memberSettings';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { PendingCheckin } from '../members/pendingCheckins';
import { lastDayOf } from '../members/pickDoorRow';

export interface Judgement extends Omit<DoorVerdict<never>, 'membership'> {
  row: MembershipRow | null;
  /** Since their cycle began, without the one that is about to come. */
  visits: number;
  lastCheckinAt: string | null;
  /** Until when they have paid. */
  until: string;
}

interface Moment {
  now: number;
  clock: OutletClock;
  settings: Pick<MemberSettings, 'duplicate_window_min' | 'expiring_days'>;
  /** Of this person. */
  pending: readonly PendingCheckin[];
}

export function judgeMember(
  rows: readonly MembershipRow[],
  { now, clock, settings, pending }: Moment,
): Judgement {
  const day = businessToday(now, clock);
  // Rows without a check-in add nothing. A refusal that waits to be sent is left out, since nobody
  // came in: whoever is refused, renews and returns at once isn't a duplicate of it.
  const times = [
    ...rows.flatMap(({ last_checkin_at }) => last_checkin_at ?? []),
    ...pending.flatMap(({ decision, at }) => (decision === 'refused' ? [] : at)),
  ];
  // Sorted as text, which is the order of time as long as the times share one ISO form. Null when
  // they have never come.
  const lastCheckinAt = times.sort().at(-1) ?? null;
  const { judged, expiring, membership } = judgeAtDoor(
    rows.map((row) => judgedMembership(row, day)),
    {
      day,
      now,
      lastCheckinAt,
      duplicateWindowMin: settings.duplicate_window_min,
      expiringDays: settings.expiring_days,
    },
  );
  return {
    judged,
    expiring,
    row: membership?.row ?? null,
    until: membership ? lastDayOf(membership.row, rows) : '',
    visits: membership?.visitsUsed ?? 0,
    lastCheckinAt,
  };
}
