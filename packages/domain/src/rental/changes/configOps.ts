/*
 * Compares two configurations and lists the operations that lead from the first to the second.
 * Rows with an id go through two generic passes: one puts whatever is new or differs, the other
 * names the ids that are gone. Outlets are split into hours, settings and tax, so that an edit to
 * one part doesn't send the others, and units are matched by table instead of id. Nothing is
 * applied here, and the order of the list matters to whoever applies it.
 */
import type { RentalConfig, RentalConfigOp, RentalOutlet, RentalRemovalOp, RentalUnit } from '../config.ts';
import { sameJson } from './sameJson.ts';

/** The operations that turn one configuration into another. What others need comes first, and goes last. */
export function rentalConfigOps(before: RentalConfig, after: RentalConfig): RentalConfigOp[] {
  // An outlet that is new in `after` isn't in this map, and outletOps takes the undefined as a
  // reason to send its hours and settings in full.
  const outlets = new Map(before.outlets.map((outlet) => [outlet.id, outlet]));
  return [
    ...puts(before.categories, after.categories).map((data) => ({ op: 'category.put' as const, data })),
    ...puts(before.kelas, after.kelas).map((data) => ({ op: 'kelas.put' as const, data })),
    ...puts(before.holidays, after.holidays).map(({ id, outlet_id, date, name, source, confirmed_at }) => ({
      op: 'holiday.put' as const,
      data: { id, outlet_id, date, name, source, confirmed: confirmed_at != null },
    })),
    ...after.outlets.flatMap((outlet) => outletOps(outlets.get(outlet.id), outlet)),
    ...unitOps(before.units, after.units),
    ...puts(before.packages, after.packages).map((data) => ({ op: 'package.put' as const, data })),
    ...puts(before.kuota_products, after.kuota_products).map((data) => ({
      op: 'kuota_product.put' as const,
      data,
    })),
    ...removals('kuota_product.archive', before.kuota_products, after.kuota_products),
    ...removals('package.archive', before.packages, after.packages),
    ...removals('holiday.delete', before.holidays, after.holidays),
    ...removals('kelas.archive', before.kelas, after.kelas),
    ...removals('category.archive', before.categories, after.categories),
  ];
}

type Row = { id: string };

function puts<T extends Row>(before: readonly T[], after: readonly T[]): T[] {
  const old = new Map(before.map((row) => [row.id, row]));
  // A changed row is sent whole, not field by field. As sameJson takes a missing field for null, a
  // row that merely gained a null isn't sent.
  return after.filter((row) => !old.has(row.id) || !sameJson(old.get(row.id), row));
}

function removals(
  op: RentalRemovalOp['op'],
  before: readonly Row[],
  after: readonly Row[],
): RentalRemovalOp[] {
  const kept = new Set(after.map(({ id }) => id));
  return before.filter(({ id }) => !kept.has(id)).map(({ id }) => ({ op, data: { id } }));
}

function outletOps(old: RentalOutlet | undefined, outlet: RentalOutlet): RentalConfigOp[] {
  const { id: outlet_id, hours = [], settings, tax } = outlet;
  const ops: RentalConfigOp[] = [];
  // Missing hours count as an empty list. The order of the list does count: the same seven days in
  // another order are sent again.
  if (!old || !sameJson(old.hours ?? [], hours))
    ops.push({ op: 'outlet_hours.put', data: { outlet_id, hours } });
  if (!old || !sameJson(old.settings, settings)) {
    ops.push({ op: 'outlet_settings.put', data: { outlet_id, settings } });
  }
  for (const { category_id, pajak_hiburan_bp, bapenda_confirmed_at } of tax) {
    const rate = old?.tax.find((entry) => entry.category_id === category_id);
    // Only whether it is confirmed is compared and sent, so a confirmation that moves from one
    // time to another makes no operation.
    const bapenda_confirmed = bapenda_confirmed_at != null;
    // With no earlier rate the first comparison fails, which is why the second can read `rate`
    // without a check.
    if (
      rate?.pajak_hiburan_bp === pajak_hiburan_bp &&
      (rate.bapenda_confirmed_at != null) === bapenda_confirmed
    ) {
      continue;
    }
    ops.push({
      op: 'outlet_tax.put',
      data: { outlet_id, category_id, pajak_hiburan_bp, bapenda_confirmed },
    });
  }
  return ops;
}

function unitOps(before: readonly RentalUnit[], after: readonly RentalUnit[]): RentalConfigOp[] {
  const old = new Map(before.map((unit) => [unit.table_id, unit]));
  const kept = new Set(after.map(({ table_id }) => table_id));
  const changed = after.flatMap(({ table_id, kelas_id, image_key = null }): RentalConfigOp[] => {
    const unit = old.get(table_id);
    const sameImage = (unit?.image_key ?? null) === image_key;
    if (unit?.kelas_id === kelas_id && sameImage) return [];
    // `image_key` goes along only when it changed, and null then means that the image was taken
    // away. A unit that only moves to another kelas leaves the key out.
    return [{ op: 'unit.put', data: { table_id, kelas_id, ...(!sameImage && { image_key }) } }];
  });
  // There is no removal operation for a unit: a table that is no longer listed is put with a null
  // kelas.
  const removed = before
    .filter(({ table_id }) => !kept.has(table_id))
    .map(({ table_id }): RentalConfigOp => ({ op: 'unit.put', data: { table_id, kelas_id: null } }));
  return [...changed, ...removed];
}
