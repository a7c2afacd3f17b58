import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';
import { isPriced, isRegular } from '../clock/priceWindow.ts';
import { rentalClockInRange } from '../clock/rentalClock.ts';
import type { RentalPriceWindow } from '../types.ts';

/** A package as far as its price goes. */
export interface RentalPricedPackage {
  durationMin: number;
  salesDays: number | null;
  salesStartMin: number;
  /** Sells at the price of this many of its minutes. */
  paidMin?: number;
}

const SUGGESTION_STEP = 500;

/** What a package's time costs without it, and a price to start from: a tenth off. */
export function rentalSuggestedPackagePrice(
  { durationMin, salesDays, salesStartMin, paidMin }: RentalPricedPackage,
  windows: readonly RentalPriceWindow[],
): { normal: MoneyMinor; price: MoneyMinor } {
  const priceOf = (minutes: number) =>
    rentalPackageReferencePrice(windows, salesDays, salesStartMin, minutes) ?? 0;
  const normal = priceOf(durationMin);
  const price = paidMin ? priceOf(paidMin) : mulDivFloor(normal, 9, 10 * SUGGESTION_STEP) * SUGGESTION_STEP;
  return { normal, price };
}

/** What minutes cost at the dearest hour in which the package sells; null without any price. */
export function rentalPackageReferencePrice(
  windows: readonly RentalPriceWindow[],
  salesDays: number | null,
  salesStartMin: number,
  minutes: number,
): MoneyMinor | null {
  const priced = windows.filter(isPriced);
  if (priced.length === 0) return null;
  const onSale = priced.filter(
    (window) =>
      isRegular(window) &&
      (salesDays === null ||
        ((window.days & salesDays) !== 0 &&
          rentalClockInRange(window.start_min, window.end_min, salesStartMin))),
  );
  const rates = (onSale.length > 0 ? onSale : priced).map((window) => window.price_per_hour);
  return mulDivFloor(Math.max(...rates), minutes, 60);
}
