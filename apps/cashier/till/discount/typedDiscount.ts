import type { DiscountMode } from '@meradin/domain/promo/discountReason';
import { computeManualAmount } from '@meradin/domain/promo/presetDiscount';

/** What the text on the pad takes off a price, in rupiah and as a share of it. */
export function typedDiscount(mode: DiscountMode, text: string, of: number) {
  const value = text.replace(',', '.');
  const amount = computeManualAmount(mode, Number(value), of);
  return {
    amount,
    share: Math.round((amount / Math.max(1, of)) * 100),
    percent: mode === 'percent' ? value : undefined,
  };
}
