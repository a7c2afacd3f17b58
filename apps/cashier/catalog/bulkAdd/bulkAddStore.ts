import type { ImportRow } from '@meradin/wire/catalog/itemsImport';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { BULK_ADD_PREFIX } from '../../api/storage/keys';
import { createStore, useStore } from '../../platform/createStore';
import { type BulkField, type BulkRow, isEmptyRow, newBulkRow } from './bulkRows';

/** Rows that were sent together. Without an answer they are sent again as they were. */
export interface ImportBatch {
  batchId: string;
  keys: readonly string[];
  wire: readonly ImportRow[];
}

interface Kept {
  rows: readonly BulkRow[];
  categoryId: string;
  held: readonly ImportBatch[];
  /** By the row's key. */
  refusals: Readonly<Record<string, string>>;
}

export interface BulkAdd extends Kept {
  /** Where somebody types. */
  active: { key: string; field: BulkField } | null;
  /** What the last save made, until somebody goes on. */
  done: readonly string[] | null;
}

/** Null while nobody adds many goods. What is typed is kept on the device until it is saved. */
const bulkAdd = createStore<BulkAdd | null>(null);
export const getBulkAdd = bulkAdd.get;
export const useBulkAdd = () => useStore(bulkAdd);

const storageKey = () => BULK_ADD_PREFIX + (getActiveTenant() ?? '');

function stored(): Partial<Kept> {
  try {
    return JSON.parse(getStringSync(storageKey()) ?? '{}');
  } catch {
    return {};
  }
}

/** One empty row always waits at the end. */
const withRoom = (rows: readonly BulkRow[]): readonly BulkRow[] => {
  const last = rows.at(-1);
  return last && isEmptyRow(last) ? rows : [...rows, newBulkRow()];
};

export function openBulkAdd(): void {
  const { rows = [], categoryId = '', held = [], refusals = {} } = stored();
  const shown = withRoom(rows);
  const active = { key: shown.at(-1)!.key, field: 'name' } as const;
  bulkAdd.set({ rows: shown, categoryId, held, refusals, active, done: null });
}

export const closeBulkAdd = () => bulkAdd.set(null);

export const goTo = (active: BulkAdd['active']) => bulkAdd.set((now) => now && { ...now, active });

export function changeBulk(change: (now: BulkAdd) => Partial<BulkAdd>): void {
  const now = bulkAdd.get();
  if (!now) return;
  const next = { ...now, ...change(now) };
  const rows = withRoom(next.rows);
  bulkAdd.set({ ...next, rows });
  const typed = rows.filter((row) => !isEmptyRow(row));
  const { categoryId, held, refusals } = next;
  if (typed.length === 0) deleteSync(storageKey());
  else
    setStringSync(storageKey(), JSON.stringify({ rows: typed, categoryId, held, refusals } satisfies Kept));
}

/** A row that was refused gets another chance once it has changed. */
export const changeRow = (key: string, part: Partial<BulkRow>) =>
  changeBulk(({ rows, refusals }) => {
    const { [key]: _old, ...others } = refusals;
    return { rows: rows.map((row) => (row.key === key ? { ...row, ...part } : row)), refusals: others };
  });

export const removeRow = (key: string) =>
  changeBulk(({ rows, active }) => ({
    rows: rows.filter((row) => row.key !== key),
    active: active?.key === key ? null : active,
  }));
