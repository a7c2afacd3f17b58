/*
 * Turns somebody at the door into what the screen needs: the judgement, the actions, the member
 * number and the class they have a place in. `judgeMember` judges by membership first; a class may
 * then replace that judgement, and `doorPolicy` gets what remains. The result is computed afresh
 * from the case, the rows and the clock, and nothing is stored here.
 */
import { isOneChain } from '@meradin/domain/membership/periods';
import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { MemberSettings } from '@meradin/wire/membership/memberSettings';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { clockNow } from '../../api/http/serverClock';
import { personOf } from '../members/findMembers';
import type { OutletMembers } from '../members/useOutletMembers';
import type { DoorCase } from './doorCases';
import type { DoorClassOf } from './doorClasses';
import { type DoorOutcome, doorPolicy } from './doorPolicy';
import { type Judgement, judgeMember } from './judgeMember';

export interface JudgedCase extends DoorCase, Judgement {
  outcome: DoorOutcome;
  memberNo: string | null;
  className: string | null;
  /** Paid already, and to begin later. */
  next: MembershipRow | null;
}

export type DoorRules = Pick<
  MemberSettings,
  'door_expired' | 'door_not_started' | 'scan_auto_in' | 'duplicate_window_min' | 'expiring_days'
>;

/** Whether somebody may come in now, by what, and what can be done about it. */
export function judgeCase(
  one: DoorCase,
  members: OutletMembers,
  rules: DoorRules,
  classOf: DoorClassOf | null,
): JudgedCase {
  const now = clockNow();
  const { clock } = members;
  const known = members.rowsFor(one.customerId);
  // The till's own rows win. What the server found counts only when the till has none for this
  // person.
  const rows = known.length > 0 ? known : (one.found ?? []);
  // Check-ins still on their way to the server count too, or the same card would pass as new until
  // they arrive.
  const pending = members.pending.filter(({ customerId }) => customerId === one.customerId);
  const asMember = judgeMember(rows, { now, clock, settings: rules, pending });
  const place = classOf?.(one.customerId, now) ?? null;
  // Whoever comes for what they have paid otherwise needs no membership for it.
  const isPaidOtherwise =
    place?.isPaid && !place.isAttended && asMember.judged !== 'ok' && asMember.judged !== 'duplicate';
  // Without a row, `doorPolicy` goes by the class: an ended membership with a paid class not yet
  // attended becomes `no_membership`, green, with `in` first. `isForClass` stays on the case, so
  // after they are let in their own check-in doesn't bring the membership back as `duplicate`.
  const judgement: Judgement =
    place && (one.isForClass || isPaidOtherwise)
      ? { ...asMember, judged: 'no_membership', expiring: false, row: null }
      : asMember;
  const { judged, expiring, row } = judgement;
  // Looked for only where a membership was judged; it lets `over_limit` offer `begin_next` instead
  // of a renewal.
  const next = row && nextPeriod(row, rows, businessToday(now, clock));
  return {
    ...one,
    ...judgement,
    next,
    outcome: doorPolicy(judged, rules, {
      fromScan: one.fromScan,
      expiring,
      classToday: place?.isAttended === false,
      hasNext: next !== null,
    }),
    memberNo: personOf(one.customerId, rows).memberNo,
    className: place?.name ?? null,
    isForClass: place !== null && row === null,
    // Whoever is in already is written down.
    isPassed: one.isPassed === true && !one.isInside && judged !== 'duplicate',
  };
}

/** The period that goes on from the one by which somebody was judged. */
const nextPeriod = (row: MembershipRow, rows: readonly MembershipRow[], today: string) =>
  rows
    .filter((each) => !each.cancelled && each.seq >= 0 && each.starts_on > today && isOneChain(each, row))
    .sort((one, other) => one.starts_on.localeCompare(other.starts_on))[0] ?? null;
