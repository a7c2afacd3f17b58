import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { CartLine } from '../order/cartLine';
import { serviceLineFields } from './serviceFields';

/** What a line of the cart is called on a bill, so that the till finds it there again. */
export const localIdOf = ({ id, localId }: Pick<CartLine, 'id' | 'localId'>): string => localId ?? id;

type LineSums = Pick<CartTotals, 'lineNetById' | 'lineTaxById' | 'lineTaxesById' | 'lineDiscountById'>;

/** Lines as a sale or an open bill sends them. `totals` are those of the cart that they stand in. */
export const billLines = (lines: readonly CartLine[], totals: LineSums): BillLine[] =>
  lines.map((line) => billLine(line, totals));

/** A week, as the wire takes it. */
const MOST_AGO_S = 604_800;

/** By this device's clock alone, so that it may be wrong. */
function agoOf({ orderedAt, serverLineId }: CartLine): number | undefined {
  if (!orderedAt || serverLineId) return undefined;
  const ago = Math.round((Date.now() - Date.parse(orderedAt)) / 1000);
  return ago > 0 ? Math.min(ago, MOST_AGO_S) : undefined;
}

function billLine(line: CartLine, totals: LineSums): BillLine {
  const net = totals.lineNetById.get(line.id) ?? lineGross(line);
  const tax = totals.lineTaxById.get(line.id) ?? 0;
  const discount = totals.lineDiscountById.get(line.id) ?? 0;
  const ownDiscount = lineDiscountGross(line);
  const { itemId = '', modifierIds, modifierQuantities, serialNos } = line;
  return {
    item_id: itemId,
    item_variant_id: line.itemVariantId,
    quantity: line.qty,
    ...(itemId && { weight_unit_label: line.qtyUnitLabel ?? '' }),
    unit_price_minor: line.price,
    line_subtotal: net,
    line_tax_total: tax,
    line_taxes_by_code: Object.fromEntries(totals.lineTaxesById.get(line.id) ?? []),
    line_discount: discount,
    line_total: net - discount + tax,
    line_add_on_minor: line.lineAddOn,
    modifiers: line.modifiers,
    modifier_ids: modifierIds,
    modifier_quantities: modifierQuantities && modifierIds?.map((id) => modifierQuantities[id] ?? 1),
    note: line.note?.trim() || undefined,
    allergy: line.allergy,
    kitchen_name: line.name,
    course_no: line.courseNo,
    local_id: localIdOf(line),
    parent_local_id: line.parentLocalId,
    bundle_slot_id: line.bundleSlotId,
    pieces: line.pieces,
    ordered_ago_s: agoOf(line),
    serial_nos: serialNos?.length ? serialNos : undefined,
    ...(ownDiscount > 0 && {
      engine_line_discount_gross: ownDiscount,
      line_discount_preset_id: line.lineDiscountPresetId,
      line_discount_reason: line.lineDiscountReason,
    }),
    ...((line.isOpenItem || !itemId) && {
      is_open_item: true,
      open_name: line.name,
      open_taxable: line.openTaxable,
      // Always said, since whoever resumes the bill learns only these.
      open_apply_ppn: line.openApplyPpn ?? line.openTaxable,
      open_apply_pb1: line.openApplyPb1 ?? line.openTaxable,
      open_tax_inclusive: line.openTaxInclusive,
      open_category_id: line.openCategoryId,
    }),
    ...serviceLineFields(line),
  };
}
