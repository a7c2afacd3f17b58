/*
 * Turns the promotions of a bill into what its receipt prints. One function adds up the discount
 * units of each promotion and lets guestSums work out the sums that the guest sees; the other
 * reads the stored uses of an order and tells for a line which item offers it had. Both look up
 * the names in the promotions table.
 */
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { guestSums, isAtMenuPrices } from '@meradin/domain/bill/guestSums';
import { promoLevel } from '@meradin/domain/promo/engine/promoLevel';
import type { PromoUnit } from '@meradin/domain/promo/engine/types';
import { promoNames } from '@meradin/domain/promo/promoNames';
import type { LinePromo, PromoTotals } from '@meradin/wire/payment/receipts';
import type { Db } from '../core/store/store.ts';
import { discountPresets } from './discountPresets.ts';
import { promotions, promotionUses } from './promotionRows.ts';

/** As the guest hears it on this day: a later copy says the same, whatever becomes of the offers. */
export function promoTotalsOf(
  db: Db,
  totals: CartTotals,
  { units, presetId }: { units: readonly PromoUnit[]; presetId: string | undefined },
): PromoTotals | undefined {
  if (!isAtMenuPrices(totals)) return undefined;
  const amounts = new Map<string, number>();
  // One promotion may have several units: two of 5,000 become one entry of 10,000, in the order in
  // which promotions first appear.
  for (const { promotionId, discountGross } of units)
    amounts.set(promotionId, (amounts.get(promotionId) ?? 0) + discountGross);
  const applied = [...amounts].map(([promotionId, amountGross]) => ({ promotionId, amountGross }));
  const sums = guestSums(totals, applied);
  return {
    subtotal_minor: sums.subtotal,
    promotions: sums.promotions.map(({ promotionId, amount }) => {
      const row = db.find(promotions, promotionId);
      return {
        promotion_id: promotionId,
        // Out of a queue may come one that nobody knows here.
        name_localized: row ? promoNames(row) : { 'id-ID': 'Promo' },
        amount_gross_minor: amount,
      };
    }),
    manual_discount_minor: sums.discount,
    manual_discount_name: db.find(discountPresets, presetId)?.name,
    taxes: sums.taxes.map(({ code, included, amount }) => ({ code, included, amount_minor: amount })),
  };
}

/** Which offers were about single units. What is taken off the whole bill says nothing of a line. */
export function promosOfLines(db: Db, orderId: string): (lineId: string) => LinePromo[] | undefined {
  const uses = db.list(promotionUses, { order_id: orderId }, { order: 'created_at' });
  // Each offer is looked up once here, however many lines it was used on, and the returned
  // function then reads only from memory.
  const offers = new Map(
    [...new Set(uses.map(({ promotion_id }) => promotion_id))].map((id) => [id, db.find(promotions, id)]),
  );
  return (lineId) => {
    const own = uses.flatMap(({ order_item_id, promotion_id, units, free }): LinePromo[] => {
      const offer = offers.get(promotion_id);
      // A use is left out when its promotion can't be found, for then neither its level nor its
      // name is known.
      if (order_item_id !== lineId || !offer || promoLevel(offer.kind) !== 'item') return [];
      return [{ name_localized: promoNames(offer), units, free }];
    });
    // A line without such offers gets undefined, not an empty list.
    return own.length > 0 ? own : undefined;
  };
}
