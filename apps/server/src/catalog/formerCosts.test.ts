import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { Store } from '../core/store/store.ts';
import { type ItemRow, items, itemVariants, type VariantRow } from './itemRows.ts';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'costs-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('after the update, tills hear of the costs that were typed, and forget those of before', () => {
  const file = join(folder, 'old.db');
  const before = new Store(file);
  const was = before.business('a');
  const updated_at = '2026-01-01T10:00:00.000Z';
  const costs = {
    exact: [3, 2_500_000],
    typed: [20, 2_500_000],
    whole: [20, null],
    sized: [20, null],
  } as const;
  for (const [id, [unit_cost_minor, unit_cost_micros]] of Object.entries(costs)) {
    was.insert(items, { id, unit_cost_minor, unit_cost_micros, updated_at } as ItemRow);
    const micros = id === 'sized' ? 7_000_000 : unit_cost_micros;
    was.insert(itemVariants, { id, item_id: id, unit_cost_minor, unit_cost_micros: micros } as VariantRow);
  }
  before.close();
  const sql = new DatabaseSync(file);
  sql.exec("DELETE FROM core_schema WHERE name = 'version' OR name LIKE 'step items:%'");
  sql.close();

  const store = new Store(file);
  const db = store.business('a');
  const changed = db.list(items).filter((item) => item.updated_at > updated_at);
  expect(changed.map(({ id }) => id)).toEqual(['typed', 'sized']);
  for (const rows of [db.list(items), db.list(itemVariants)])
    expect(rows.flatMap(({ id, unit_cost_micros }) => (unit_cost_micros ? id : []))).toEqual(['exact']);
  store.close();
});
