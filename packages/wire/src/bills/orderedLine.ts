import type { BillLine } from './bills.ts';
import type { OrderLine } from './orders.ts';

type Ordered = Omit<
  OrderLine,
  | 'id'
  | 'name'
  | 'quantity'
  | 'kitchen_state'
  | 'batch_id'
  | 'batch_sent_at'
  | 'line_total'
  | 'line_kind'
  | 'parent_order_item_id'
>;

/** All that a line of an open bill keeps as it was ordered: told by the server, or by a till that still waits for it. */
export const orderedLine = (line: BillLine): Ordered => ({
  item_id: line.item_id,
  item_variant_id: line.item_variant_id ?? null,
  weight_unit_label: line.weight_unit_label,
  unit_price: line.unit_price_minor,
  line_subtotal: line.line_subtotal,
  line_add_on_minor: line.line_add_on_minor,
  modifiers: line.modifiers ?? [],
  modifier_ids: line.modifier_ids,
  modifier_quantities: line.modifier_quantities,
  note: line.note,
  allergy: line.allergy,
  kitchen_station: line.kitchen_station,
  course_no: line.course_no,
  local_id: line.local_id,
  line_discount_gross_minor: line.engine_line_discount_gross,
  line_discount_preset_id: line.line_discount_preset_id,
  line_discount_reason: line.line_discount_reason,
  pieces: line.pieces,
  serial_nos: line.serial_nos,
  staff: line.staff,
  open_revenue_class: line.open_revenue_class,
  measured_grams: line.measured_grams,
  charged_grams: line.charged_grams,
  bag_grams: line.bag_grams,
  booking_line_id: line.booking_line_id,
  is_open_item: line.is_open_item,
  open_apply_ppn: line.open_apply_ppn,
  open_apply_pb1: line.open_apply_pb1,
  open_tax_inclusive: line.open_tax_inclusive,
  open_category_id: line.open_category_id,
  bundle_slot_id: line.bundle_slot_id,
});
