import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { CartTotals } from './cartTotals.ts';

/**
 * What each sum of a bill falls by when a guest takes a part of it, so that all its guests together pay what stood on it.
 * Only what the part hasn't got by itself is no sum of it: an untaxed dish bears no rupiah of tax.
 */
export function fallOf(whole: CartTotals, rest: CartTotals, own: CartTotals): CartTotals {
  const fall = (sum: (totals: CartTotals) => MoneyMinor) =>
    sum(own) === 0 ? 0 : Math.max(0, sum(whole) - sum(rest));
  const byCode = (name: 'taxIncludedByCode' | 'taxAddedByCode') =>
    new Map([...own[name].keys()].map((code) => [code, fall((totals) => totals[name].get(code) ?? 0)]));
  const taxIncludedByCode = byCode('taxIncludedByCode');
  const taxAddedByCode = byCode('taxAddedByCode');
  const taxByCode = new Map(taxIncludedByCode);
  for (const [code, amount] of taxAddedByCode) taxByCode.set(code, (taxByCode.get(code) ?? 0) + amount);
  const taxTotal = addAmounts([...taxByCode.values()]);
  const taxAddedTotal = addAmounts([...taxAddedByCode.values()]);

  const subtotal = fall((totals) => totals.subtotal);
  const discount = fall((totals) => totals.discount);
  const serviceCharge = fall((totals) => totals.serviceCharge);
  return {
    ...own,
    subtotal,
    discount,
    menuSubtotal: fall((totals) => totals.menuSubtotal),
    taxTotal,
    taxByCode,
    taxIncludedByCode,
    taxAddedByCode,
    taxAddedTotal,
    taxOnTop: taxAddedTotal !== 0,
    serviceCharge,
    total: subtotal - discount + taxTotal + serviceCharge + own.tip + own.extra,
    totalRounded: whole.totalRounded - rest.totalRounded,
  };
}
