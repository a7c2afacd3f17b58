import type { MoneyMinor } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';

export const PROMO_SCOPE_RENTAL_TIME = 'rental_time';

/** A promotion as the rules from before the engine know it: one discount on the whole subtotal. */
export interface OrderPromotion {
  kind: string;
  value: { percent?: number; amount?: MoneyMinor; minSubtotal?: MoneyMinor; discountAmount?: MoneyMinor };
  scope?: string;
  /** The highest applies first. */
  priority: number;
  isExclusive: boolean;
}

/** Records from before there were scopes have none, and are for orders. */
export function isOrderPromotion(promotion: { scope?: string | null }): boolean {
  return promotion.scope !== PROMO_SCOPE_RENTAL_TIME;
}

/** By priority, up to and with the first exclusive one. */
export function selectActivePromotions<Promotion extends OrderPromotion>(
  promotions: readonly Promotion[],
): Promotion[] {
  const ordered = promotions.filter(isOrderPromotion).sort((a, b) => b.priority - a.priority);
  const last = ordered.findIndex((promotion) => promotion.isExclusive);
  return last < 0 ? ordered : ordered.slice(0, last + 1);
}

/** Null for a kind that doesn't discount a subtotal. */
export function computeOrderDiscount(
  { kind, value }: OrderPromotion,
  subtotal: MoneyMinor,
): MoneyMinor | null {
  const discount = discountOf(kind, value, subtotal);
  return discount === null ? null : Math.max(0, Math.min(discount, subtotal));
}

function discountOf(kind: string, value: OrderPromotion['value'], subtotal: MoneyMinor): MoneyMinor | null {
  switch (kind) {
    case 'percent_off':
      // Through whole basis points, since 8.2 × 10.000 ÷ 100 is a little less than 820.
      return mulDivFloor(subtotal, Math.round((value.percent ?? 0) * 100), 10_000);
    case 'fixed_off':
      return value.amount ?? 0;
    case 'threshold_spend':
      return subtotal < (value.minSubtotal ?? 0) ? 0 : (value.discountAmount ?? 0);
    default:
      return null;
  }
}
