import { type RentalPriceGap, rentalPriceGaps } from '../clock/priceGaps.ts';
import type { RentalConfig, RentalOutlet, RentalOutletHours } from '../config.ts';
import { pricedWindowsOf } from './kelasPrices.ts';
import { openingHoursOf, rentalSetupInitial } from './setupDraft.ts';

export interface RentalKelasGaps {
  kelasId: string;
  outletId: string;
  gaps: RentalPriceGap[];
}

/** The open hours that prices have to cover. An outlet that never closes has none stored, only when that was said. */
export function rentalHoursToPrice({ hours = [], hours_set_at }: RentalOutlet): RentalOutletHours[] {
  if (hours.length > 0 || !hours_set_at) return hours;
  return openingHoursOf({ hours: { ...rentalSetupInitial().hours, mode: '24h' } });
}

/** Where an outlet is open and units of a class have no price. */
export function rentalConfigGaps(config: RentalConfig): RentalKelasGaps[] {
  const pairs = new Map(config.units.map((unit) => [`${unit.outlet_id} ${unit.kelas_id}`, unit]));
  return [...pairs.values()].flatMap(({ outlet_id: outletId, kelas_id: kelasId }) => {
    const outlet = config.outlets.find(({ id }) => id === outletId);
    const kelas = config.kelas.find(({ id }) => id === kelasId);
    if (!outlet || !kelas) return [];
    const mode = config.categories.find(({ id }) => id === kelas.category_id)?.midnight_mode;
    const windows = pricedWindowsOf(config, kelas);
    const gaps = rentalPriceGaps(windows, rentalHoursToPrice(outlet), outlet.day_cutoff_min, mode);
    return gaps.length > 0 ? [{ kelasId, outletId, gaps }] : [];
  });
}

/** The gaps that a change makes. One that was there before must not block every other setting. */
export function rentalNewGaps(before: RentalConfig, after: RentalConfig): RentalKelasGaps[] {
  const old = rentalConfigGaps(before);
  return rentalConfigGaps(after).flatMap((found) => {
    const known = old.find((each) => each.kelasId === found.kelasId && each.outletId === found.outletId);
    const gaps = found.gaps.filter(
      (gap) =>
        !known?.gaps.some(
          (each) => each.weekday === gap.weekday && each.fromMin <= gap.fromMin && each.toMin >= gap.toMin,
        ),
    );
    return gaps.length > 0 ? [{ ...found, gaps }] : [];
  });
}
