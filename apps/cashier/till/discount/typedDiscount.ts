import type { DiscountMode } from '@meradin/domain/promo/discountReason';
import { computeManualAmount } from '@meradin/domain/promo/presetDiscount';
import type { PercentRule } from '../../order/cartLine';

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

/** What stands on the pad for a discount that was typed in percent; nothing where its amount no longer follows that. */
export function percentTyped(rule: PercentRule | undefined, amount: number, of: number): string {
  if (!rule || amount <= 0 || typedDiscount('percent', rule.value, of).amount !== amount) return '';
  return rule.value.replace('.', ',');
}
