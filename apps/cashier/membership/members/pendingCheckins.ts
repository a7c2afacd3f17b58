/*
 * Turns queued check-ins into visits and lays them over a membership, so that its count is right
 * before the server has answered. pendingCheckinsOf picks one outlet's check-ins out of the queue
 * and sorts them by time; withPending then replays them on a row in that order and returns a copy,
 * leaving the cached row untouched.
 */
import { visitCycleStart } from '@meradin/domain/membership/memberVisits';
import { businessToday, type OutletClock } from '@meradin/domain/schedule/businessDay';
import type { MemberCheckin } from '@meradin/wire/membership/memberCheckins';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { OutboxEntry } from '../../api/outbox/queue/entry';

/** Somebody at the door of whom the server doesn't know yet. */
export interface PendingCheckin {
  id: string;
  customerId: string;
  at: string;
  decision: MemberCheckin['decision'];
  shownJudged: string;
  kind?: 'class_only';
  membershipId?: string;
  approverUserId?: string;
}

export const pendingCheckinsOf = (entries: readonly OutboxEntry[], outletId: string): PendingCheckin[] =>
  entries
    .flatMap((entry) => {
      if (entry.kind !== 'memberCheckin' || entry.outletId !== outletId) return [];
      const {
        clientEventId: id,
        customerId,
        at,
        decision,
        shownJudged,
        checkinKind,
        membershipId,
        approverUserId,
      } = entry;
      return [
        {
          id,
          customerId,
          at,
          decision,
          shownJudged,
          ...(checkinKind && { kind: checkinKind }),
          ...(membershipId && { membershipId }),
          ...(approverUserId && { approverUserId }),
        },
      ];
    })
    .sort((a, b) => a.at.localeCompare(b.at));

/**
 * The membership with the visits that wait on this device. `duplicateMs` after the last one, nobody has come again.
 */
export function withPending(
  row: MembershipRow,
  pending: readonly PendingCheckin[],
  clock: OutletClock,
  duplicateMs: number,
): MembershipRow {
  if (!row.customer_id) return row;
  const own = pending.filter(
    ({ customerId, decision }) => customerId === row.customer_id && decision !== 'refused',
  );
  if (own.length === 0) return row;
  let { visits_used, cycle_start, last_checkin_at } = row;
  // Oldest first is required, since each visit is measured against the one before it. A check-in
  // without a membershipId counts on whichever row is being worked on; one that names another
  // membership adds no visit here, but still moves last_checkin_at.
  for (const { at, membershipId = row.id } of own) {
    const cycle = visitCycleStart(row, businessToday(Date.parse(at), clock));
    if (cycle > cycle_start) [visits_used, cycle_start] = [0, cycle];
    // With a window of 60 minutes and a last visit at 10:00, 10:40 isn't counted but becomes the
    // last one, so 11:20 isn't counted either. A time before the last one gives a negative gap and
    // isn't counted.
    const isAgain = last_checkin_at !== null && Date.parse(at) - Date.parse(last_checkin_at) < duplicateMs;
    if (cycle === cycle_start && !isAgain && membershipId === row.id) visits_used++;
    if (last_checkin_at === null || at > last_checkin_at) last_checkin_at = at;
  }
  return { ...row, visits_used, cycle_start, last_checkin_at };
}
