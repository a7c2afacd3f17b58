import { rentalApplyOps } from '@meradin/domain/rental/changes/applyOps';
import { sameJson } from '@meradin/domain/rental/changes/sameJson';
import type { RentalConfig, RentalConfigOp, RentalKelas } from '@meradin/domain/rental/config';
import { rentalSettledConfig } from '@meradin/domain/rental/setup/settledKelas';
import type { RentalTable } from '@meradin/wire/rental/rentalConfig';

/** A café table that is to be rented by the hour: the server knows it as it is. */
export interface DraftTable extends RentalTable {
  isKnown?: boolean;
}

/** What is edited and not saved yet: one operation for each record, and units that are new or have another name. */
export interface ConfigDraft {
  ops: ReadonlyMap<string, RentalConfigOp>;
  tables: ReadonlyMap<string, DraftTable>;
}

export const NO_CHANGES: ConfigDraft = { ops: new Map(), tables: new Map() };

export const isEmptyDraft = ({ ops, tables }: ConfigDraft) => ops.size === 0 && tables.size === 0;

/** Names the record that an operation is about, so that a second edit of it replaces the first. */
function draftKey({ op, data }: RentalConfigOp): string {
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

/** Tables to make or to rename. */
export const draftTables = ({ tables }: ConfigDraft): RentalTable[] =>
  [...tables.values()].flatMap(({ isKnown, ...table }) => (isKnown ? [] : [table]));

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

/** What an operation would change, as it stands now; undefined where nothing does. */
function storedData({ op, data }: RentalConfigOp, config: RentalConfig): object | undefined {
  const withId = (rows: readonly { id: string }[]) => rows.find((row) => 'id' in data && row.id === data.id);
  const outlet = config.outlets.find(({ id }) => 'outlet_id' in data && id === data.outlet_id);
  switch (op) {
    case 'category.put':
    case 'category.archive':
      return withId(config.categories);
    case 'kelas.put':
    case 'kelas.archive':
      return withId(config.kelas);
    case 'package.put':
    case 'package.archive':
      return withId(config.packages);
    case 'kuota_product.put':
    case 'kuota_product.archive':
      return withId(config.kuota_products.filter(({ archived }) => !archived));
    case 'holiday.put':
    case 'holiday.delete': {
      const stored = config.holidays.find(({ id }) => id === data.id);
      if (!stored) return undefined;
      const { confirmed_at, ...holiday } = stored;
      return { ...holiday, confirmed: confirmed_at !== null };
    }
    case 'outlet_hours.put':
      // Nobody has said so yet: an outlet that never closes is news then.
      return outlet?.hours_set_at ? { outlet_id: outlet.id, hours: outlet.hours ?? [] } : undefined;
    case 'outlet_settings.put':
      return outlet ? { outlet_id: outlet.id, settings: outlet.settings } : undefined;
    case 'outlet_tax.put': {
      const stored = outlet?.tax.find(({ category_id }) => category_id === data.category_id);
      if (!stored) return undefined;
      const { bapenda_confirmed_at, ...tax } = stored;
      return { outlet_id: data.outlet_id, ...tax, bapenda_confirmed: bapenda_confirmed_at !== null };
    }
    case 'unit.put': {
      const unit = config.units.find(({ table_id }) => table_id === data.table_id);
      if (!unit) return undefined;
      const { table_id, kelas_id, image_key } = unit;
      return { table_id, kelas_id, ...('image_key' in data && { image_key }) };
    }
  }
}

const isSaved = (op: RentalConfigOp, base: RentalConfig) => {
  const stored = storedData(op, base);
  if (isRemoval(op)) return stored === undefined;
  return stored !== undefined && sameJson(stored, op.data);
};

const isRemoval = ({ op }: RentalConfigOp) => op.endsWith('.archive') || op === 'holiday.delete';

/** Adds operations. One that only says what is saved already leaves nothing to save. */
export function withOps(
  draft: ConfigDraft,
  ops: readonly RentalConfigOp[],
  base?: RentalConfig,
): ConfigDraft {
  const all = new Map(draft.ops);
  for (const op of ops) {
    if (base && isSaved(op, base)) all.delete(draftKey(op));
    else all.set(draftKey(op), op);
  }
  return { ...draft, ops: all };
}

/**
 * The draft over a configuration that somebody else has changed meanwhile: only what was edited here counts, field by
 * field. What they have removed stays removed.
 */
export function rebased(draft: ConfigDraft, from: RentalConfig, to: RentalConfig): ConfigDraft {
  if (from === to || isEmptyDraft(draft)) return draft;
  const ops = [...draft.ops.values()].flatMap((op): RentalConfigOp[] => {
    const was = storedData(op, from);
    const is = storedData(op, to);
    if (isRemoval(op) || !was) return [op];
    if (!is) return [];
    return [{ ...op, data: merged(was, op.data, is) } as RentalConfigOp];
  });
  const codes = new Map(to.units.map(({ table_id, code }) => [table_id, code]));
  return {
    ...withOps(NO_CHANGES, ops, to),
    tables: new Map([...draft.tables].filter(([id, { code }]) => codes.get(id) !== code)),
  };
}

/** What was edited from `was` to `mine`, over what now stands there. */
function merged(was: unknown, mine: unknown, theirs: unknown): unknown {
  if (sameJson(was, mine)) return theirs;
  if (sameJson(was, theirs) || !isObject(was) || !isObject(mine) || !isObject(theirs)) return mine;
  if (Array.isArray(mine)) {
    const isSameList = [was, theirs].every((list) => Array.isArray(list) && list.length === mine.length);
    return isSameList ? mine.map((each, at) => merged(was[at], each, theirs[at])) : mine;
  }
  const fields = new Set([...Object.keys(theirs), ...Object.keys(mine)]);
  return Object.fromEntries(
    [...fields].map((field) => [field, merged(was[field], mine[field], theirs[field])]),
  );
}

const isObject = (value: unknown): value is Record<string | number, unknown> =>
  typeof value === 'object' && value !== null;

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
