import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { BillTerms } from '@meradin/wire/bills/bills';
import type { ManualDiscount } from '../cart/cart';
import type { CartLine } from '../order/cartLine';

/** What the cashier took off, of the bill and of single lines, and why. */
export function manualDiscountFields(
  totals: Pick<CartTotals, 'manualDiscount' | 'lineDiscount'>,
  discount: ManualDiscount | null,
  lines: readonly CartLine[],
): BillTerms {
  const amount = totals.manualDiscount + totals.lineDiscount;
  if (amount <= 0) return {};
  return {
    manual_discount_amount: amount,
    manual_discount_reason: composeManualDiscountReason(discount, lines),
    ...(discount?.presetId && discount.amount > 0 && { manual_discount_preset_id: discount.presetId }),
    ...(discount?.rule && discount.amount > 0 && { manual_discount_rule: discount.rule }),
  };
}

export function composeManualDiscountReason(
  discount: Pick<ManualDiscount, 'amount' | 'reason'> | null,
  lines: readonly CartLine[],
): string {
  const ofBill = discount && discount.amount > 0 ? discount.reason : '';
  const ofLines = lines
    .filter(({ lineDiscount = 0 }) => lineDiscount > 0)
    .map(
      (line) => `${line.name}: ${line.lineDiscountReason || `\u2212${formatIDR(line.lineDiscount ?? 0)}`}`,
    );
  return [ofBill, ...ofLines].filter(Boolean).join('; ');
}
