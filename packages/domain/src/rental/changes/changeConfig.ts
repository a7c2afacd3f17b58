/*
 * Tries a batch of operations on a configuration and gives back either the result or a single
 * fault. Each operation is first checked alone; then the whole batch is applied and settled, and
 * only the end state is judged, so the steps in between may be inconsistent. The checks run in a
 * fixed order and the first finding wins. Some compare with the configuration before, so that a
 * batch isn't blamed for tax rates or price gaps that were missing already. A finding carries the
 * ids of records, from which the operation to blame is traced.
 */
import type { RentalConfig, RentalConfigOp } from '../config.ts';
import { comparableName } from '../setup/comparableName.ts';
import { rentalNewGaps } from '../setup/configGaps.ts';
import { rentalKelasArchiveBlockers } from '../setup/kelasBlockers.ts';
import { rentalPajakStatus } from '../setup/pajakStatus.ts';
import { rentalSettledConfig } from '../setup/settledKelas.ts';
import { type RentalFloorTable, rentalApplyOps } from './applyOps.ts';
import { type RentalFault, rentalOpFault } from './opFault.ts';

export interface RentalChangeFault extends RentalFault {
  /** The operation to blame, where one is. */
  opIndex?: number;
}

/** The configuration after a batch of operations, or the first reason why it can't be one. */
export function rentalChangeConfig(
  before: RentalConfig,
  ops: readonly RentalConfigOp[],
  tables: readonly RentalFloorTable[],
  now: string,
): { config: RentalConfig } | { fault: RentalChangeFault } {
  for (const [opIndex, op] of ops.entries()) {
    const fault = rentalOpFault(op);
    if (fault) return { fault: { ...fault, opIndex } };
  }
  const { config, unsettled } = rentalSettledConfig(before, rentalApplyOps(before, ops, tables, now));
  const found = faultOf(before, config, unsettled);
  if (!found) return { config };
  const { about, ...fault } = found;
  // The last operation that touches a blamed record is named: if the first and the third both put
  // the same class, `opIndex` is 2. Where none touches one, the index is left out rather than
  // given as -1.
  const opIndex = ops.findLastIndex(({ data }) => about.some((id) => idsOf(data).includes(id)));
  return { fault: { ...fault, ...(opIndex !== -1 && { opIndex }) } };
}

/**
 * A tax operation counts under its outlet alone, though it names a category too.
 */
const idsOf = (data: RentalConfigOp['data']): unknown[] =>
  'id' in data ? [data.id] : 'table_id' in data ? [data.table_id] : [data.outlet_id];

/** With the ids of the records to blame. */
type Found = RentalFault & { about: string[] };

/**
 * Each check returns null when it has nothing to say, which lets the next one run.
 */
function faultOf(before: RentalConfig, after: RentalConfig, unsettled: readonly string[]): Found | null {
  return (
    missingReference(before, after) ??
    doubleName(after) ??
    unpriceable(after, unsettled) ??
    missingTax(before, after) ??
    newGap(before, after)
  );
}

function missingReference(before: RentalConfig, after: RentalConfig): Found | null {
  const categories = new Set(after.categories.map(({ id }) => id));
  const kelas = new Map(after.kelas.map((each) => [each.id, each]));
  const lost = (code: string, ...about: string[]): Found => ({
    reason: 'unknown_reference',
    detail: { code },
    about,
  });
  for (const each of after.kelas) {
    // The category is blamed along with the class, since the batch may have archived the one or
    // put the other.
    if (!categories.has(each.category_id)) return lost(each.name, each.id, each.category_id);
  }
  // Whoever takes a class away has to see what it would take along.
  for (const { id, name } of before.kelas) {
    // The blockers are looked up in the configuration after the batch, so what the same batch has
    // already cleared away doesn't count.
    if (!kelas.has(id) && rentalKelasArchiveBlockers(after, id).length > 0) return lost(name, id);
  }
  for (const unit of after.units) {
    if (!kelas.has(unit.kelas_id)) return lost(unit.code, unit.table_id);
    const outlet = after.outlets.find(({ id }) => id === unit.outlet_id);
    // An outlet that the configuration doesn't list isn't judged here.
    if (outlet && outlet.vertical !== 'fnb') {
      return { reason: 'not_fnb_outlet', detail: { code: unit.code }, about: [unit.table_id] };
    }
  }
  // Archived quota products may go on pointing to a class that is gone.
  const sold = [...after.packages, ...after.kuota_products.filter((each) => !each.archived)];
  const orphan = sold.find(({ kelas_id }) => kelas_id && !kelas.has(kelas_id));
  return orphan ? lost(orphan.name, orphan.id) : null;
}

function doubleName({ categories, kelas, packages, kuota_products }: RentalConfig): Found | null {
  // `among` is the group in which a name has to be unique: two categories may each have a class
  // "VIP", but one category can't have two.
  const named = [
    ...categories.map((each) => ({ ...each, among: 'categories' })),
    ...kelas.map((each) => ({ ...each, among: each.category_id })),
    ...packages.map((each) => ({ ...each, among: `packages ${each.kelas_id}` })),
    ...kuota_products.filter((each) => !each.archived).map((each) => ({ ...each, among: 'kuota' })),
  ];
  const seen = new Map<string, string>();
  for (const { id, name, among } of named) {
    const key = `${among} ${comparableName(name)}`;
    const first = seen.get(key);
    // Both ids are blamed, so the operation found is the later one of those that touched either
    // record.
    if (first) return { reason: 'duplicate_name', detail: { code: name }, about: [id, first] };
    seen.set(key, id);
  }
  return null;
}

function unpriceable({ kelas }: RentalConfig, unsettled: readonly string[]): Found | null {
  // `unsettled` holds ids of categories; one without classes raises no fault, as there is nothing
  // to price.
  const ofCategory = kelas.filter((each) => unsettled.includes(each.category_id));
  if (ofCategory.length === 0) return null;
  return { reason: 'price_rules', about: ofCategory.map(({ id }) => id) };
}

/** An outlet that collects entertainment tax can't start a session on a unit without a rate. */
function missingTax(before: RentalConfig, after: RentalConfig): Found | null {
  const hasUnits = ({ units }: RentalConfig, id: string) => units.some((unit) => unit.outlet_id === id);
  for (const { id } of after.outlets) {
    if (!hasUnits(after, id)) continue;
    const status = rentalPajakStatus(after, id);
    const was = rentalPajakStatus(before, id);
    if (status.kind !== 'broken') continue;
    // Categories that lacked a rate before are let pass, but only if the outlet had units then.
    // With A missing before and A and B missing now, B is reported; if the first unit has only
    // just arrived, A is reported too.
    const known = was.kind === 'broken' && hasUnits(before, id) ? was.categoryIds : [];
    const category = after.categories.find(
      (each) => status.categoryIds.includes(each.id) && !known.includes(each.id),
    );
    if (category) {
      return { reason: 'pajak_hiburan_missing', detail: { code: category.name }, about: [category.id, id] };
    }
  }
  return null;
}

function newGap(before: RentalConfig, after: RentalConfig): Found | null {
  // Only the first gap of the first finding is told, even if the batch opens several.
  const [found] = rentalNewGaps(before, after);
  const [gap] = found?.gaps ?? [];
  if (!found || !gap) return null;
  const code = after.kelas.find(({ id }) => id === found.kelasId)?.name ?? '';
  return {
    reason: 'price_gap',
    detail: { code, weekday: gap.weekday, minute: gap.fromMin },
    about: [found.kelasId, found.outletId],
  };
}
