import type { RentalConfig, RentalKelas, RentalOutletHours } from '../config.ts';
import { rentalHoursToPrice } from './configGaps.ts';
import { rentalFitWindows } from './fitWindows.ts';

/**
 * The classes of an outlet for its new hours, with prices stretched or cut so that each of them has one. Where other
 * outlets rent the same class, it keeps the prices for theirs.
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
    const rented = new Set(
      config.units.flatMap(({ kelas_id, outlet_id }) => {
        const of = config.kelas.find(({ id }) => id === kelas_id);
        return (of?.follows_kelas_id ?? kelas_id) === kelas.id ? outlet_id : [];
      }),
    );
    if (!rented.has(outletId)) return [];
    const toPrice = outlets.filter(({ id }) => rented.has(id)).flatMap(rentalHoursToPrice);
    const { day_cutoff_min } = outlets.find(({ id }) => id === outletId)!;
    return { ...kelas, windows: rentalFitWindows(kelas.windows, toPrice, day_cutoff_min) };
  });
}
