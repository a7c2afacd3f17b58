/*
 * Divides lines of a bill by weights: units taken off a line, one unit cut into parts, an
 * adjustment of played time, and the parts of a package along with it. Each function hands the
 * line to `divide` with the one table of rules, then sets the fields that only it can work out,
 * such as ids, quantities and totals. A part that is new gets an empty `id` and a `local_id` to be
 * found by.
 */
import { type CutRules, dealt, divide, each, own, stays, sum } from '@meradin/domain/bill/divide';
import { cutParts } from '@meradin/domain/money/cutParts';
import { lineGrossMinor, MICROS_PER_UNIT } from '@meradin/domain/money/lineTotals';
import { partOfTime } from '@meradin/domain/rental/bill/partOfTime';
import type { OrderLine } from '@meradin/wire/bills/orders';

/**
 * How each field of a line passes to its parts. A new field that holds money or a count must not
 * get `each`, or every part would carry the full figure.
 */
const RULES = {
  id: own,
  local_id: own,
  quantity: own,
  unit_price: own,
  line_total: own,
  parent_order_item_id: own,
  cut_parts: own,
  dish_id: own,

  line_subtotal: sum,
  line_discount_gross_minor: sum,
  split_discount_share: sum,
  line_add_on_minor: stays,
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
  name_localized: each,
  variant_name_localized: each,
  weight_unit_label: each,
  modifiers: each,
  modifier_ids: each,
  modifier_quantities: each,
  note: each,
  allergy: each,
  kitchen_state: each,
  kitchen_station: each,
  course_no: each,
  batch_id: each,
  batch_sent_at: each,
  ordered_at: each,
  line_discount_preset_id: each,
  line_discount_reason: each,
  is_open_item: each,
  open_apply_ppn: each,
  open_apply_pb1: each,
  open_tax_inclusive: each,
  open_category_id: each,
  open_revenue_class: each,
  staff: each,
  booking_line_id: each,
  bundle_slot_id: each,

  line_kind: each,
  rental_session_id: each,
  tax_code_fixed: each,
  tax_rate_fixed: each,
  rental_stop_reverted: each,
  rental_discount_approved_by_user_id: each,
  rental_discount_preset_id: each,
  rental_discount_promo_id: each,
  rental_fine: each,
} satisfies CutRules<OrderLine>;

/** As the server does it: some units become a line of their own, which has no id until the server names it. */
export function takeUnits(
  line: OrderLine,
  units: number,
  local_id: string,
): [taken: OrderLine, left: OrderLine] {
  // Rounding to six places removes what floating point leaves behind: 0.3 less 0.1 gives 0.2, not
  // 0.19999999999999998.
  const quantity = Number((Number(line.quantity) - units).toFixed(6));
  // The weights are whole numbers for the same reason. `each` is the number here and hides the
  // imported rule.
  const weights = [units, quantity].map((each) => Math.round(each * MICROS_PER_UNIT));
  const [taken, left] = divide(line, RULES, weights) as [OrderLine, OrderLine];
  const withQuantity = (part: OrderLine, count: number): OrderLine => ({
    ...part,
    quantity: `${count}`,
    line_total: lineGrossMinor(line.unit_price, count) + (part.line_add_on_minor ?? 0),
  });
  // Only the taken units lose the id; both totals are worked out anew from price and count, plus
  // the add-on that the part bears.
  return [{ ...withQuantity(taken, units), id: '', local_id }, withQuantity(left, quantity)];
}

/** One unit in so many parts, each a line of its own. */
export function cutUnit(unit: OrderLine, count: number, local_id: string): OrderLine[] {
  // The parts are cut from `line_total`, which already includes the add-on. That is why
  // `line_add_on_minor` is cleared below: kept, it could count twice.
  const pieces = cutParts(unit.line_total, unit.unit_price, count);
  const lines = divide(
    unit,
    RULES,
    pieces.map(() => 1),
  );
  return pieces.map(({ quantity, unitPrice, money }, at) => ({
    ...lines[at]!,
    id: '',
    local_id: `${local_id} ${at}`,
    quantity: `${Number(quantity)}`,
    unit_price: unitPrice,
    line_total: money,
    line_add_on_minor: undefined,
    cut_parts: count,
    dish_id: unit.id || local_id,
  }));
}

/** What was taken off played time, as much of it as of the time. */
export function partOfAdjust(
  adjust: OrderLine,
  weights: readonly [taken: number, left: number],
  local_id: string,
): [taken: OrderLine, left: OrderLine] {
  // Price and total both become the part's share of `line_subtotal`, so the three agree after the
  // cut.
  const [taken, left] = divide(adjust, RULES, weights).map((part) => ({
    ...part,
    unit_price: part.line_subtotal,
    line_total: part.line_subtotal,
  })) as [OrderLine, OrderLine];
  return [{ ...taken, id: '', local_id }, left];
}

/** What belongs to a package, for each of the lines that the package has become. */
export const divideAlong = (part: OrderLine, whole: OrderLine, lines: readonly OrderLine[]): OrderLine[] =>
  divide(
    part,
    RULES,
    lines.map(({ quantity }) => Math.round(Number(quantity) * MICROS_PER_UNIT)),
  ).map((share, at) => {
    // A line with a server id keeps the part's own ids. A new one has an empty `id`, so its share
    // is named after both and hangs on the line's `local_id`.
    const { id, local_id, quantity, cut_parts } = lines[at]!;
    // The part keeps its ratio to the package: 4 pieces in 2 packages make 2 pieces for a line of
    // 1.
    const count = Number(((Number(part.quantity) * Number(quantity)) / Number(whole.quantity)).toFixed(6));
    return {
      ...share,
      id: id && part.id,
      local_id: id ? part.local_id : `${local_id} ${part.id}`,
      parent_order_item_id: id || local_id!,
      quantity: `${count}`,
      line_total: lineGrossMinor(part.unit_price, count) + (share.line_add_on_minor ?? 0),
      ...(cut_parts && { cut_parts, dish_id: part.dish_id ?? part.id }),
    };
  });
