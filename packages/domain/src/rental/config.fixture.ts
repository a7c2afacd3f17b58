/*
 * Builds rental configuration objects for tests, each a complete set of defaults with the caller's
 * fields spread over it. The defaults refer to each other by id, so a test that renames a class,
 * category or outlet must also change what points to it. Overrides are shallow: a passed list or
 * object replaces the default whole.
 */
import type { RentalCategory, RentalConfig, RentalKelas, RentalOutlet, RentalPackage } from './config.ts';

/** A configuration for tests: table T1 of class "regular" in category "billiard" at outlet "jakarta". */
export function aConfig(over: Partial<RentalConfig> = {}): RentalConfig {
  // Packages start empty, so one from `aPackage` counts only when passed in.
  return {
    feature_enabled: true,
    tenant_prices_include_tax: false,
    categories: [aCategory()],
    kelas: [aKelas()],
    units: [
      { table_id: 'T1', outlet_id: 'jakarta', code: 'Meja 1', kelas_id: 'regular', maintenance_at: null },
    ],
    outlets: [anOutlet()],
    packages: [],
    kuota_products: [],
    holidays: [],
    ...over,
  };
}

export function aCategory(over: Partial<RentalCategory> = {}): RentalCategory {
  // "tenant" defers to the business's setting, which `aConfig` has as prices without tax.
  return {
    id: 'billiard',
    kind: 'billiard',
    name: 'Biliar',
    prices_include_tax: 'tenant',
    rounding_minutes: 15,
    minimum_minutes: 60,
    grace_minutes: 5,
    grace_mode: '',
    crossing_mode: 'split',
    midnight_mode: 'start_day',
    timeup_gap: 'bill',
    overtime_rate: '',
    member_attach: '',
    fnb_tax_mode: '',
    service_on_time: false,
    ...over,
  };
}

export function aKelas(over: Partial<RentalKelas> = {}): RentalKelas {
  // One window covers the week: 127 sets all seven day bits, and equal start and end mean a whole
  // day.
  return {
    id: 'regular',
    category_id: 'billiard',
    name: 'Reguler',
    windows: [
      {
        name: 'Normal',
        kind: 'price',
        days: 127,
        start_min: 0,
        end_min: 0,
        price_per_hour: 30_000,
        is_holiday: false,
        is_holiday_eve: false,
      },
    ],
    ...over,
  };
}

export function anOutlet(over: Partial<RentalOutlet> = {}): RentalOutlet {
  // Without opening hours only the cut-off divides days: 240 is 04:00, at UTC+7.
  return {
    id: 'jakarta',
    vertical: 'fnb',
    hours: [],
    day_cutoff_min: 240,
    utc_offset_min: 420,
    service_charge_bp: 500,
    settings: {},
    tax: [],
    ...over,
  };
}

export function aPackage(over: Partial<RentalPackage> = {}): RentalPackage {
  return {
    id: 'two-hours',
    kind: 'table',
    kelas_id: 'regular',
    name: '2 jam',
    price: 50_000,
    duration_min: 120,
    crossing_mode: 'fixed',
    sales_start_min: 0,
    sales_end_min: 0,
    items: [],
    ...over,
  };
}
