/*
 * Serves the requests that list, search, pause, move, start, hand over, take over and remove
 * memberships. A change reads its row, refuses what the plan or the dates don't allow, writes with
 * `changeMembership` and ends in `answerLaid`, which lays the customer's other periods anew and
 * answers with the row as it stands afterwards. Where days are given or taken on somebody's word,
 * `noteDays` logs it before that laying. Rows are shared with the tills through `seq`, which goes
 * up with each write, so nothing here may update the table directly.
 */
import { randomUUID } from 'node:crypto';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { datesOfSale, isOneChain, paidEnd } from '@meradin/domain/membership/periods';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import {
  BeginMembership,
  ChangeMembership,
  FreezeMembership,
  MembershipAnswer,
  MembershipList,
  MembershipQuery,
  MembershipSearch,
  MembershipsFound,
  OpeningMembership,
  OwnMembership,
  RemoveMembership,
  UnfreezeMembership,
} from '@meradin/wire/membership/memberships';
import { items } from '../catalog/itemRows.ts';
import { followMonth } from '../classes/payByMonths.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { ownSale } from '../customers/ownSale.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { settleMemberMatter } from './memberAttention.ts';
import { isFreeMemberNo, memberNoOfCustomer, nextMemberNo } from './memberNos.ts';
import { membershipRows, membersOfOutlet, searchMemberships } from './membershipRows.ts';
import { noteDays } from './noteDays.ts';
import { addMembership, changeMembership, layAgain, type MembershipRecord, memberships } from './rows.ts';

/**
 * The same word that the sale and refund code publishes when memberships are added or ended.
 */
const tells = 'members_changed';
const answer = MembershipAnswer;

export const membershipRoutes = resource('memberships', (route) => {
  const who = { can: 'sales.order.create' } as const;
  route.get(
    '/v1/memberships',
    { who, query: MembershipQuery, answer: MembershipList },
    ({ db, now, query: { outlet_id, since } }) => {
      // Rows are picked by `since`, and the highest `seq` goes back with them, for the till to
      // send as its next `since`. A table without rows gives null for the maximum, which becomes
      // 0.
      const rows = membersOfOutlet(db, db.get(outlets, outlet_id).id, now, since);
      const [latest] = db.select<{ seq: number | null }>('SELECT MAX(seq) AS seq FROM memberships');
      return { rows: membershipRows(db, rows), seq: latest?.seq ?? 0 };
    },
  );

  route.get(
    '/v1/memberships/search',
    { who, query: MembershipSearch, answer: MembershipsFound },
    ({ db, query }) => ({ rows: membershipRows(db, searchMemberships(db, query.q)) }),
  );

  // Both capabilities stand here because only the plan of the membership tells which one is
  // needed. `mayFreeze` picks it once the row has been read, and `changeable` then asks for
  // exactly that one.
  route.post(
    '/v1/memberships/:membership_id/freeze',
    {
      who: { asks: ['member.period.freeze', 'member.period.adjust'] },
      body: FreezeMembership,
      answer,
      tells,
    },
    (call) => {
      const { body, db, params } = call;
      const { membership, approver_user_id } = changeable(
        call,
        mayFreeze(db.get(memberships, params.membership_id)),
      );
      const { freezes, starts_on, ends_on, plan } = membership;
      const { from, until } = body;
      // Both the first and the last day count: from 2027-03-10 until 2027-03-16 is 7 days.
      const days = daysBetween(from, until);
      const { freeze_min_days: min, freeze_max_days: max } = plan;
      if (!plan.freeze_allowed) refuse(422, 'freeze_not_allowed');
      // A plan without a minimum still needs one day, which also turns away an `until` before
      // `from`. A maximum of null or 0 sets no limit.
      if (days < (min ?? 1) || (max && days > max)) {
        refuse(422, 'freeze_length', { min: min ?? 1, max: max ?? null });
      }
      // Only the first day has to lie within the membership. Its end moves along with the freeze,
      // so `until` may go past it: with an end of 2027-03-31, a freeze from 2027-03-30 until
      // 2027-04-05 moves the end to 2027-04-07, and the two days that were left are still there.
      if (from < starts_on || from > ends_on) refuse(422, 'freeze_outside');
      // Sharing a single day is an overlap too. After a freeze until the 16th, the next one can
      // begin on the 17th.
      if (freezes.some((other) => other.from <= until && from <= other.until)) refuse(422, 'freeze_overlaps');
      const changed = changeMembership(db, membership.id, {
        freezes: [...freezes, { id: randomUUID(), from, until }],
        ends_on: addDays(ends_on, days),
      });
      // Taken from the row before `answerLaid` runs, so the log holds the end that this request
      // set.
      const moved = { ends_before: ends_on, ends_after: changed.ends_on };
      noteDays(call, 'membership_frozen', changed, { approver_user_id, ...moved });
      return answerLaid(call, changed);
    },
  );

  route.post(
    '/v1/memberships/:membership_id/unfreeze',
    {
      who: { asks: ['member.period.freeze', 'member.period.adjust'] },
      body: UnfreezeMembership,
      answer,
      tells,
    },
    (call) => {
      const { db, body, params } = call;
      const { membership, approver_user_id } = changeable(
        call,
        mayFreeze(db.get(memberships, params.membership_id)),
      );
      const { freezes, ends_on } = membership;
      // The day of return has to lie within a freeze, its first and last day included. As freezes
      // don't overlap, at most one fits.
      const running = freezes.find(({ from, until }) => from <= body.from && body.from <= until);
      // It was ended by another till.
      if (!running) return answerFor(call, membership);
      // Compares the objects themselves, which works because `running` was found in this same
      // array.
      const others = freezes.filter((freeze) => freeze !== running);
      // Who returns on the first day has missed nothing. The freeze is dropped then, as it would
      // otherwise end on the day before it began.
      const isUnused = running.from === body.from;
      // Gives back the days from the return to the planned last one. A freeze from the 10th until
      // the 16th had moved an end of 2027-03-31 to 2027-04-07; a return on the 13th leaves it
      // until the 12th, takes 4 days off and ends the membership on 2027-04-03, three days later
      // than at first.
      const changed = changeMembership(db, membership.id, {
        freezes: isUnused ? others : [...others, { ...running, until: addDays(body.from, -1) }],
        ends_on: addDays(ends_on, -daysBetween(body.from, running.until)),
      });
      const moved = { ends_before: ends_on, ends_after: changed.ends_on };
      noteDays(call, 'membership_unfrozen', changed, { approver_user_id, ...moved });
      return answerLaid(call, changed);
    },
  );

  route.post(
    '/v1/memberships/:membership_id/change',
    { who: { asks: 'member.period.adjust' }, body: ChangeMembership, answer, tells },
    (call) => {
      const { membership, approver_user_id } = changeable(call, 'member.period.adjust');
      const { ends_on, reason } = call.body;
      // An end on the first day is allowed, which leaves a membership of one day.
      if (ends_on < membership.starts_on || reachesNext(call, membership, ends_on)) {
        refuse(422, 'membership_dates', { fields: ['ends_on'] });
      }
      const moved = { ends_before: membership.ends_on, ends_after: ends_on };
      noteDays(call, 'membership_changed', membership, { approver_user_id, reason, ...moved });
      return answerLaid(call, changeMembership(call.db, membership.id, { ends_on }));
    },
  );

  route.post(
    '/v1/memberships/:membership_id/begin',
    { who: { canWithPin: 'member.checkin.record' }, body: BeginMembership, answer, tells },
    (call) => {
      const { db, body, params, now } = call;
      const membership = db.get(memberships, params.membership_id);
      // The day is that of the outlet where they are now, if the till names one, and otherwise of
      // the outlet that the membership belongs to. `answerLaid` gets the same day, so that both
      // steps agree on what has begun.
      const { outlet_id: here = membership.outlet_id } = body;
      const { starts_on, ends_on, plan, periods, cancelled } = membership;
      const today = businessDate(db.get(outlets, here), now);
      if (cancelled) refuse(422, 'membership_cancelled');
      // Asking again after it has begun changes nothing and is answered with the row as it is.
      if (starts_on <= today) return answerFor(call, membership);
      // How far the end lies from what was paid for, through freezes or a changed date. With a
      // paid end of 2027-04-30 and an end of 2027-05-07, `daysBetween` counts 8 with both ends, so
      // 7 are added again to the paid end as counted from today.
      const own = daysBetween(paidEnd(starts_on, plan, periods), ends_on) - 1;
      const days = {
        starts_on: today,
        cycle_start: today,
        ends_on: addDays(paidEnd(today, plan, periods), own),
      };
      return answerLaid(call, changeMembership(db, membership.id, days), today);
    },
  );

  route.post(
    '/v1/memberships/:membership_id/remove',
    { who: { asks: 'member.opening.create' }, body: RemoveMembership, answer, tells },
    (call) => {
      const { membership, approver_user_id } = changeable(call, 'member.opening.create');
      // What was sold here is taken back with its sale.
      if (membership.kind !== 'opening') refuse(422, 'membership_sold');
      // Only the end before is logged, as no last day remains. The row itself stays, marked as
      // cancelled, and `answerLaid` lets later periods move up.
      noteDays(call, 'membership_removed', membership, {
        approver_user_id,
        ends_before: membership.ends_on,
      });
      return answerLaid(call, changeMembership(call.db, membership.id, { cancelled: true }));
    },
  );

  route.post(
    '/v1/memberships/:membership_id/owner',
    { who: { can: 'member.checkin.record' }, body: OwnMembership, answer, tells },
    (call) => {
      const { db, body, params, now } = call;
      const membership = db.get(memberships, params.membership_id);
      const { id: customer_id } = db.get(customers, body.customer_id);
      // Naming the present owner again is let through; only somebody else is refused.
      if (membership.customer_id && membership.customer_id !== customer_id) refuse(422, 'membership_owned');
      ownSale(call, membership.order_id, customer_id);
      settleMemberMatter(db, { kind: 'member_unowned', ref_id: membership.id }, now);
      // An empty text counts as no number. A number already on the membership wins, then the one
      // the customer has, and only then is a new one drawn.
      const member_no =
        membership.member_no || memberNoOfCustomer(db, customer_id) || nextMemberNo(db, membership.outlet_id);
      // Dates are worked out only where nobody owned it before. This must come before the update
      // below, since `datesFor` lists what the customer owns and would otherwise find this very
      // row among it.
      const days = membership.customer_id ? {} : datesFor(db, membership, customer_id);
      return answerLaid(call, changeMembership(db, membership.id, { ...days, customer_id, member_no }));
    },
  );

  route.post(
    '/v1/memberships/opening',
    { who: { asks: 'member.opening.create' }, body: OpeningMembership, answer, tells },
    (call) => {
      const { db, body, now } = call;
      const { outlet_id, starts_on, ends_on } = body;
      // There is no membership yet to ask about, so the approval is tied to the customer.
      const approval = permit(call, { capability: 'member.opening.create', subject: body.customer_id });
      db.get(outlets, outlet_id);
      const { id: customer_id } = db.get(customers, body.customer_id);
      const item = db.get(items, body.item_id);
      if (!item.member || item.member.billing === 'monthly_due') refuse(422, 'not_a_membership');
      if (ends_on < starts_on) refuse(422, 'membership_dates', { fields: ['ends_on'] });
      // Blanks alone count as no number, and the choice below then falls to the customer's own or
      // a new one.
      const member_no = body.member_no?.trim() ?? '';
      if (member_no && !isFreeMemberNo(db, member_no, customer_id)) refuse(409, 'member_no_taken');
      // The dates are taken as given instead of being worked out from the plan, and count as one
      // period however long they are. No sale stands behind the row, which is why its `kind` lets
      // it be removed later.
      const made = addMembership(
        db,
        {
          customer_id,
          plan_item_id: item.id,
          plan_name: Object.values(item.name_localized)[0] ?? '',
          plan: item.member,
          member_no: member_no || memberNoOfCustomer(db, customer_id) || nextMemberNo(db, outlet_id),
          kind: 'opening',
          periods: 1,
          sold_at: now,
          outlet_id,
          starts_on,
          ends_on,
        },
        now,
      );
      const approver_user_id = approval?.approver.id ?? null;
      noteDays(call, 'membership_taken_over', made, { approver_user_id, ends_after: ends_on });
      return answerLaid(call, made);
    },
  );
});

/** What nobody has used yet goes on from what its owner has. */
function datesFor(
  db: Db,
  { plan, plan_item_id, periods, sold_at, outlet_id }: MembershipRecord,
  customer_id: string,
) {
  // The day of the sale counts here, not the day on which the owner became known.
  const saleDate = businessDate(db.get(outlets, outlet_id), sold_at);
  const owned = db.list(memberships, { customer_id });
  const { starts_on, ends_on } = datesOfSale(owned, { plan, plan_item_id, periods, saleDate });
  return { starts_on, ends_on, cycle_start: starts_on };
}

/** Some plans leave time off to whoever may move their dates. */
const mayFreeze = ({ plan }: MembershipRecord): CapabilityKey =>
  plan.freeze_needs_pin ? 'member.period.adjust' : 'member.period.freeze';

/**
 * The common start of freeze, unfreeze, change and removal. Permission is asked before a cancelled
 * membership is refused, and the approver is null where `permit` gave back no approval.
 */
function changeable(
  call: BusinessCall & { params: { membership_id: string } },
  capability: CapabilityKey,
): { membership: MembershipRecord; approver_user_id: string | null } {
  const membership = call.db.get(memberships, call.params.membership_id);
  const approval = permit(call, { capability, subject: membership.id });
  if (membership.cancelled) refuse(422, 'membership_cancelled');
  return { membership, approver_user_id: approval?.approver.id ?? null };
}

/** What has ended can't take days from the one that runs by now: that one gets them. */
const reachesNext = ({ db, now }: BusinessCall, membership: MembershipRecord, ends_on: string): boolean => {
  // With an end of 2027-03-31 and a next period from 2027-04-01, a new end of 2027-04-05 is
  // refused on 2027-04-10, when the next one runs. On 2027-03-20 it is allowed, because what
  // hasn't begun can still be laid later. Without a customer there is nothing to reach.
  const { customer_id, outlet_id, ends_on: before } = membership;
  const today = businessDate(db.get(outlets, outlet_id), now);
  const others = customer_id ? db.list(memberships, { customer_id, cancelled: false }) : [];
  return others.some(
    (other) =>
      before < other.starts_on &&
      other.starts_on <= ends_on &&
      other.starts_on <= today &&
      isOneChain(membership, other),
  );
};

/** With what they have paid for later, which begins when this one is over, and the classes that it pays for now. */
function answerLaid(
  call: BusinessCall,
  { id, customer_id, outlet_id }: MembershipRecord,
  today = businessDate(call.db.get(outlets, outlet_id), call.now),
): MembershipAnswer {
  // Expects the change to be stored already, as the periods are read from the table. The row is
  // read again after each step, since laying may have moved this one too.
  layAgain(call.db, customer_id, { today, movesUp: true });
  followMonth(call, call.db.get(memberships, id));
  return answerFor(call, call.db.get(memberships, id));
}

/**
 * One row goes in, so one is expected back. Called directly where nothing was changed and nothing
 * needs laying.
 */
const answerFor = ({ db }: BusinessCall, row: MembershipRecord): MembershipAnswer => ({
  membership: membershipRows(db, [row])[0]!,
});
