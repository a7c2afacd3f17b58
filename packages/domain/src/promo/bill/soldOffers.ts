import type { SoldOffer } from '../../refund/recountOffers.ts';
import { parseBxgyRule } from '../engine/bxgy.ts';
import { comboLines, countedLines } from '../engine/comboLines.ts';
import { gate } from '../engine/gate.ts';
import { readBill } from '../engine/readBill.ts';
import type { PromoEngineLine } from '../engine/types.ts';
import { askedOf, type BillContext, type GivenPromotion } from './paidBy.ts';

/** What a later refund has to know of the promotions that gave some units for others. */
export function soldOffers(
  lines: readonly PromoEngineLine[],
  given: readonly GivenPromotion[],
  context: BillContext,
): SoldOffer[] {
  const { promotions, ctx } = askedOf(given, context);
  const bill = readBill({ lines, ctx });
  return given.flatMap(({ promotion }, at) => {
    const rule = promotion.kind === 'bxgy' && parseBxgyRule(promotion.value);
    if (!rule) return [];
    // A till without a connection may have given what the server would not.
    const open = gate(promotions[at]!, bill);
    const counted = countedLines(comboLines(typeof open === 'string' ? bill.openLines : open));
    return {
      buy_qty: rule.buyQty,
      get_qty: rule.getQty,
      get_discount_bp: rule.getDiscountBp,
      select: rule.select,
      lines: counted
        .filter(({ itemId }) => !rule.restricted || rule.itemIds.includes(itemId))
        .map(({ id, qty, unitPrice }) => ({ order_item_id: id, quantity: qty, unit_price: unitPrice })),
    };
  });
}
