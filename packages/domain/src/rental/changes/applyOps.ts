/*
 * Replays a batch of operations on a JSON copy of a rental configuration and returns the copy, so
 * neither the given configuration nor the operations are altered. The name of each operation picks
 * its function from one table, and that function changes the copy in place, so later operations
 * build on what earlier ones did. A confirmation given again keeps the instant it has, and only a
 * first one takes `now`.
 */
import type { RentalConfig, RentalConfigOp, RentalOutlet, RentalRemovalOp } from '../config.ts';

export interface RentalFloorTable {
  id: string;
  code: string;
  outlet_id: string;
}

/**
 * The configuration as it will be after the operations. `tables` tells about the units that they add. `now` stamps new
 * confirmations: the server knows the time, and until it answers the first instant of all stands for it.
 */
export function rentalApplyOps(
  config: RentalConfig,
  ops: readonly RentalConfigOp[],
  tables: readonly RentalFloorTable[] = [],
  now = new Date(0).toISOString(),
): RentalConfig {
  const result = copyOf(config);
  // The operations are copied too, since their rows go into the result as they are and would
  // otherwise be shared with the caller.
  for (const { op, data } of copyOf(ops)) {
    // A newer server may know operations that this till doesn't.
    if (Object.hasOwn(APPLIERS, op)) (APPLIERS[op] as Applier<typeof data>)(result, data, { tables, now });
  }
  return result;
}

function copyOf<T>(value: T): T {
  // JSON drops keys that hold undefined, so a picture given as undefined can't wipe out the stored
  // one in `putUnit`.
  return JSON.parse(JSON.stringify(value));
}

type DataOf<Op extends RentalConfigOp['op']> = Extract<RentalConfigOp, { op: Op }>['data'];
interface Around {
  tables: readonly RentalFloorTable[];
  now: string;
}
type Applier<Data> = (config: RentalConfig, data: Data, around: Around) => void;

/**
 * An operation that joins the union without an applier here fails to compile; the removals share
 * one shape of data.
 */
const APPLIERS: { [Op in Exclude<RentalConfigOp['op'], RentalRemovalOp['op']>]: Applier<DataOf<Op>> } & {
  [Op in RentalRemovalOp['op']]: Applier<RentalRemovalOp['data']>;
} = {
  'category.put': ({ categories }, category) => put(categories, category),
  'kelas.put': ({ kelas }, row) => put(kelas, row),
  'package.put': ({ packages }, row) => put(packages, row),
  'kuota_product.put': ({ kuota_products }, product) => put(kuota_products, product),
  'holiday.put': ({ holidays }, { confirmed, ...holiday }, { now }) => {
    // Has to be read before `put` replaces the row, or the instant of an earlier confirmation
    // would be lost.
    const stored = holidays.find(({ id }) => id === holiday.id);
    put(holidays, { ...holiday, confirmed_at: confirmed ? (stored?.confirmed_at ?? now) : null });
  },
  'category.archive': ({ categories }, { id }) => remove(categories, id),
  'kelas.archive': ({ kelas }, { id }) => remove(kelas, id),
  'package.archive': ({ packages }, { id }) => remove(packages, id),
  'kuota_product.archive': ({ kuota_products }, { id }) => remove(kuota_products, id),
  'holiday.delete': ({ holidays }, { id }) => remove(holidays, id),
  'outlet_hours.put': (config, { outlet_id, hours }, { now }) => {
    // An outlet that never closes has no hours either: only the time tells that somebody has said so.
    const hours_set_at = config.outlets.find(({ id }) => id === outlet_id)?.hours_set_at ?? now;
    changeOutlet(config, outlet_id, { hours, hours_set_at });
  },
  'outlet_settings.put': (config, { outlet_id, settings }) => changeOutlet(config, outlet_id, { settings }),
  'outlet_tax.put': putTax,
  'unit.put': putUnit,
};

function put<T extends { id: string }>(rows: T[], row: T): void {
  const index = rows.findIndex(({ id }) => id === row.id);
  // New rows go to the end, while a replaced row keeps its place.
  if (index === -1) rows.push(row);
  else rows[index] = row;
}

function remove(rows: { id: string }[], id: string): void {
  const kept = rows.filter((row) => row.id !== id);
  // Emptied and refilled in place: callers hand over the array itself, so a new one would never
  // reach the configuration.
  rows.splice(0, rows.length, ...kept);
}

function changeOutlet({ outlets }: RentalConfig, outletId: string, change: Partial<RentalOutlet>): void {
  const outlet = outlets.find(({ id }) => id === outletId);
  if (outlet) Object.assign(outlet, change);
}

function putTax({ outlets }: RentalConfig, data: DataOf<'outlet_tax.put'>, { now }: Around): void {
  const { outlet_id, category_id, pajak_hiburan_bp, bapenda_confirmed } = data;
  const tax = outlets.find(({ id }) => id === outlet_id)?.tax;
  const stored = tax?.find((entry) => entry.category_id === category_id);
  // Withdrawing a confirmation clears its instant, so confirming once more takes a new `now`.
  const bapenda_confirmed_at = bapenda_confirmed ? (stored?.bapenda_confirmed_at ?? now) : null;
  if (stored) Object.assign(stored, { pajak_hiburan_bp, bapenda_confirmed_at });
  else tax?.push({ category_id, pajak_hiburan_bp, bapenda_confirmed_at });
}

function putUnit(config: RentalConfig, data: DataOf<'unit.put'>, { tables }: Around): void {
  const { table_id, kelas_id, ...image } = data;
  // A unit without a class is no unit: null takes it out of the configuration.
  if (kelas_id === null) {
    config.units = config.units.filter((unit) => unit.table_id !== table_id);
    return;
  }
  const unit = config.units.find((each) => each.table_id === table_id);
  // A known unit keeps its outlet, code and maintenance, and also its picture if the operation
  // doesn't mention one.
  if (unit) {
    Object.assign(unit, { kelas_id, ...image });
    return;
  }
  const table = tables.find(({ id }) => id === table_id);
  config.units.push({
    table_id,
    outlet_id: table?.outlet_id ?? '',
    code: table?.code ?? '',
    kelas_id,
    maintenance_at: null,
    ...image,
  });
}
