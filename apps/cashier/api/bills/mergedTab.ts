/*
 * Makes one bill of two by giving `join` a rule for each field. Money and lines of both come
 * together, while what identifies the bill stays the target's. Before the join, each discount is
 * turned into the amount it comes to on its own bill; the rule behind it is then dropped, so it
 * can't grow with the other table's lines.
 */
import {
  added,
  both,
  dropped,
  either,
  guestsOfBoth,
  type JoinRules,
  join,
  kept,
  nameOfBoth,
  numbersOfBoth,
} from '@meradin/domain/bill/join';
import { reasonOfBoth } from '@meradin/domain/promo/discountReason';
import type { ActiveOrder, PaidAhead } from '@meradin/wire/bills/orders';
import { discountOf } from './billDiscount';
import { agreedToBoth, betterOffers } from './joinedPromises';

const PAID_AHEAD = {
  open_debt_amount: added,
  payments: both,
} satisfies JoinRules<PaidAhead>;

const discountIn = ({
  manual_discount_gross_minor: amount,
  manual_discount_reason: reason,
}: ActiveOrder) => ({ amount, reason });

const RULES = {
  lines: both,
  guest_count: guestsOfBoth,
  customer_id: either,
  customer_name: nameOfBoth,
  delivery_recipient: either,
  delivery_phone: either,
  delivery_address: either,
  delivery_fee_minor: added,
  paid_to_date_minor: added,
  // With money paid ahead on one bill only, that record passes on whole.
  paid_ahead: (one, other) => (one && other ? join(one, other, PAID_AHEAD) : (one ?? other)),
  qris_arrived_minor: added,
  deposit_event_ids: both,
  paid_in_full: () => false,
  // A total printed for one table doesn't fit the joined bill.
  bill_check_total_minor: () => null,
  manual_discount_gross_minor: added,
  // The reason is chosen with the amounts in view, so this rule reads both bills and not just the
  // two values of its field.
  manual_discount_reason: (_one, _other, { target, source }) =>
    reasonOfBoth(discountIn(target), discountIn(source)),
  manual_discount_preset_id: either,
  manual_discount_rule: dropped,
  discount_approval: (_one, _other, { target, source }) => agreedToBoth(target, source),
  declared_promotions: (_one, _other, { target, source }) => betterOffers(target, source),
  tip_amount: added,
  split_paid_count: added,
  split_paid_total_minor: added,
  split_event_ids: both,
  joined_numbers: numbersOfBoth,
  wanted_at: kept,
  paid_apart: both,

  id: kept,
  outlet_id: kept,
  order_number: kept,
  kitchen_number: kept,
  status: kept,
  source: kept,
  client_event_id: kept,
  vertical: kept,
  fulfillment_type: kept,
  table_id: kept,
  table_code: kept,
  sales_platform: kept,
  platform_order_ref: kept,
  platform_app_total_minor: kept,
  waiter_name: kept,
  opened_at: kept,
  updated_at: kept,
  bill_check_printed_at: kept,
  split_locked: dropped,
} satisfies JoinRules<ActiveOrder>;

/** Guests who sat apart have one bill now, as the server makes it (`bills/split/joinBills.ts` there). */
export function withAbsorbed(tab: ActiveOrder, source: ActiveOrder): ActiveOrder {
  // The server may have put them together already, while this till still shows the other bill from its own writes.
  const batches = new Set(tab.lines.map(({ batch_id }) => batch_id));
  // One shared batch is enough to tell that the lines are in already; joining again would double
  // them. Lines without a batch prove nothing and are passed over.
  if (source.lines.some(({ batch_id }) => batch_id && batches.has(batch_id))) return tab;
  // A tenth off one table must not become a tenth off two.
  const [one, other] = [tab, source].map((bill) => ({
    ...bill,
    manual_discount_gross_minor: discountOf(bill) || undefined,
  })) as [ActiveOrder, ActiveOrder];
  // The discounts must be amounts by now: 10% of 200,000 goes in as 20,000 and stays so beside
  // another 100,000.
  const joined = join(one, other, RULES);
  // Money paid on either bill marks the joined one: an open target that absorbs a bill with 50,000
  // paid becomes `partial_paid`. Without any, the target's status stays.
  return { ...joined, ...(joined.paid_to_date_minor > 0 && { status: 'partial_paid' }) };
}
