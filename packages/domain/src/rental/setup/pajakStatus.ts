import type { RentalConfig } from '../config.ts';

/** Where an outlet stands with the entertainment tax on rented time. */
export type RentalPajakStatus =
  /** An answer or a confirmation is missing. */
  | { kind: 'unsettled' }
  | { kind: 'notCollecting' }
  /** It collects, but these categories have no rate. */
  | { kind: 'broken'; categoryIds: string[] }
  | { kind: 'collecting'; minBp: number; maxBp: number };

/** The categories of the outlet's units; all of them while it has none. */
export function rentalRentedCategoryIds(
  { categories, kelas, units }: Pick<RentalConfig, 'categories' | 'kelas' | 'units'>,
  outletId: string,
): string[] {
  const kelasIds = new Set(units.filter((unit) => unit.outlet_id === outletId).map((unit) => unit.kelas_id));
  const rented = new Set(kelas.filter(({ id }) => kelasIds.has(id)).map((each) => each.category_id));
  const ids = categories.map((category) => category.id);
  const found = ids.filter((id) => rented.has(id));
  return found.length > 0 ? found : ids;
}

export function rentalPajakStatus(
  config: Pick<RentalConfig, 'categories' | 'kelas' | 'units' | 'outlets'>,
  outletId: string,
): RentalPajakStatus {
  const outlet = config.outlets.find((each) => each.id === outletId);
  const categoryIds = rentalRentedCategoryIds(config, outletId);
  if (!outlet || categoryIds.length === 0) return { kind: 'unsettled' };

  const entries = outlet.tax.filter((entry) => categoryIds.includes(entry.category_id));
  const missing = categoryIds.filter((id) => !entries.some((entry) => entry.category_id === id));
  if (!outlet.settings['pajak_hiburan_collect']) {
    return { kind: missing.length === 0 ? 'notCollecting' : 'unsettled' };
  }
  if (missing.length > 0) return { kind: 'broken', categoryIds: missing };
  if (entries.some((entry) => entry.bapenda_confirmed_at === null)) return { kind: 'unsettled' };
  const rates = entries.map((entry) => entry.pajak_hiburan_bp);
  return { kind: 'collecting', minBp: Math.min(...rates), maxBp: Math.max(...rates) };
}

export function rentalPajakNeedsAction({ kind }: RentalPajakStatus): boolean {
  return kind === 'unsettled' || kind === 'broken';
}
