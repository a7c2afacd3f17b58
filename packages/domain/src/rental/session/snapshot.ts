/*
 * Gathers what prices a unit and freezes it into a snapshot, so that later changes of the config
 * leave a running session alone. The unit leads to its class, the class to its category and the
 * unit to its outlet, and a broken link throws a RentalConfigError with the field at fault. The
 * snapshot then takes its prices from the class, its rules from the category, and its clock, tax
 * and service charge from the outlet. A move builds the same snapshot for the new unit but keeps
 * the session's day cutoff.
 */
import { rentalCutoffAt } from '../clock/businessDay.ts';
import { rentalDayNumber, rentalISODate } from '../clock/rentalClock.ts';
import type { RentalCategory, RentalConfig, RentalKelas, RentalOutlet, RentalUnit } from '../config.ts';
import { termsWindow } from '../price/termsWindow.ts';
import { pricedWindowsOf } from '../setup/kelasPrices.ts';
import { RentalConfigError, type RentalSnapshot } from '../types.ts';

export interface ResolvedUnit {
  unit: RentalUnit;
  kelas: RentalKelas;
  category: RentalCategory;
  outlet: RentalOutlet;
}

/** Finds what prices a unit. Of several entries with one id the last counts. */
export function resolveUnit(config: RentalConfig, tableId: string): ResolvedUnit {
  const unit = config.units.findLast(({ table_id }) => table_id === tableId);
  if (!unit) throw new RentalConfigError('unit_not_rental', 'table_id');
  const kelas = config.kelas.findLast(({ id }) => id === unit.kelas_id);
  if (!kelas) throw new RentalConfigError('unknown_reference', 'kelas_id');
  const category = config.categories.findLast(({ id }) => id === kelas.category_id);
  if (!category) throw new RentalConfigError('unknown_reference', 'category_id');
  const outlet = config.outlets.findLast(({ id }) => id === unit.outlet_id);
  // An outlet that doesn't exist fails here as well, with the same reason as one of another
  // vertical.
  if (outlet?.vertical !== 'fnb') throw new RentalConfigError('not_fnb_outlet', 'outlet_id');
  return { unit, kelas, category, outlet };
}

/** Freezes the pricing terms of a unit for a session that starts at an instant. */
export function buildRentalSnapshot(config: RentalConfig, tableId: string, at: number): RentalSnapshot {
  const { unit, kelas, category, outlet } = resolveUnit(config, tableId);
  const utcOffsetMin = outlet.utc_offset_min;
  // Has to come before the holidays, as the number of the business day depends on this cutoff.
  const dayCutoffMin = rentalCutoffAt(outlet.hours ?? [], outlet.day_cutoff_min, at, utcOffsetMin);
  return {
    unitId: unit.table_id,
    kelasId: kelas.id,
    utcOffsetMin,
    dayCutoffMin,
    windows: pricedWindowsOf(config, kelas).map(termsWindow),
    holidays: holidaysAround(config, outlet.id, rentalDayNumber(at, utcOffsetMin, dayCutoffMin)),
    pajakHiburanBp: pajakHiburanOf(outlet, category.id),
    pricesIncludeTax: includesTax(config, category),
    serviceOnTime: category.service_on_time,
    serviceChargeBp: outlet.service_charge_bp,
    rules: {
      roundingMinutes: category.rounding_minutes,
      minimumMinutes: category.minimum_minutes,
      graceMinutes: category.grace_minutes,
      graceMode: category.grace_mode,
      crossingMode: category.crossing_mode,
      midnightMode: category.midnight_mode,
      timeupGap: category.timeup_gap,
      overtimeRate: category.overtime_rate,
      memberAttach: category.member_attach,
      fnbTaxMode: category.fnb_tax_mode,
    },
  };
}

/** The terms of the unit a session moves to, with the holidays and the business day of its start. */
export function buildRentalMoveSnapshot(
  config: RentalConfig,
  tableId: string,
  startedAt: number,
  current: RentalSnapshot,
): RentalSnapshot {
  // The build gets the start of the session and not the time of the move, which keeps the holidays
  // near that start. The cutoff must come after the spread, or the new outlet's would win.
  return { ...buildRentalSnapshot(config, tableId, startedAt), dayCutoffMin: current.dayCutoffMin };
}

export function pajakHiburanOf({ settings, tax }: RentalOutlet, categoryId: string): number {
  // Only a real true switches the tax on; a missing setting or any other value means 0.
  if (settings['pajak_hiburan_collect'] !== true) return 0;
  const rate = tax.findLast(({ category_id }) => category_id === categoryId);
  // Collecting without a rate is an error, since a silent 0 would freeze a session without its
  // tax.
  if (!rate) throw new RentalConfigError('pajak_hiburan_missing', 'pajak_hiburan_bp');
  return rate.pajak_hiburan_bp;
}

export function includesTax(config: RentalConfig, { prices_include_tax }: RentalCategory): boolean {
  if (prices_include_tax === 'include') return true;
  // Whatever is neither "include" nor "exclude" leaves the answer to the business.
  return prices_include_tax !== 'exclude' && config.tenant_prices_include_tax;
}

/** A session may run for days, and its first night may be the eve of a holiday. */
function holidaysAround({ holidays }: RentalConfig, outletId: string, day: number): string[] {
  // One day back and three ahead: a start on 16 August covers the 15th to the 19th.
  const near = new Set([-1, 0, 1, 2, 3].map((days) => rentalISODate(day + days)));
  const dates = holidays
    .filter(({ confirmed_at, outlet_id, date }) => {
      // A holiday without an outlet is given this outlet's id for the comparison, so it counts for
      // all outlets. Unconfirmed ones never count.
      return confirmed_at != null && (outlet_id ?? outletId) === outletId && near.has(date);
    })
    .map(({ date }) => date);
  // The same date may be listed both for all outlets and for this one. ISO dates sort as text in
  // the order of time.
  return [...new Set(dates)].sort();
}
