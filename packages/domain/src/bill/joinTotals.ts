/*
 * Merges the totals of several bills into one set of the same shape. Amounts are added field by
 * field, tax maps code by code, and the maps by line are laid side by side under their line ids.
 * Nothing is worked out anew from rates, so what was charged on each bill stays as it was.
 */
import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { CartTotals } from './cartTotals.ts';

type Sums = { [Key in keyof CartTotals]: CartTotals[Key] extends MoneyMinor ? Key : never }[keyof CartTotals];

/** Of several bills that one customer pays in one go: that payment is rounded, and none of them by itself. */
export function joinTotals(parts: readonly CartTotals[]): CartTotals {
  const sum = (name: Sums): MoneyMinor => addAmounts(parts.map((part) => part[name]));
  const byCode = (name: 'taxByCode' | 'taxIncludedByCode' | 'taxAddedByCode') => {
    const joined = new Map<string, MoneyMinor>();
    // A code that only one bill has keeps its amount; one that two have is added up, so PPN of
    // 1,100 and of 2,200 gives 3,300.
    for (const [code, amount] of parts.flatMap((part) => [...part[name]]))
      joined.set(code, (joined.get(code) ?? 0) + amount);
    return joined;
  };
  // Two bills of 10,040 make 20,080; adding them after each was rounded to the nearest 100 would
  // give 20,000.
  const total = sum('total');
  return {
    subtotal: sum('subtotal'),
    diskon: sum('diskon'),
    manualDiscount: sum('manualDiscount'),
    lineDiscount: sum('lineDiscount'),
    discount: sum('discount'),
    discountBase: sum('discountBase'),
    menuSubtotal: sum('menuSubtotal'),
    taxTotal: sum('taxTotal'),
    taxByCode: byCode('taxByCode'),
    taxIncludedByCode: byCode('taxIncludedByCode'),
    taxAddedByCode: byCode('taxAddedByCode'),
    taxAddedTotal: sum('taxAddedTotal'),
    taxOnTop: parts.some(({ taxOnTop }) => taxOnTop),
    serviceCharge: sum('serviceCharge'),
    tip: sum('tip'),
    extra: sum('extra'),
    total,
    totalRounded: total,
    roundingStep: Math.max(0, ...parts.map(({ roundingStep }) => roundingStep)),
    // No line is on two of them.
    lineNetById: new Map(parts.flatMap(({ lineNetById }) => [...lineNetById])),
    lineTaxBpById: new Map(parts.flatMap(({ lineTaxBpById }) => [...lineTaxBpById])),
    lineTaxById: new Map(parts.flatMap(({ lineTaxById }) => [...lineTaxById])),
    lineTaxesById: new Map(parts.flatMap(({ lineTaxesById }) => [...lineTaxesById])),
    lineDiscountById: new Map(parts.flatMap(({ lineDiscountById }) => [...lineDiscountById])),
  };
}
