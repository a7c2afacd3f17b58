import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

interface PricedSlot {
  minPick: number;
  options: readonly { basePriceMinor: MoneyMinor; upchargeMinor: MoneyMinor }[];
}

/**
 * What the cheapest contents of a package cost one by one, and how much less the guest pays for them together. Null
 * while the package can't be filled: nobody would save anything.
 */
export function bundleSaving(
  slots: readonly PricedSlot[],
  price: MoneyMinor,
): { singles: MoneyMinor; saving: MoneyMinor } | null {
  if (slots.length === 0 || slots.some(({ minPick, options }) => options.length < minPick)) return null;
  const cheapest = slots.flatMap(({ minPick, options }) =>
    [...options].sort((a, b) => a.basePriceMinor - b.basePriceMinor).slice(0, minPick),
  );
  const singles = addAmounts(cheapest.map(({ basePriceMinor }) => basePriceMinor));
  const extra = addAmounts(cheapest.map(({ upchargeMinor }) => upchargeMinor));
  return { singles, saving: Math.max(0, singles - price - extra) };
}
