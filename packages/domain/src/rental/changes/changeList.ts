/*
 * Compares two configurations and lists their differences record by record. Rows with an id and a
 * name share one comparison, while outlets and units have their own. Records are matched by id and
 * not by position, so a row that merely moves is no change. Entries come in a fixed order of
 * kinds, and within a kind of rows or units the removed ones come last.
 */
import type { RentalConfig, RentalKelas, RentalOutlet, RentalUnit } from '../config.ts';
import { fieldChanges, type RentalFieldChange } from './fieldChanges.ts';
import { sameJson } from './sameJson.ts';
import { windowChanges } from './windowChanges.ts';

/** One thing of the configuration that is added, changed or removed, for people to confirm. */
export interface RentalConfigChange {
  entity: 'category' | 'kelas' | 'holiday' | 'hours' | 'settings' | 'tax' | 'unit' | 'package' | 'kuota';
  /**
   * For a tax rate it joins the ids of outlet and category with a colon, since an outlet has a
   * rate for each category.
   */
  id: string;
  label: string;
  action: 'add' | 'change' | 'remove';
  /**
   * Empty for removals and for added rows; an added unit carries its class.
   */
  fields: RentalFieldChange[];
}

export function rentalChangeList(before: RentalConfig, after: RentalConfig): RentalConfigChange[] {
  const outlets = new Map(before.outlets.map((outlet) => [outlet.id, outlet]));
  return [
    ...rowChanges('category', before.categories, after.categories),
    ...rowChanges('kelas', before.kelas, after.kelas, (old: RentalKelas, kelas: RentalKelas) => [
      ...fieldChanges(old, kelas),
      ...windowChanges(old.windows, kelas.windows),
    ]),
    ...rowChanges('holiday', before.holidays, after.holidays),
    ...after.outlets.flatMap((outlet) => {
      const old = outlets.get(outlet.id);
      // Outlets are compared only if both configurations have them; one that comes or goes makes
      // no entry.
      return old ? outletChanges(old, outlet) : [];
    }),
    ...unitChanges(before.units, after.units),
    ...rowChanges('package', before.packages, after.packages),
    ...rowChanges('kuota', before.kuota_products, after.kuota_products),
  ];
}

/** How many changes a person is asked to confirm. */
export function rentalChangeCount(changes: readonly RentalConfigChange[]): number {
  // An entry without fields still counts as one: a removal and a category with two changed fields
  // make 1 + 2 = 3.
  return changes.reduce((sum, { fields }) => sum + Math.max(1, fields.length), 0);
}

/**
 * `compare` decides what counts as a change of a row both sides have; classes bring their own, so
 * that their windows are told one by one.
 */
function rowChanges<T extends { id: string; name: string }>(
  entity: RentalConfigChange['entity'],
  before: readonly T[],
  after: readonly T[],
  compare: (old: T, row: T) => RentalFieldChange[] = fieldChanges,
): RentalConfigChange[] {
  const old = new Map(before.map((row) => [row.id, row]));
  const kept = new Set(after.map(({ id }) => id));
  const changeOf = (
    { id, name }: T,
    action: RentalConfigChange['action'],
    fields: RentalFieldChange[] = [],
  ) => ({
    entity,
    id,
    label: name || id,
    action,
    fields,
  });
  return [
    ...after.flatMap((row) => {
      const was = old.get(row.id);
      if (!was) return [changeOf(row, 'add')];
      const fields = compare(was, row);
      return fields.length > 0 ? [changeOf(row, 'change', fields)] : [];
    }),
    ...before.filter(({ id }) => !kept.has(id)).map((row) => changeOf(row, 'remove')),
  ];
}

function outletChanges(old: RentalOutlet, { id, hours, settings, tax }: RentalOutlet): RentalConfigChange[] {
  const changes: RentalConfigChange[] = [];
  if (!sameJson(old.hours, hours)) {
    // The hours are one field as a whole, so they count once however many weekdays differ. The
    // instant at which they were set isn't compared.
    const fields = [{ field: 'hours', from: old.hours ?? null, to: hours ?? null }];
    changes.push({ entity: 'hours', id, label: id, action: 'change', fields });
  }
  const fields = fieldChanges(old.settings, settings);
  if (fields.length > 0) changes.push({ entity: 'settings', id, label: id, action: 'change', fields });
  for (const { category_id, pajak_hiburan_bp: to } of tax) {
    // Null stands for no rate so far, which makes the entry an addition; from 1000 to 2000 it is a
    // change, and an equal rate is passed over.
    const from = old.tax.find((entry) => entry.category_id === category_id)?.pajak_hiburan_bp ?? null;
    if (from === to) continue;
    changes.push({
      entity: 'tax',
      id: `${id}:${category_id}`,
      label: category_id,
      action: from === null ? 'add' : 'change',
      fields: [{ field: 'pajak_hiburan_bp', from, to }],
    });
  }
  return changes;
}

function unitChanges(before: readonly RentalUnit[], after: readonly RentalUnit[]): RentalConfigChange[] {
  const old = new Map(before.map((unit) => [unit.table_id, unit]));
  const kept = new Set(after.map(({ table_id }) => table_id));
  const changeOf = (
    { table_id: id, code: label }: RentalUnit,
    action: RentalConfigChange['action'],
    fields: RentalFieldChange[],
  ): RentalConfigChange => ({ entity: 'unit', id, label, action, fields });
  return [
    ...after.flatMap((unit) => {
      const was = old.get(unit.table_id);
      if (!was) return [changeOf(unit, 'add', [{ field: 'kelas_id', from: null, to: unit.kelas_id }])];
      // Reduced to the same two fields on both sides, so a new code or a maintenance stamp makes
      // no entry.
      const fields = fieldChanges(rentalFields(was), rentalFields(unit));
      return fields.length > 0 ? [changeOf(unit, 'change', fields)] : [];
    }),
    ...before.filter(({ table_id }) => !kept.has(table_id)).map((unit) => changeOf(unit, 'remove', [])),
  ];
}

/** What the rental setup decides about a unit; the rest belongs to its table. */
function rentalFields({ kelas_id, image_key }: RentalUnit) {
  return { kelas_id, image_key };
}
