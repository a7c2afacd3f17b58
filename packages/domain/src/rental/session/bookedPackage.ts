import type { RentalConfig, RentalPackage } from '../config.ts';

/**
 * For guests who have booked a unit with a package: it is theirs as it was then, also where it is sold no more, or the unit
 * has come to another class.
 */
export function withBookedPackage<Config extends RentalConfig>(
  config: Config,
  tableId: string,
  booked: RentalPackage | null | undefined,
): Config {
  const unit = config.units.find(({ table_id }) => table_id === tableId);
  if (!booked || !unit) return config;
  const others = config.packages.filter(({ id }) => id !== booked.id);
  return { ...config, packages: [{ ...booked, kelas_id: unit.kelas_id }, ...others] };
}
