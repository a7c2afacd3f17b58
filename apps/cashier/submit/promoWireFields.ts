import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { PROMO_ENGINE_VERSION } from '@meradin/domain/promo/engine/evaluatePromotions';
import type { BillTerms } from '@meradin/wire/bills/bills';
import type { PromoBlock } from '@meradin/wire/promo/promotions';
import { currentStatus } from '../api/online/onlineStatus';
import type { CartPromotions } from '../cart/billPromotions';
import type { CartLine } from '../order/cartLine';
import { localIdOf } from './billLines';

/** The sums of an order, with its promotions where it may have some. */
export type SoldTotals = CartTotals & { promo?: CartPromotions | null };

/** What the promotions of an order gave, line by line; the server works it out again. */
export function promoWireFields(
  { promo }: SoldTotals,
  order: readonly CartLine[],
): Pick<BillTerms, 'promo' | 'promo_discount_amount'> {
  const applied = promo?.result.applied.filter(({ amountGross }) => amountGross > 0) ?? [];
  if (!promo || applied.length === 0) return {};
  const lineOf = new Map(order.map((line) => [line.id, line]));
  const block: PromoBlock = {
    engine: PROMO_ENGINE_VERSION,
    mode: modeOf(promo),
    promotions: applied.map(({ promotionId, amountNet, amountGross }) => ({
      promotion_id: promotionId,
      amount_minor: amountNet,
      amount_gross_minor: amountGross,
    })),
    lines: promo.result.units.flatMap((unit) => {
      const line = lineOf.get(unit.lineId);
      if (!line) return [];
      return {
        line_ref: line.serverLineId ?? localIdOf(line),
        promotion_id: unit.promotionId,
        units: String(line.qtyUnitLabel ? line.qty : unit.units),
        discount_minor: unit.discountNet,
        discount_gross_minor: unit.discountGross,
        free: unit.free,
      };
    }),
    coupon_codes: promo.applied.flatMap(({ couponCode }) => couponCode ?? []),
  };
  const promo_discount_amount = applied.reduce((sum, { amountNet }) => sum + amountNet, 0);
  return { promo: block, promo_discount_amount };
}

function modeOf({ applied }: CartPromotions): PromoBlock['mode'] {
  if (currentStatus() !== 'online') return 'offline';
  return applied.some(({ isHeld }) => isHeld) ? 'split_share' : 'unchecked';
}
