import { type CutRules, dealt, divide, each, own, stays, sum, sumByCode } from '@meradin/domain/bill/divide';
import { MICROS_PER_UNIT } from '@meradin/domain/money/lineTotals';
import { partOfTime } from '@meradin/domain/rental/bill/partOfTime';
import type { OrderItemRow } from '../rows.ts';

const RULES = {
  id: own,
  order_id: own,
  quantity: own,
  unit_price_minor: own,
  parent_order_item_id: own,
  cut_parts: own,
  dish_id: own,

  line_subtotal: sum,
  line_tax_total: sum,
  line_taxes_by_code: sumByCode,
  line_discount: sum,
  line_total: sum,
  engine_line_discount_gross: sum,
  split_discount_share: sum,
  line_add_on_minor: stays,
  copy_of: stays,
  tax_amount_fixed: sum,
  time_service_minor: sum,
  rental_detail: partOfTime,
  pieces: sum,
  serial_nos: dealt,
  measured_grams: sum,
  charged_grams: sum,
  bag_grams: dealt,

  item_id: each,
  item_variant_id: each,
  name: each,
  weight_unit_label: each,
  modifiers: each,
  modifier_ids: each,
  modifier_quantities: each,
  note: each,
  allergy: each,
  is_open_item: each,
  open_name: each,
  open_taxable: each,
  open_apply_ppn: each,
  open_apply_pb1: each,
  open_tax_inclusive: each,
  open_category_id: each,
  open_revenue_class: each,
  hiburan_bp: each,
  bundle_slot_id: each,
  local_id: each,
  parent_local_id: each,
  ordered_ago_s: each,
  ordered_quantity: each,
  line_discount_preset_id: each,
  line_discount_reason: each,
  min_price_approved_by: each,
  min_price_approval: each,

  // Whoever served or bought it did so for all who share it.
  staff: each,
  staff_corrected_by_user_id: each,
  staff_corrected_at: each,
  beneficiary_customer_id: each,
  beneficiary_missing: each,
  booking_line_id: each,
  paket_use: each,
  paket_charge_ref: each,
  member_no: each,
  member_claim: each,
  kursus: each,
  class_session_id: each,
  class_enrolment_id: each,
  receipt_rows: each,

  line_kind: each,
  rental_session_id: each,
  tax_code_fixed: each,
  tax_rate_fixed: each,
  rental_stop_reverted: each,
  rental_discount_approved_by_user_id: each,
  rental_discount_preset_id: each,
  rental_discount_promo_id: each,
  rental_fine: each,

  // The stock and the kitchen go on with all parts as with the one that was ordered.
  stock_line_id: each,
  batch_id: each,
  batch_sent_at: each,
  is_later: each,
  kitchen_name: each,
  kitchen_station: each,
  kitchen_state: each,
  course_no: each,
  hold_for_later: each,
  had_display: each,
  on_paper: each,
  called_at: each,
  ready_at: each,
  state_changed_at: each,
  not_made: each,
  cancelled_at: each,
  cancel_reason: each,
  cancelled_from: each,
  cancelled_by_user_id: each,
  cancel_approved_by_user_id: each,
  cancel_approval: each,
} satisfies CutRules<OrderItemRow>;

/** Some units of a line, and what is left of it. */
export function takeUnits(line: OrderItemRow, units: number): [taken: OrderItemRow, left: OrderItemRow] {
  const left = line.quantity - units;
  const weights = [units, left].map((quantity) => Math.round(quantity * MICROS_PER_UNIT));
  const [taken, kept] = divideLine(line, weights);
  return [
    { ...taken!, quantity: units },
    { ...kept!, quantity: left },
  ];
}

/** The line in as many parts as there are weights. Quantities and prices are the caller's. */
export function divideLine(line: OrderItemRow, weights: readonly number[]): OrderItemRow[] {
  const parts = divide(line, RULES, weights);
  // Each amount rounded by itself may miss the total by a rupiah.
  if (totalOf(line) !== line.line_total) return parts;
  return parts.map((part) => ({ ...part, line_total: totalOf(part) }));
}

/** What a line's own amounts come to. */
const totalOf = ({ line_subtotal, line_discount = 0, line_tax_total = 0 }: OrderItemRow): number =>
  line_subtotal - line_discount + line_tax_total;
