/*
 * Works out the order row that stands for two bills once their guests sit together. Each order
 * first passes through `reducedNow`, which prices it by itself and turns its discount into an
 * amount. The two results are then joined field by field after `RULES`, with the declared sums
 * inside them joined after `DECLARED`. Offers and the discount approval need the lines or sums of
 * both bills, so they are laid over the joined row at the end.
 */
import { isFixedCartLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import {
  added,
  dropped,
  either,
  guestsOfBoth,
  type JoinRules,
  join,
  kept,
  nameOfBoth,
  numbersOfBoth,
} from '@meradin/domain/bill/join';
import { addAmounts } from '@meradin/domain/money/amounts';
import { reasonOfBoth } from '@meradin/domain/promo/discountReason';
import type { BillBreakdown } from '@meradin/wire/bills/orderPayments';
import type { Db } from '../../core/store/store.ts';
import { joinApprovals } from '../../promo/discountApprovals.ts';
import { joinedOffers } from '../../promo/joinedOffers.ts';
import { promisedOff } from '../../promo/promisedOff.ts';
import { standingLines } from '../lines.ts';
import type { OrderRow } from '../rows.ts';
import { priceBill } from '../workedOut.ts';
import { joinDiscount } from './splitShares.ts';

const discountIn = ({ manual_discount_gross: amount, manual_discount_reason: reason }: BillBreakdown) => ({
  amount,
  reason,
});

const DECLARED = {
  manual_discount_gross: added,
  // A reason has to be weighed together with its amount, so this rule passes over the two plain
  // values and reads both breakdowns whole from its third argument.
  manual_discount_reason: (_one, _other, { target, source }) =>
    reasonOfBoth(discountIn(target), discountIn(source)),
  manual_discount_preset_id: either,
  manual_discount_rule: dropped,
  tip_amount: added,
  delivery_fee_minor: added,
  // Worked out from lines that are others now.
  subtotal: dropped,
  tax_total: dropped,
  taxes_by_code: dropped,
  discount_total: dropped,
  service_charge_total: dropped,
  rounding_adjustment: dropped,
  grand_total: dropped,
  promotions: dropped,
  line_discounts_gross: dropped,
} satisfies JoinRules<BillBreakdown>;

const RULES = {
  guest_count: guestsOfBoth,
  customer_id: either,
  customer_name: nameOfBoth,
  delivery: either,
  // With no breakdown on either side the field stays empty instead of becoming an empty object.
  // With one, `{}` stands in for the other, so that the sums of the one still go through the
  // rules.
  declared: (one, other) => (one || other) && join<BillBreakdown>(one ?? {}, other ?? {}, DECLARED),
  grand_total: () => 0,
  bill_check_total_minor: () => null,

  id: kept,
  outlet_id: kept,
  sequence: kept,
  order_number: kept,
  client_event_id: kept,
  status: kept,
  kind: kept,
  source: kept,
  vertical: kept,
  fulfillment_type: kept,
  titipan: kept,
  visit_id: kept,
  paid_rounding_minor: kept,
  charges: kept,
  made_good_minor: added,
  table_id: kept,
  sales_platform: kept,
  platform_order_ref: kept,
  platform_app_total_minor: kept,
  opened_by_user_id: kept,
  opened_as: kept,
  waiter_label: kept,
  opened_at: kept,
  wanted_at: kept,
  received_at: kept,
  updated_at: kept,
  split_from: kept,
  split_locked: kept,
  merged_into: kept,
  joined_numbers: numbersOfBoth,
  bill_check_printed_at: kept,

  // `joinReductions` knows them.
  promised: kept,
  given: kept,
  discount_approval_id: kept,

  // Only paid bills have them.
  closed_at: kept,
  closed_by_event_id: kept,
  cashier_user_id: kept,
  sold_shift_id: kept,
  device_id: kept,
  device_seq: kept,
  local_receipt_number: kept,
  kitchen_number: kept,
  subtotal: kept,
  tax_total: kept,
  taxes_by_code: kept,
  discount_total: kept,
  service_charge_total: kept,
  tip_amount: kept,
  delivery_fee_minor: kept,
  rounding_adjustment: kept,
  change_kept_minor: kept,
  terms: kept,
  offers: kept,
  promo_totals: kept,
  earn_rate: kept,
} satisfies JoinRules<OrderRow>;

/**
 * The bill of guests who sit together now, with all that was promised to either. Their lines and their money move by
 * themselves: this comes before.
 */
export function joinBills(db: Db, target: OrderRow, source: OrderRow): OrderRow {
  const [one, other] = [target, source].map((order) => reducedNow(db, order)) as [Reduced, Reduced];
  const joined = join(one.order, other.order, RULES);
  // The order of the spreads matters: the offers replace what `RULES` had carried over, and the
  // approval comes last.
  return {
    ...joined,
    ...joinedOffers(db, joined, other.order, [...one.lines, ...other.lines]),
    discount_approval_id: joinApprovals(db, target, [one, other]),
  };
}

type Reduced = ReturnType<typeof reducedNow>;

/** With its discount as an amount: a tenth off one table must not become a tenth off two. */
function reducedNow(db: Db, found: OrderRow) {
  // The discount fields of a locked bill have to be in place before it is priced, since everything
  // below is worked out from this row.
  const order = found.split_locked ? { ...found, ...joinDiscount(db, found) } : found;
  const lines = standingLines(db, order.id);
  const bill = priceBill(db, order, lines);
  const { manualDiscount: amount = 0 } = promisedOff(db, order, bill);
  // Fixed lines count neither towards the discounts nor towards the gross that these are measured
  // against.
  const open = bill.facts.filter((line) => !isFixedCartLine(line));
  const ofLines = addAmounts(open.map((line) => lineDiscountGross(line)));
  const base = addAmounts(open.map((line) => lineGross(line)));
  // With 10% off 200,000 this declares 20,000, and it stays 20,000 when a table of 100,000 joins.
  // Without a discount the breakdown is left as it was, even if there is none.
  const declared = amount > 0 ? { ...order.declared, manual_discount_gross: amount } : order.declared;
  // `amount` holds the discounts of the lines too, for the approval, while `declared` has the
  // bill's own alone. Adding them there as well would take them off twice.
  return { order: { ...order, declared }, lines, amount: amount + ofLines, base };
}
