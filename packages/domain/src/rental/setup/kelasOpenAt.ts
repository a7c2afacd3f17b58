import type { RentalConfig, RentalKelas, RentalOutlet, RentalOutletHours } from '../config.ts';
import { rentalHoursToPrice } from './configGaps.ts';
import { rentalFitWindows } from './fitWindows.ts';

/** Where a class is rented, or one that follows its prices. */
export function rentalOutletsOfKelas(config: RentalConfig, kelasId: string): RentalOutlet[] {
  const rented = new Set(
    config.units.flatMap(({ kelas_id, outlet_id }) => {
      const of = config.kelas.find(({ id }) => id === kelas_id);
      return (of?.follows_kelas_id ?? kelas_id) === kelasId ? outlet_id : [];
    }),
  );
  return config.outlets.filter(({ id }) => rented.has(id));
}

/**
 * The classes of an outlet for its new hours, with prices stretched so that each of them has one. Those for hours that
 * are closed now stay, for the day on which they are open again.
 */
export function rentalKelasOpenAt(
  config: RentalConfig,
  outletId: string,
  hours: readonly RentalOutletHours[],
): RentalKelas[] {
  const outlets = config.outlets.map((outlet) =>
    outlet.id === outletId
      ? { ...outlet, hours: [...hours], hours_set_at: outlet.hours_set_at ?? new Date(0).toISOString() }
      : outlet,
  );
  return config.kelas.flatMap((kelas) => {
    // Classes that follow another take over its hours by themselves.
    if (kelas.follows_kelas_id) return [];
    const rented = rentalOutletsOfKelas({ ...config, outlets }, kelas.id);
    const here = rented.find(({ id }) => id === outletId);
    if (!here) return [];
    const toPrice = rented.flatMap(rentalHoursToPrice);
    const { windows } = kelas;
    return { ...kelas, windows: rentalFitWindows(windows, toPrice, here.day_cutoff_min, windows) };
  });
}
