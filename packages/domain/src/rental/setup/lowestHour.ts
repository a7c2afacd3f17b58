import { rentalRequiredCoverage } from '../clock/priceGaps.ts';
import { rentalClockInRange, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalConfig, RentalOutlet } from '../config.ts';
import { taxPart } from '../price/timeTaxes.ts';
import { buildRentalSnapshot, resolveUnit } from '../session/snapshot.ts';
import { RentalConfigError, type RentalTermsWindow } from '../types.ts';
import { rentalHoursToPrice } from './configGaps.ts';

/**
 * What the cheapest hour comes to on the bill at which a unit can be rented, with service charge and tax. Null where it
 * has no price, or can't be rented out as it is set up.
 */
export function rentalLowestHour(config: RentalConfig, tableId: string, at: number): number | null {
  try {
    const terms = buildRentalSnapshot(config, tableId, at);
    const isOpenIn = openIn(resolveUnit(config, tableId).outlet);
    const priced = terms.windows.filter((window) => window.kind === 'price' && isOpenIn(window));
    const prices = priced.map((each) => each.pricePerHour);
    return prices.length > 0 ? taxPart(terms, terms.pajakHiburanBp, Math.min(...prices)).total : null;
  } catch (error) {
    if (error instanceof RentalConfigError) return null;
    throw error;
  }
}

/** Prices go on for hours that are closed this month. */
function openIn(outlet: RentalOutlet): (window: RentalTermsWindow) => boolean {
  const hours = rentalHoursToPrice(outlet);
  const week = rentalRequiredCoverage(hours, outlet.day_cutoff_min);
  return ({ days, startMin, endMin }) =>
    hours.length === 0 ||
    week.some(
      (open, weekday) =>
        rentalDayInMask(days, weekday) &&
        open.some((isOpen, minute) => isOpen && rentalClockInRange(startMin, endMin, minute)),
    );
}
