/*
 * Shares a package's price between its playing time and its items, weighing the time at the hourly
 * rates it would have cost and each item at its normal amount. Each item's share then gets its
 * tax, by the item's own terms or those of the first unit.
 */
import { applyPercentBp, extractInclusiveTax } from '../../money/percent.ts';
import { rentalWindowLookup } from '../clock/windowLookup.ts';
import type { RentalPackageItem, RentalPackagePart } from '../types.ts';
import { rentalAllocate } from './allocate.ts';
import type { PricedSession } from './normalise.ts';

/** Splits the package's price between its time and its food, by what each would cost alone. */
export function packagePartOf(session: PricedSession, copies: number): RentalPackagePart | null {
  const { first, startedAt, package: terms } = session;
  if (session.mode !== 'package' || !terms) return null;
  const { price, durationMin, items } = terms;
  // Further copies prolong the time; they bring no food.
  const extra = price * Math.max(0, copies - 1);
  if (items.length === 0) return { price: price + extra, timeShare: price + extra, items: [] };

  const hitAt = rentalWindowLookup(first, first.rules.midnightMode, startedAt);
  // Hourly rates are added per minute and divided by 60 once, so no fractions pile up: 90 minutes
  // at 50,000 sum to 4,500,000, which makes 75,000.
  let sixtieths = 0;
  for (let minute = 0; minute < durationMin; minute++) {
    sixtieths += hitAt(startedAt + minute * 60).pricePerHour;
  }
  const normalTime = Math.ceil(sixtieths / 60);
  // With a price of 80,000, time worth 75,000 and an item worth 25,000 get 60,000 and 20,000. Time
  // comes first, so it takes everything if all weights are 0.
  const [timeShare = 0, ...itemShares] = rentalAllocate(price, [
    normalTime,
    ...items.map((item) => item.normalAmount),
  ]);
  return {
    price: price + extra,
    timeShare: timeShare + extra,
    items: items.map((item, index) => {
      const amount = itemShares[index] ?? 0;
      const rule = taxOf(session, item);
      return { key: item.key, amount, ...rule, tax: taxWithin(amount, rule) };
    }),
  };
}

interface ItemTax {
  taxCode: string;
  taxBp: number;
  taxInclusive: boolean;
}

function taxOf({ first }: PricedSession, { taxCode, taxBp, taxInclusive }: RentalPackageItem): ItemTax {
  return first.rules.fnbTaxMode === 'category'
    ? { taxCode: 'PAJAK_HIBURAN', taxBp: first.pajakHiburanBp, taxInclusive: first.pricesIncludeTax }
    : { taxCode, taxBp, taxInclusive };
}

function taxWithin(amount: number, { taxBp, taxInclusive }: ItemTax): number {
  return taxInclusive
    ? extractInclusiveTax(amount, taxBp, 'half_up').tax
    : applyPercentBp(amount, taxBp, 'half_up');
}
