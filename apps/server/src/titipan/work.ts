import { randomUUID } from 'node:crypto';
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import { leastGrams } from '@meradin/domain/money/leastGrams';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import { changedPrice } from '@meradin/domain/preorder/changedPrice';
import { sameShare } from '@meradin/domain/titipan/goodsTotals';
import { ratePerKg } from '@meradin/domain/titipan/ratePerKg';
import type { AddedWork } from '@meradin/wire/titipan/addedWork';
import { addLines } from '../bills/addLines.ts';
import { grossOf, standingLines } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { returnWork } from '../bills/stock.ts';
import { priceBill } from '../bills/workedOut.ts';
import { catalogItem } from '../catalog/catalogItems.ts';
import { type ItemRow, items, itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { refuseTooLarge } from '../core/refuseTooLarge.ts';
import type { Db } from '../core/store/store.ts';
import { returnSessions, takeSessions } from '../packs/sellPackages.ts';
import { orderedOnce } from '../preorder/orderedOnce.ts';
import { isWorkLine } from './openTitipan.ts';

export type NewWork = Parameters<typeof addLines>[1][number];

/** Something that is added later costs what the catalog says, or what somebody with the right to has typed. */
export function workLine(db: Db, work: AddedWork): NewWork {
  if (work.item_id === '') return openLine(work);
  const item = db.get(items, work.item_id);
  const size = work.variant_id
    ? db.get(itemVariants, work.variant_id)
    : db.first(itemVariants, { item_id: item.id });
  if (size && size.item_id !== item.id) refuse(422, 'titipan_edit_invalid', { details: { reason: 'item' } });
  const price = work.price_minor ?? size?.unit_price_minor ?? item.unit_price_minor;
  const about = { item_id: item.id, ...(size && { item_variant_id: size.id }), hold_for_later: true };
  const { bag_grams } = work;
  if ((item.price_basis === 'per_kg') !== (bag_grams !== undefined)) {
    refuse(422, 'titipan_edit_invalid', { details: { reason: 'weight' } });
  }
  const { quantity = 1 } = work;
  const isMeasured = item.kind === 'weight';
  if (!Number.isInteger(quantity) && !isMeasured) refuse(422, 'quantity_fraction');
  const priced = bag_grams ? weighed(price, bag_grams, item) : { quantity, unit_price_minor: price };
  const line_total = lineGrossMinor(priced.unit_price_minor, priced.quantity);
  refuseTooLarge(line_total);
  return { ...about, ...priced, line_subtotal: line_total, line_total };
}

/** What no catalog has. */
function openLine({ open, quantity = 1, price_minor: unit_price_minor }: AddedWork): NewWork {
  if (!open || unit_price_minor === undefined) {
    refuse(422, 'titipan_edit_invalid', { details: { reason: 'item' } });
  }
  if (!Number.isInteger(quantity)) refuse(422, 'quantity_fraction');
  const line_total = unit_price_minor * quantity;
  refuseTooLarge(line_total);
  return {
    item_id: '',
    is_open_item: true,
    open_name: open.name.trim(),
    open_revenue_class: open.revenue_class,
    open_taxable: true,
    open_apply_ppn: true,
    open_apply_pb1: true,
    open_tax_inclusive: open.tax_inclusive,
    hold_for_later: true,
    quantity,
    unit_price_minor,
    line_subtotal: line_total,
    line_total,
  };
}

function weighed(perKg: number, bags: readonly number[], item: ItemRow | undefined) {
  const measured_grams = addAmounts(bags);
  const { lineMinor: unit_price_minor } = perKgLine(perKg, measured_grams, leastGrams(bags, item));
  const bag_grams = bags.length > 1 ? [...bags] : undefined;
  return { quantity: 1, unit_price_minor, measured_grams, bag_grams };
}

/** The same wash with other weights, at the price that was agreed on for a kilogram. */
export function reweighed(db: Db, line: OrderItemRow, bags: readonly number[]): NewWork {
  const { charged_grams = 0, item_id, item_variant_id, modifiers, modifier_ids, note, staff } = line;
  if (!line.measured_grams) refuse(422, 'titipan_edit_invalid', { details: { reason: 'weight' } });
  const item = db.find(items, item_id);
  const priced = weighed(ratePerKg(grossOf(line), charged_grams || line.measured_grams), bags, item);
  const line_total = priced.unit_price_minor;
  const chosen = { modifiers, modifier_ids, modifier_quantities: line.modifier_quantities, note, staff };
  const open = { is_open_item: line.is_open_item, open_name: line.open_name };
  return {
    item_id,
    item_variant_id,
    ...chosen,
    ...open,
    ...priced,
    hold_for_later: true,
    line_subtotal: line_total,
    line_total,
    ...discountOf(line, line_total),
    // A session pays for it whatever it weighs: one of its own, since the line before gives back what it had.
    ...(line.paket_use && { paket_use: { ...line.paket_use, client_event_id: randomUUID() } }),
  };
}

/** What was taken off the line stays the same part of it. */
function discountOf(line: OrderItemRow, gross: number): Partial<NewWork> {
  const { engine_line_discount_gross: off = 0, line_discount_preset_id, line_discount_reason } = line;
  if (off === 0) return {};
  const engine_line_discount_gross = sameShare(off, grossOf(line), gross);
  return { engine_line_discount_gross, line_discount_preset_id, line_discount_reason };
}

/** Another size or number of the same thing. What was chosen with it stays, and so does what was agreed on. */
export function resized(db: Db, line: OrderItemRow, work: AddedWork): NewWork {
  const made = workLine(db, work);
  const before = db.find(itemVariants, line.item_variant_id);
  const after = db.find(itemVariants, made.item_variant_id);
  if (!before || !after) return made;
  const { modifiers, modifier_ids, modifier_quantities, note } = line;
  const unit_price_minor = changedPrice(
    catalogItem(db, after.item_id, ''),
    grossOf(line) / line.quantity,
    { size: before, quantity: line.quantity },
    { size: after, quantity: made.quantity },
    orderedOnce(db.list(orderItems, { order_id: line.order_id }), line),
  );
  const line_total = lineGrossMinor(unit_price_minor, made.quantity);
  refuseTooLarge(line_total);
  return {
    ...made,
    modifiers,
    modifier_ids,
    modifier_quantities,
    note,
    unit_price_minor,
    line_subtotal: line_total,
    line_total,
    ...discountOf(line, line_total),
  };
}

/** The same work for another price. All that was agreed on beside that stays: options, notes, people, what was taken off. */
export function priced(line: OrderItemRow, unit_price_minor: number): OrderItemRow {
  const line_total = lineGrossMinor(unit_price_minor, line.quantity);
  refuseTooLarge(line_total);
  return {
    ...line,
    unit_price_minor,
    line_add_on_minor: undefined,
    line_subtotal: line_total,
    line_total,
    ...discountOf(line, line_total),
  };
}

/** What was weighed costs what it weighs. Whoever pays for the work now keeps the session that was to pay for it. */
export function pricedAnew(
  call: BusinessCall,
  order: OrderRow,
  line: OrderItemRow,
  unit_price_minor: number,
  note = line.note,
): void {
  if (line.measured_grams) refuse(422, 'titipan_edit_invalid', { details: { reason: 'weight' } });
  const { id, line_add_on_minor: _, ...changed } = priced(line, unit_price_minor);
  const isPaid = unit_price_minor > 0;
  if (isPaid) giveSessionBack(call, order, line);
  call.db.update(orderItems, id, {
    ...changed,
    note,
    line_add_on_minor: null,
    ...(isPaid && { paket_use: null }),
  });
}

function giveSessionBack(call: BusinessCall, order: OrderRow, line: OrderItemRow): void {
  if (!line.paket_use) return;
  returnSessions(call, order, [line]);
  call.publish(null, { kind: 'members_changed' });
}

/**
 * New lines with who earns by them: whoever had the same before, and else the one who does all work of the order. Goods
 * that come along were sold by nobody yet.
 */
export function withPeople(
  db: Db,
  lines: readonly NewWork[],
  before: readonly OrderItemRow[],
): readonly NewWork[] {
  // Whoever does a set is named on the set, and needn't be on its parts.
  const work = before.filter((line) => !line.parent_order_item_id && isWorkLine(db, line));
  const [people, ...others] = new Map(work.map(({ staff }) => [JSON.stringify(staff ?? []), staff])).values();
  const left = [...before];
  return lines.map((line) => {
    if (line.staff?.length) return line;
    const at = left.findIndex(
      ({ item_id, item_variant_id }) =>
        item_id === line.item_id && (!item_variant_id || item_variant_id === line.item_variant_id),
    );
    const [same] = at < 0 ? [] : left.splice(at, 1);
    const staff = same ? same.staff : others.length === 0 && isWorkLine(db, line) ? people : undefined;
    return staff?.length ? { ...line, staff } : line;
  });
}

/** The lines that go with these: a set goes as a whole, in the order in which it stands there. */
export const withParts = (standing: readonly OrderItemRow[], ids: readonly string[]): string[] =>
  standing.flatMap(({ id, parent_order_item_id: setId }) =>
    ids.includes(id) || (setId && ids.includes(setId)) ? id : [],
  );

/**
 * Takes a line off, with a note of who wanted it. What has gone into it goes back, or into what replaces it, and a session
 * that was to pay for it is its owner's again.
 */
export function takeOff(
  call: BusinessCall,
  order: OrderRow,
  line: OrderItemRow,
  by: Partial<Pick<OrderItemRow, 'cancel_reason' | 'cancel_approval' | 'cancel_approved_by_user_id'>> & {
    isUsedUp?: boolean;
  },
): void {
  const { db, now, user } = call;
  const { isUsedUp = false, ...about } = by;
  if (line.kitchen_state !== 'held') returnWork(call, order, line, { isUsedUp });
  giveSessionBack(call, order, line);
  db.update(orderItems, line.id, {
    kitchen_state: 'cancelled',
    cancelled_from: line.kitchen_state,
    cancelled_at: now,
    cancelled_by_user_id: user.id,
    ...about,
  });
}

/** Puts lines on the order; what is worked on already takes its materials at once. */
export function putOn(call: BusinessCall, order: OrderRow, lines: readonly NewWork[], eventId: string): void {
  addLines(call, lines, { orderId: order.id, batchId: eventId, sentAt: call.now, toDisplay: false });
  if (!lines.some(({ paket_use }) => paket_use)) return;
  takeSessions({ ...call, isFromQueue: true }, order, standingLines(call.db, order.id));
}

/** What each line costs without tax follows the order as it is now. */
export function renet(db: Db, order: OrderRow): void {
  const lines = standingLines(db, order.id);
  const { facts, context } = priceBill(db, order, lines);
  const { lineNetById } = computeCartTotals(facts, context, {});
  for (const { id, line_subtotal } of lines) {
    const net = lineNetById.get(id);
    if (net !== undefined && net !== line_subtotal) db.update(orderItems, id, { line_subtotal: net });
  }
}
