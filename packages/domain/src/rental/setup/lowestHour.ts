import type { RentalConfig } from '../config.ts';
import { taxPart } from '../price/timeTaxes.ts';
import { buildRentalSnapshot } from '../session/snapshot.ts';
import { RentalConfigError } from '../types.ts';

/**
 * What the cheapest hour of a unit comes to on the bill, with service charge and tax. Null where it has no price, or
 * can't be rented out as it is set up.
 */
export function rentalLowestHour(config: RentalConfig, tableId: string, at: number): number | null {
  try {
    const terms = buildRentalSnapshot(config, tableId, at);
    const prices = terms.windows.filter(({ kind }) => kind === 'price').map((each) => each.pricePerHour);
    return prices.length > 0 ? taxPart(terms, terms.pajakHiburanBp, Math.min(...prices)).total : null;
  } catch (error) {
    if (error instanceof RentalConfigError) return null;
    throw error;
  }
}
