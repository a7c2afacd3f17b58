import { isFixedCartLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { getPairing } from '../../api/device/pairing';
import { getCachedDiscountPresets } from '../../api/promo/discountPresets';
import { getCachedMeAccess, pairedTenantOf } from '../../api/session/me';
import type { Cart } from '../../cart/cart';
import { discountBaseOf } from '../../cart/followDiscount';
import { getTotals } from '../../cart/useTotals';

export interface DiscountTerms {
  /** Quick discounts and promotions count like any other. */
  includesPresets: boolean;
  presets: readonly DiscountPreset[];
  promoted: number;
}

/** All that people took off an order, and what they took it from: prices as guests see them. */
export function cartManualDiscount(
  { order, discount }: Pick<Cart, 'order' | 'discount'>,
  { includesPresets, presets, promoted }: DiscountTerms,
): { amount: number; base: number } {
  let base = 0;
  let ofLines = 0;
  for (const line of order) {
    if (isFixedCartLine(line)) continue;
    base += lineGross(line);
    ofLines += lineDiscountGross(line);
  }
  const ofBill = Math.min(discount?.amount ?? 0, base - ofLines);
  if (includesPresets) return { amount: ofLines + ofBill + promoted, base };
  const preset = presets.find(({ id }) => id === discount?.presetId);
  const offered = preset ? computePresetDiscount(preset, discountBaseOf(order)) : 0;
  return { amount: ofLines + Math.max(0, ofBill - offered), base };
}

/** By what the business has set. */
export function manualDiscountOf(cart: Cart): { amount: number; base: number } {
  const tenant = pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
  return cartManualDiscount(cart, {
    includesPresets: tenant?.manual_discount_includes_presets !== false,
    presets: getCachedDiscountPresets() ?? [],
    promoted: cart.promotions.length > 0 ? (getTotals(cart).promo?.result.totalGross ?? 0) : 0,
  });
}
