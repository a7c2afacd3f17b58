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
  salesEndMin?: number;
  /** Sells at the price of this many of its minutes. */
  paidMin?: number;
}

const SUGGESTION_STEP = 500;

/** What a package's time costs without it, and a price to start from: a tenth off. */
export function rentalSuggestedPackagePrice(
  { durationMin, paidMin, salesDays, salesStartMin, salesEndMin }: RentalPricedPackage,
  windows: readonly RentalPriceWindow[],
): { normal: MoneyMinor; price: MoneyMinor } {
  const priceOf = (minutes: number) =>
    rentalPackageReferencePrice(windows, salesDays, salesStartMin, minutes, salesEndMin) ?? 0;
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
  salesEndMin?: number,
): MoneyMinor | null {
  const priced = windows.filter(isPriced);
  if (priced.length === 0) return null;
  const onSale = windowsOnSale(priced, { salesDays, salesStartMin, salesEndMin });
  const rates = (onSale.length > 0 ? onSale : priced).map((window) => window.price_per_hour);
  return mulDivFloor(Math.max(...rates), minutes, 60);
}

/** The same from the cheapest to the dearest: who sells minutes by the hour's price has no single one. */
export function rentalPackagePriceRange(
  windows: readonly RentalPriceWindow[],
  { salesDays, salesStartMin: from, salesEndMin: to = from }: PackageSale,
  minutes: number,
): [least: MoneyMinor, most: MoneyMinor] | null {
  const priced = windows.filter((window) => isPriced(window) && isRegular(window));
  const onSale = priced.filter(
    ({ days, start_min, end_min }) =>
      salesDays === null ||
      ((days & salesDays) !== 0 &&
        (rentalClockInRange(from, to, start_min) || rentalClockInRange(start_min, end_min, from))),
  );
  const rates = (onSale.length > 0 ? onSale : priced).map((window) => window.price_per_hour);
  if (rates.length === 0) return null;
  return [mulDivFloor(Math.min(...rates), minutes, 60), mulDivFloor(Math.max(...rates), minutes, 60)];
}

type PackageSale = Pick<RentalPricedPackage, 'salesDays' | 'salesStartMin' | 'salesEndMin'>;

/** The prices that hold when it begins to sell. Where the place is closed by then, all that its time of sale touches. */
function windowsOnSale(
  priced: readonly RentalPriceWindow[],
  { salesDays, salesStartMin, salesEndMin = salesStartMin + 1 }: PackageSale,
): RentalPriceWindow[] {
  const ofDays = priced.filter(
    (window) => isRegular(window) && (salesDays === null || (window.days & salesDays) !== 0),
  );
  if (salesDays === null) return ofDays;
  const atStart = ofDays.filter((window) =>
    rentalClockInRange(window.start_min, window.end_min, salesStartMin),
  );
  if (atStart.length > 0) return atStart;
  return ofDays.filter((window) => rentalClockInRange(salesStartMin, salesEndMin, window.start_min));
}

/** When a package can first be sold: no earlier than the first price of its time of sale. */
export function rentalFirstSale(windows: readonly RentalPriceWindow[], sale: PackageSale): number {
  const onSale = sale.salesDays === null ? [] : windowsOnSale(windows.filter(isPriced), sale);
  const isOpen = onSale.some((window) =>
    rentalClockInRange(window.start_min, window.end_min, sale.salesStartMin),
  );
  return isOpen || onSale.length === 0
    ? sale.salesStartMin
    : Math.min(...onSale.map((window) => window.start_min));
}
