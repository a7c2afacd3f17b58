import { rentalApplyOps } from '@meradin/domain/rental/changes/applyOps';
import { sameJson } from '@meradin/domain/rental/changes/sameJson';
import type { RentalConfig, RentalConfigOp, RentalKelas } from '@meradin/domain/rental/config';
import { rentalSettledConfig } from '@meradin/domain/rental/setup/settledKelas';
import type { RentalTable } from '@meradin/wire/rental/rentalConfig';

/** What is edited and not saved yet: one operation for each record, and units that are new or have another name. */
export interface ConfigDraft {
  ops: ReadonlyMap<string, RentalConfigOp>;
  tables: ReadonlyMap<string, RentalTable>;
}

export const NO_CHANGES: ConfigDraft = { ops: new Map(), tables: new Map() };

export const isEmptyDraft = ({ ops, tables }: ConfigDraft) => ops.size === 0 && tables.size === 0;

/** Names the record that an operation is about, so that a second edit of it replaces the first. */
export function draftKey({ op, data }: RentalConfigOp): string {
  const subject = op.slice(0, op.indexOf('.'));
  if ('category_id' in data && 'outlet_id' in data) return `${subject}:${data.outlet_id}:${data.category_id}`;
  return `${subject}:${'id' in data ? data.id : 'table_id' in data ? data.table_id : data.outlet_id}`;
}

/** What others need comes first, and goes last. */
const ORDER: readonly RentalConfigOp['op'][] = [
  'category.put',
  'kelas.put',
  'holiday.put',
  'holiday.delete',
  'outlet_hours.put',
  'outlet_tax.put',
  'outlet_settings.put',
  'package.put',
  'kuota_product.put',
  'unit.put',
  'kuota_product.archive',
  'package.archive',
  'kelas.archive',
  'category.archive',
];

export const draftOps = ({ ops }: ConfigDraft): RentalConfigOp[] =>
  [...ops.values()].sort((a, b) => ORDER.indexOf(a.op) - ORDER.indexOf(b.op));

/** The configuration as it will be once the draft is saved, with all prices that follow from it. */
export function draftConfig(base: RentalConfig, draft: ConfigDraft): RentalConfig {
  if (isEmptyDraft(draft)) return base;
  const tables = [...draft.tables.values()];
  const { config } = rentalSettledConfig(base, rentalApplyOps(base, draftOps(draft), tables));
  const codes = new Map(tables.map(({ id, code }) => [id, code]));
  return {
    ...config,
    units: config.units.map((unit) => ({ ...unit, code: codes.get(unit.table_id) ?? unit.code })),
  };
}

export const withOps = (draft: ConfigDraft, ops: readonly RentalConfigOp[]): ConfigDraft => ({
  ...draft,
  ops: new Map([...draft.ops, ...ops.map((op) => [draftKey(op), op] as const)]),
});

/**
 * Changes a class. Classes that follow it and were edited, too, are written anew with what follows from the change.
 * Null when the prices make no sense, such as members who would get money.
 */
export function withKelas(base: RentalConfig, draft: ConfigDraft, next: RentalKelas): ConfigDraft | null {
  const now = draftConfig(base, draft);
  const kelas = now.kelas.some(({ id }) => id === next.id)
    ? now.kelas.map((each) => (each.id === next.id ? next : each))
    : [...now.kelas, next];
  const { config, unsettled } = rentalSettledConfig(now, { ...now, kelas });
  if (unsettled.includes(next.category_id)) return null;
  const edited = config.kelas.filter(({ id }) => id === next.id || draft.ops.has(`kelas:${id}`));
  const ops = new Map(draft.ops);
  for (const data of edited) {
    const saved = base.kelas.find(({ id }) => id === data.id);
    // Back to what is saved: there is nothing left to save.
    if (sameJson(saved, data)) ops.delete(`kelas:${data.id}`);
    else ops.set(`kelas:${data.id}`, { op: 'kelas.put', data });
  }
  return { ...draft, ops };
}

/** What is left of a draft after `sent` was saved: edits that were made meanwhile. */
export function unsentOf(now: ConfigDraft, sent: ConfigDraft): ConfigDraft {
  const left = <T>(all: ReadonlyMap<string, T>, done: ReadonlyMap<string, T>) =>
    new Map([...all].filter(([key, value]) => done.get(key) !== value));
  return { ops: left(now.ops, sent.ops), tables: left(now.tables, sent.tables) };
}
