/*
 * Works out how much people took off an order and from what base, which the approval code compares
 * with what was agreed to. cartManualDiscount only uses its arguments; manualDiscountOf fills in
 * the tenant's setting, the cached presets and the promotions.
 */
import { isFixedCartLine, lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import { discountByHand } from '@meradin/domain/promo/discountByHand';
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { getTillTenant } from '../../api/outlet/useTillTenant';
import { getCachedDiscountPresets } from '../../api/promo/discountPresets';
import type { Cart } from '../../cart/cart';
import { discountBaseOf } from '../../cart/followDiscount';
import { getTotals } from '../../cart/useTotals';

export interface DiscountTerms {
  /** Quick discounts and promotions count like any other. */
  includesPresets: boolean;
  /**
   * Only used when presets don't count: what they give by themselves is then left out.
   */
  presets: readonly DiscountPreset[];
  promoted: number;
}

/** All that people took off an order, and what they took it from: prices as guests see them. */
export function cartManualDiscount(
  { order, discount }: Pick<Cart, 'order' | 'discount'>,
  { includesPresets, presets, promoted }: DiscountTerms,
): { amount: number; base: number } {
  // Fixed lines add nothing to the base: 100.000 and 10.000 next to a fixed 50.000 make 110.000.
  const base = addAmounts(order.map((line) => (isFixedCartLine(line) ? 0 : lineGross(line))));
  const of = discountBaseOf(order);
  // Capped, so a discount of 999.999 takes off no more than there is.
  const ofBill = { amount: Math.min(discount?.amount ?? 0, of), of, presetId: discount?.presetId };
  const byHand = discountByHand(order, ofBill, includesPresets ? [] : presets);
  return { amount: byHand + (includesPresets ? promoted : 0), base };
}

/** By what the business has set. */
export function manualDiscountOf(cart: Cart): { amount: number; base: number } {
  // Presets count unless the setting is exactly false, so also while no tenant is known.
  const tenant = getTillTenant();
  return cartManualDiscount(cart, {
    includesPresets: tenant?.manual_discount_includes_presets !== false,
    presets: getCachedDiscountPresets() ?? [],
    promoted: cart.promotions.length > 0 ? (getTotals(cart).promo?.result.totalGross ?? 0) : 0,
  });
}
