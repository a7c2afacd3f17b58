/*
 * Picks one of a guest's memberships and turns its state on the day into a verdict. The picked
 * membership goes back with refusals too, so that the caller can show it. A repeated passage is
 * judged first, even before a missing membership.
 */
import { addDays } from '../schedule/businessDay.ts';
import { type MemberPeriod, memberStatus } from './memberStatus.ts';
import { paidUntil } from './paidUntil.ts';
import { pickDoorMembership } from './pickDoorMembership.ts';

export type DoorJudged =
  | 'ok'
  | 'expired'
  | 'over_limit'
  | 'not_started'
  | 'frozen'
  | 'duplicate'
  | 'no_membership'
  | 'unknown_customer';

export interface JudgedMembership extends MemberPeriod {
  id: string;
  createdAt: string;
  /** Of the running cycle. */
  visitsUsed: number;
  /** 0 for as many as they like. */
  visitsPerCycle: number;
  /** Its own plan, then those from which it goes on. */
  chain?: readonly string[];
}

export interface DoorMoment {
  /** The outlet's business day. */
  day: string;
  now: number;
  lastCheckinAt: string | null;
  duplicateWindowMin: number;
  expiringDays: number;
}

export interface DoorVerdict<Membership> {
  judged: DoorJudged;
  membership: Membership | null;
  expiring: boolean;
}

/** Whether somebody may come in, and by which of their memberships. Days of grace are for renewing, not for coming. */
export function judgeAtDoor<Membership extends JudgedMembership>(
  memberships: readonly Membership[],
  { day, now, lastCheckinAt, duplicateWindowMin, expiringDays }: DoorMoment,
): DoorVerdict<Membership> {
  // Without days of grace, an end of 2027-02-05 is already expired on 2027-02-06.
  const statusOf = (membership: Membership) => memberStatus(membership, day, 0, 0);
  const picked = pickDoorMembership(
    memberships.map((membership) => ({
      ...membership,
      membership,
      frozen: statusOf(membership).status === 'frozen',
      usedUp: isUsedUp(membership),
      limited: membership.visitsPerCycle > 0,
    })),
    day,
  );
  const membership = picked?.membership ?? null;
  const is = (judged: DoorJudged, expiring = false) => ({ judged, membership, expiring });
  // Without an earlier check-in the gap is infinite and never a duplicate. With a window of 30
  // minutes, 29 are a duplicate and 30 are not.
  const sinceLast = lastCheckinAt === null ? Number.POSITIVE_INFINITY : now - Date.parse(lastCheckinAt);
  if (sinceLast < duplicateWindowMin * 60_000) return is('duplicate');
  if (!membership) return is('no_membership');
  const { status } = statusOf(membership);
  // All memberships go in, so a renewal that follows without a gap keeps the guest from being
  // asked again.
  const expiring = paidUntil(membership, memberships) <= addDays(day, expiringDays);
  if (status === 'frozen') return is('frozen');
  if (status === 'upcoming') return is('not_started');
  // A cancelled membership ends up here too and is told as expired.
  if (status !== 'active') return is('expired');
  return isUsedUp(membership) ? is('over_limit') : is('ok', expiring);
}

/**
 * The visit being judged isn't counted yet: 7 used of 8 lets in, 8 of 8 doesn't.
 */
const isUsedUp = ({ visitsUsed, visitsPerCycle }: JudgedMembership): boolean =>
  visitsPerCycle > 0 && visitsUsed >= visitsPerCycle;
