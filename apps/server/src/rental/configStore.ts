/*
 * Turns the stored rental tables into the one configuration that tills price by, and writes a
 * changed configuration back. Reading gathers the rows that are in use and joins them with what
 * the outlets and floor tables know. Writing compares two such configurations by id, stores the
 * rows that differ, and archives or removes those that are gone. The two sides depend on each
 * other: a field that reading leaves out is emptied by the next write of its row, unless the
 * writer puts it back.
 */
import { sameJson } from '@meradin/domain/rental/changes/sameJson';
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { RentalConfig as SentRentalConfig } from '@meradin/wire/rental/rentalConfig';
import { devices, tenants } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import type { Change, NewRow, Table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import {
  rentalCategories,
  rentalFeatures,
  rentalHolidays,
  rentalKelas,
  rentalKuotaProducts,
  rentalOutlets,
  rentalPackages,
  rentalUnits,
} from './configRows.ts';
import { keepLastDays } from './prepaid/keepLastDays.ts';

/** How the business rents, as tills price by it. What was archived is left out, except for prepaid time. */
export function rentalConfigOf(db: Db): SentRentalConfig {
  // The store belongs to one business, so the first row is that business. Without one, the reads
  // below would throw.
  const business = db.first(tenants, {})!;
  return {
    feature_enabled: db.find(rentalFeatures, business.id)?.enabled ?? false,
    tenant_prices_include_tax: business.item_tax_inclusive_default,
    // Tills don't say how old they are yet, and all of today's can do it.
    paid_price_available: true,
    categories: inUse(db, rentalCategories).map(({ keeps_tax_rule: _kept, ...category }) => category),
    kelas: inUse(db, rentalKelas),
    units: unitsOf(db),
    outlets: db.list(outlets, { archived_at: null }).map((outlet) => rentalOutletOf(db, outlet)),
    packages: inUse(db, rentalPackages),
    // Members play the hours they have bought even when nobody can buy them any more.
    kuota_products: db
      .list(rentalKuotaProducts)
      .map(({ archived_at, ...product }) => ({ ...product, ...(archived_at && { archived: true }) })),
    holidays: inUse(db, rentalHolidays),
  };
}

/** So long before the next guests a unit has to be free. */
export const cleaningMinutes = (db: Db, outletId: string): number =>
  Math.max(0, Number(db.find(rentalOutlets, outletId)?.settings['cleaning_buffer_min']) || 0);

/**
 * What a table must have for its rows to be archived instead of deleted.
 */
type Kept = { id: string; archived_at: string | null };

/**
 * Drops archived_at from the rows, so that it never shows up as a difference when two
 * configurations are compared.
 */
const inUse = <Row extends Kept>(db: Db, table: Table<Row, 'business'>): Omit<Row, 'archived_at'>[] =>
  db.list(table, { archived_at: null } as object).map(({ archived_at: _archived, ...row }) => row);

/**
 * A unit whose floor table was archived is left out here, but its row stays. Outlet, code and
 * maintenance come from the table.
 */
function unitsOf(db: Db): SentRentalConfig['units'] {
  const tables = new Map(db.list(floorTables, { archived_at: null }).map((each) => [each.id, each]));
  return db.list(rentalUnits).flatMap(({ id, kelas_id, image_key = null }) => {
    const table = tables.get(id);
    if (!table) return [];
    const { outlet_id, code, maintenance_at } = table;
    return [{ table_id: id, outlet_id, code, kelas_id, maintenance_at, image_key }];
  });
}

/** Without the one till that may start games offline, once it was taken off or has gone to another outlet. */
function settingsInUse(db: Db, settings: SentRentalConfig['outlets'][number]['settings']) {
  // A missing or unknown device leaves the settings as they are. For a known one the newest
  // pairing of the same installation decides: if that is at another outlet, the entry is dropped.
  const { offline_primary_device_id: primary, ...others } = settings;
  const till = typeof primary === 'string' && db.find(devices, primary);
  if (!till) return settings;
  const { removed_at, install_id } = till;
  // Tills that were paired with a code have no installation by which to know them.
  const [last = till] = install_id ? db.list(devices, { install_id }, { order: '-paired_at' }) : [];
  // For a till without an installation `last` is the till itself, so only removed_at can rule it
  // out.
  return removed_at || last.outlet_id !== till.outlet_id ? others : settings;
}

/**
 * An outlet without a rental row gets empty hours, settings and taxes. The service charge turns
 * from percent into hundredths of one, so '5' becomes 500; rounding removes remainders such as
 * 110.00000000000001 for 1.1.
 */
export function rentalOutletOf(db: Db, outlet: Outlet) {
  const { cutoffSeconds, utcOffsetMin } = outletClock(outlet);
  const {
    hours = [],
    hours_set_at = null,
    settings = {},
    tax = [],
  } = db.find(rentalOutlets, outlet.id) ?? {};
  return {
    id: outlet.id,
    vertical: outlet.vertical,
    hours,
    hours_set_at,
    day_cutoff_min: Math.floor(cutoffSeconds / 60),
    utc_offset_min: utcOffsetMin,
    service_charge_bp: Math.round(Number(outlet.default_service_charge_pct ?? 0) * 100),
    settings: settingsInUse(db, settings),
    tax,
  };
}

/** Keeps what has changed from one configuration to the next. */
export function keepRentalConfig(db: Db, before: RentalConfig, after: RentalConfig, now: string): void {
  // Writing a row also empties archived_at, so an id that was archived comes back into use when it
  // is sent again.
  const keep = <Row extends Kept>(
    table: Table<Row, 'business'>,
    old: readonly { id: string }[],
    rows: readonly { id: string }[],
  ) => {
    for (const row of changed(old, rows)) put(db, table, row);
    for (const { id } of gone(old, rows)) db.update(table, id, { archived_at: now } as Change<Row>);
  };
  // Has to be read before the categories are written. The configuration doesn't carry
  // keeps_tax_rule, so writing a category empties it.
  const kept = new Map(
    db.list(rentalCategories, { keeps_tax_rule: true }).map((row) => [row.id, row.prices_include_tax]),
  );
  keep(rentalCategories, before.categories, after.categories);
  for (const { id, prices_include_tax } of after.categories) {
    // The mark is put back while the tax rule is the same as before. Once somebody has chosen
    // another, it stays off.
    if (kept.get(id) === prices_include_tax) db.update(rentalCategories, id, { keeps_tax_rule: true });
  }
  keep(rentalKelas, before.kelas, after.kelas);
  keep(rentalPackages, before.packages, after.packages);
  keep(rentalHolidays, before.holidays, after.holidays);
  // Archived products are in the configuration, too. Were they compared, a changed one would be
  // written without archived_at and be on sale again.
  const forSale = (config: RentalConfig) => config.kuota_products.filter((each) => !each.archived);
  keep(rentalKuotaProducts, forSale(before), forSale(after));

  const units = (config: RentalConfig) =>
    config.units.map(({ table_id: id, kelas_id, image_key }) => ({ id, kelas_id, image_key }));
  for (const unit of changed(units(before), units(after))) put(db, rentalUnits, unit);
  // Units have no archived_at, so their rows are really removed. The floor table itself stays.
  for (const { id } of gone(units(before), units(after))) db.remove(rentalUnits, id);

  // Picks what the rental row stores. The other fields, such as the day's cutoff, are worked out
  // from the outlet and must not count as a change.
  const own = (config: RentalConfig) =>
    config.outlets.map(({ id, hours, hours_set_at, settings, tax }: RentalOutlet) => {
      return { id, hours, hours_set_at, settings, tax };
    });
  for (const outlet of changed(own(before), own(after))) {
    put(db, rentalOutlets, outlet);
    const [was, is] = [before, after].map(({ outlets }) => outlets.find(({ id }) => id === outlet.id));
    // Runs after the new row is stored, and just for an outlet that both configurations have.
    if (was && is) keepLastDays(db, was, is);
  }
}

type Row = { id: string };

/**
 * A new id has nothing to be compared with and so counts as changed.
 */
function changed<R extends Row>(old: readonly R[], rows: readonly R[]): R[] {
  const before = new Map(old.map((row) => [row.id, row]));
  return rows.filter((row) => !sameJson(before.get(row.id), row));
}

function gone(old: readonly Row[], rows: readonly Row[]): Row[] {
  const kept = new Set(rows.map(({ id }) => id));
  return old.filter(({ id }) => !kept.has(id));
}

/** The whole row: fields that it leaves out are emptied. */
function put<R extends Row>(db: Db, table: Table<R, 'business'>, row: Row): void {
  // Goes by the table's columns, not by the row's fields: unknown fields are ignored, and missing
  // ones become null instead of keeping their old value.
  const given = row as Record<string, unknown>;
  const full = Object.fromEntries(table.columns.map(({ name }) => [name, given[name] ?? null]));
  db.put(table, full as NewRow<R> & Row);
}
