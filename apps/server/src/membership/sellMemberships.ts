import { memberPeriodEnd, memberRenewal } from '@meradin/domain/membership/memberRenewal';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { noteMemberMatter } from './memberAttention.ts';
import { isFreeMemberNo, isGivenBlock, memberNoOfCustomer, nextMemberNo } from './memberNos.ts';
import { addMembership, changeMembership, memberships } from './rows.ts';

/** Who pays for a membership gets it with the sale. */
export function sellMemberships(call: BusinessCall, order: OrderRow, lines: readonly OrderItemRow[]): void {
  const { db, publish } = call;
  let sold = 0;
  for (const line of lines) {
    const item = line.item_id ? db.find(items, line.item_id) : undefined;
    if (item?.kind !== 'member' || !item.member || item.member.billing === 'monthly_due') continue;
    sold += Number(sellMembership(call, order, line, item.member));
  }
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
  const periods = Math.max(1, Math.floor(line.quantity));
  const own = datesOf(db, { plan, customer_id, itemId: line.item_id, saleDate, periods });
  const claim = isFromQueue ? line.member_claim : undefined;
  // What stands on the receipt holds, as long as it is what was paid for.
  const isSame = claim?.starts_on === own.start && claim.ends_on === own.end;
  const holds = claim && claim.ends_on === memberPeriodEnd(claim.starts_on, ...lengthOf(plan, periods));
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
      starts_on: holds ? claim.starts_on : own.start,
      ends_on: holds ? claim.ends_on : own.end,
    },
    now,
  );
  const note = (kind: Parameters<typeof noteMemberMatter>[1]['kind']) =>
    noteMemberMatter(db, { kind, ref_id: id, at: sold_at, outlet_id, customer_id, membership_id: id });
  if (!customer_id) note('member_unowned');
  if (claim && !isSame) note('member_till_dates_differ');
  if (isTaken) note('member_no_duplicate');
  return true;
}

/** Never the payer in the place of somebody whom the till had named. */
function ownerOf(db: Db, order: OrderRow, line: OrderItemRow): string | null {
  if (line.beneficiary_missing) return null;
  const id = line.beneficiary_customer_id || order.customer_id;
  return id ? (db.find(customers, id)?.id ?? null) : null;
}

const lengthOf = (plan: MemberPlan, periods: number): ['days' | 'months', number] =>
  plan.day_pass ? ['days', periods] : [plan.duration_unit, plan.duration_value * periods];

interface Sale {
  plan: MemberPlan;
  customer_id: string | null;
  itemId: string;
  saleDate: string;
  periods: number;
}

function datesOf(db: Db, { plan, customer_id, itemId, saleDate, periods }: Sale) {
  const plans = [itemId, ...(plan.renews_from ?? [])];
  const ends = customer_id
    ? db
        .list(memberships, { customer_id, cancelled: false, plan_item_id: plans })
        .map(({ ends_on }) => ends_on)
    : [];
  const [unit, value] = lengthOf(plan, 1);
  return memberRenewal({
    currentEnd: plan.day_pass ? null : (ends.sort().at(-1) ?? null),
    saleDate,
    renewFrom: plan.renew_from ?? 'end',
    graceDays: plan.renew_grace_days ?? 0,
    unit,
    value,
    periods,
  });
}

/** The whole bill never was. */
export function takeBackMemberships({ db, publish }: BusinessCall, order: OrderRow): void {
  const sold = db.list(memberships, { order_id: order.id, cancelled: false });
  for (const { id } of sold) changeMembership(db, id, { cancelled: true });
  if (sold.length > 0) publish(null, { kind: 'members_changed' });
}

/** Each period that is paid back ends with it. */
export function refundMemberships(
  { db, publish }: BusinessCall,
  order: OrderRow,
  lines: readonly { order_item_id: string; quantity: string }[],
): void {
  for (const { order_item_id, quantity } of lines) {
    const [membership] = db.list(memberships, { order_id: order.id, order_item_id, cancelled: false });
    if (!membership) continue;
    const { id, plan, starts_on } = membership;
    const periods = membership.periods - Math.ceil(Number(quantity));
    if (periods <= 0) changeMembership(db, id, { cancelled: true, periods: 0 });
    else {
      const endFor = (count: number) => memberPeriodEnd(starts_on, ...lengthOf(plan, count));
      const days = daysBetween(endFor(periods), endFor(membership.periods)) - 1;
      changeMembership(db, id, { periods, ends_on: addDays(membership.ends_on, -days) });
    }
    publish(null, { kind: 'members_changed' });
  }
}
