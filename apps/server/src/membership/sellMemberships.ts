/*
 * Turns the lines of a sale into memberships and takes them back when the sale is undone or
 * refunded. `sellMembership` settles owner, dates and number, stores the row, lays the customer's
 * periods in order and then looks for visits that were waiting for it. Where the till had promised
 * something that doesn't hold, a matter is noted for the staff and the sale still goes through.
 * Undoing a sale ends or shortens its rows first and lets later periods move up afterwards.
 */
import { isUsedUp } from '@meradin/domain/membership/judgedMembership';
import { datesOfSale, isFreeTime, paidEnd } from '@meradin/domain/membership/periods';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { termsOfSale } from '../catalog/termsThen.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { dropMatters, noteMemberMatter, settleMemberMatter } from './memberAttention.ts';
import { isFreeMemberNo, isGivenBlock, memberNoOfCustomer, nextMemberNo } from './memberNos.ts';
import {
  addMembership,
  changeMembership,
  layAgain,
  type MembershipRecord,
  memberCheckins,
  memberships,
  recountVisits,
} from './rows.ts';

/** Who pays for a membership gets it with the sale. */
export function sellMemberships(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  { terms_known_at }: { terms_known_at?: string | undefined } = {},
): void {
  const { db, publish } = call;
  let sold = 0;
  for (const line of lines) {
    const item = db.find(items, line.item_id);
    const { closed_at } = order;
    // The plan is read as `termsOfSale` gives it for the time of the sale, as a bill can arrive
    // after the item was changed. Items of another kind, or no longer found, are passed over.
    const plan = item?.kind === 'member' && termsOfSale(call, item, { closed_at, terms_known_at }).member;
    if (!plan || plan.billing === 'monthly_due') continue;
    sold += Number(sellMembership(call, order, line, plan));
  }
  // Told once for the whole bill, and not at all if no line made a membership.
  if (sold > 0) publish(null, { kind: 'members_changed' });
}

function sellMembership(
  { db, now, isFromQueue }: BusinessCall,
  order: OrderRow,
  line: OrderItemRow,
  plan: MemberPlan,
): boolean {
  const customer_id = ownerOf(db, order, line);
  // Good for whoever holds the receipt.
  if (plan.day_pass && !customer_id) return false;
  const { outlet_id } = order;
  const sold_at = order.closed_at ?? now;
  const saleDate = businessDate(db.get(outlets, outlet_id), sold_at);
  // Part of a period isn't sold: 2.5 becomes 2, and anything below 1 counts as 1.
  const periods = Math.max(1, Math.floor(line.quantity));
  // Read before the new row is added, so it isn't weighed against itself. Earlier lines of the
  // same bill are already stored and do count.
  const owned = customer_id
    ? db.list(memberships, { customer_id }).map((row) => ({ ...row, isUsedUp: isUsedUp(row, saleDate) }))
    : [];
  const { begins } = line.member_claim ?? {};
  const own = datesOfSale(owned, { plan_item_id: line.item_id, plan, saleDate, periods, begins });
  // The till's dates can only stand for a sale that comes from its queue. They hold if they are as
  // long as what was paid for and still free; otherwise the server's own dates are used.
  const claim = isFromQueue ? line.member_claim : undefined;
  const isSame = claim?.starts_on === own.starts_on && claim.ends_on === own.ends_on;
  // What stands on the receipt holds, as long as it is what was paid for, and wasn't sold before.
  const holds =
    claim &&
    claim.ends_on === paidEnd(claim.starts_on, plan, periods) &&
    isFreeTime(owned, { plan_item_id: line.item_id, plan, ...claim });
  // A number from the till counts if the sale was queued or the number is from a given block. The
  // customer's known number still goes first, then the claimed one if it is free, then a new one.
  // A day pass gets none, and neither does a sale without a customer or a usable claim.
  const isOwnNo = isFromQueue || isGivenBlock(db, line.member_no);
  const claimed = plan.day_pass || !isOwnNo ? '' : (line.member_no ?? '');
  const known = customer_id ? memberNoOfCustomer(db, customer_id) : '';
  const isTaken = claimed !== '' && !isFreeMemberNo(db, claimed, customer_id);
  const member_no = plan.day_pass
    ? ''
    : known || (!isTaken && claimed) || (customer_id ? nextMemberNo(db, outlet_id) : '');
  const { id } = addMembership(
    db,
    {
      customer_id,
      plan_item_id: line.item_id,
      plan_name: line.name,
      plan,
      member_no,
      kind: 'purchase',
      outlet_id,
      periods,
      sold_at,
      order_id: order.id,
      order_item_id: line.id,
      starts_on: holds ? claim.starts_on : own.starts_on,
      ends_on: holds ? claim.ends_on : own.ends_on,
    },
    now,
  );
  // Without `movesUp`, as a sale only adds days and leaves no gap to close.
  layAgain(db, customer_id, { today: saleDate });
  // Has to follow the laying, because it reads the row again and matches visits against its final
  // days.
  takeVisits(db, id, now);
  const note = (kind: Parameters<typeof noteMemberMatter>[1]['kind'], more: object = {}) =>
    noteMemberMatter(db, {
      kind,
      ref_id: id,
      at: sold_at,
      outlet_id,
      customer_id,
      membership_id: id,
      ...more,
    });
  if (!customer_id) note('member_unowned');
  // What stands on the receipt and holds needs nobody's word.
  if (claim && !isSame && !holds) {
    note('member_till_dates_differ', { said_from: claim.starts_on, said_until: claim.ends_on });
  }
  // Noted even if the customer already had a number of their own, since the one the till gave out
  // belongs to somebody else.
  if (isTaken) note('member_no_duplicate');
  return true;
}

/**
 * A sale may wait at its till for the next shift or a connection. Whoever came in meanwhile did so by what they had
 * bought, and nobody has to decide anything about them.
 */
function takeVisits(db: Db, id: string, now: string): void {
  const { customer_id, sold_at, starts_on, ends_on, plan } = db.get(memberships, id);
  if (!customer_id) return;
  // For a sale made on Monday that arrives on Wednesday, a check-in on Tuesday without a
  // membership is matched here if its day lies within the period. The earliest go first, up to the
  // visits of one cycle; a plan with null or 0 there takes all of them.
  const came = db
    .where(
      memberCheckins,
      `customer_id = :customer AND at >= :sold_at AND membership_id IS NULL AND kind = 'member'
        AND decision <> 'refused' ORDER BY at`,
      { customer: customer_id, sold_at },
    )
    .filter(({ outlet_id, at }) => {
      const day = businessDate(db.get(outlets, outlet_id), at);
      return starts_on <= day && day <= ends_on;
    })
    .slice(0, plan.visits_per_cycle || undefined);
  for (const { id: ref_id } of came) {
    db.update(memberCheckins, ref_id, { membership_id: id });
    settleMemberMatter(db, { kind: 'checkin_inactive', ref_id }, now);
  }
  // Visits are counted by the membership they are linked to, so this has to wait until the links
  // are stored.
  if (came.length > 0) recountVisits(db, customer_id, now);
}

/** Never the payer in the place of somebody whom the till had named. */
function ownerOf(db: Db, order: OrderRow, line: OrderItemRow): string | null {
  if (line.beneficiary_missing) return null;
  const id = line.beneficiary_customer_id || order.customer_id;
  // An id that isn't found gives null, and the membership is then sold without an owner.
  return id ? (db.find(customers, id)?.id ?? null) : null;
}

/** It was never had: nothing about it has to be decided any more. */
function endMembership({ db, now }: BusinessCall, id: string): MembershipRecord {
  dropMatters(db, id, now);
  // The row stays, with no periods left to pay back, and is passed over wherever only uncancelled
  // ones are listed.
  return changeMembership(db, id, { cancelled: true, periods: 0 });
}

/** The whole bill never was. */
export function takeBackMemberships(call: BusinessCall, order: OrderRow): void {
  const sold = call.db.list(memberships, { order_id: order.id, cancelled: false });
  for (const { id } of sold) endMembership(call, id);
  // Only after all of them are ended, so that a period isn't laid behind one that is about to go.
  closeGaps(call, sold);
}

/** Each period that is paid back ends with it. */
export function refundMemberships(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly { order_item_id: string; quantity: string }[],
): void {
  const { db } = call;
  const changed = lines.flatMap(({ order_item_id, quantity }) => {
    const [membership] = db.list(memberships, { order_id: order.id, order_item_id, cancelled: false });
    if (!membership) return [];
    const { id, plan, starts_on } = membership;
    // A part of a period given back takes the whole: of 3 periods, a quantity of 0.5 leaves 2.
    const periods = membership.periods - Math.ceil(Number(quantity));
    if (periods <= 0) return endMembership(call, id);
    // Only the paid days go, so those won by a freeze remain. If the paid end moves from
    // 2027-03-31 to 2027-02-28, `daysBetween` counts 32 with both ends, and 31 are taken off: an
    // end of 2027-04-07 becomes 2027-03-07.
    const days =
      daysBetween(paidEnd(starts_on, plan, periods), paidEnd(starts_on, plan, membership.periods)) - 1;
    return changeMembership(db, id, { periods, ends_on: addDays(membership.ends_on, -days) });
  });
  closeGaps(call, changed);
}

/** What was paid for later begins earlier now. */
function closeGaps({ db, now, publish }: BusinessCall, changed: readonly MembershipRecord[]): void {
  // Only the customer and the outlet are used from these rows, so it doesn't matter that some were
  // read before they were ended.
  for (const { customer_id, outlet_id } of changed) {
    layAgain(db, customer_id, { today: businessDate(db.get(outlets, outlet_id), now), movesUp: true });
  }
  if (changed.length > 0) publish(null, { kind: 'members_changed' });
}
