/*
 * Turns the ready rows of a bulk add into batches and sends them one after another. Batches still
 * held from an earlier run go first, under the batch id they already have. The store changes
 * around each request: a batch is held before it goes out, and let go once an answer comes or the
 * failure rules out that it landed. Saved rows then leave the store and refused ones get a code.
 * The catalog is refreshed once, after the last batch, if anything was saved.
 */
import type { ImportRow } from '@meradin/wire/catalog/itemsImport';
import { importItems, mayHaveLanded } from '../../api/catalog/itemsImport';
import { isNetworkFailure } from '../../api/http/errors';
import { newClientEventId } from '../../api/write/clientEventId';
import { refreshCatalogCache } from '../catalogStore';
import { type BulkAdd, changeBulk, getBulkAdd, type ImportBatch } from './bulkAddStore';
import type { BulkRow, BulkRowState } from './bulkRows';

/** The most that the server takes in one go. */
const MOST_ROWS = 500;

export function buildBatches(
  rows: readonly BulkRow[],
  states: readonly BulkRowState[],
  about: { categoryId: string; setsCosts: boolean },
): ImportBatch[] {
  // States belong to rows by position, so both lists must have the same order. A row without a
  // state is left out.
  const ready = rows.filter((_, at) => states[at]?.kind === 'ready');
  // With 1,200 ready rows this makes batches of 500, 500 and 200; with none ready it makes no
  // batch.
  return Array.from({ length: Math.ceil(ready.length / MOST_ROWS) }, (_, batch) => {
    const part = ready.slice(batch * MOST_ROWS, (batch + 1) * MOST_ROWS);
    const wire = part.map((row, at): ImportRow => {
      const barcode = row.barcode.trim();
      return {
        line_number: at + 1,
        name_id: row.name.trim(),
        price_minor: Number(row.price),
        ...(row.isPerKg ? { kind: 'weight', weight_unit_label: 'kg' } : { kind: 'good' }),
        is_inventory_tracked: true,
        ...(about.categoryId && { category_id: about.categoryId }),
        ...(barcode && { barcode }),
        ...(about.setsCosts && row.cost && { unit_cost_minor: Number(row.cost) }),
      };
    });
    return { batchId: newClientEventId(), keys: part.map(({ key }) => key), wire };
  });
}

/**
 * Sends what is ready, and first what got no answer before. Answers what went wrong. A
 * batch counts as sent before it is: an app that dies meanwhile finds its rows locked.
 */
export async function saveBulk(states: readonly BulkRowState[], setsCosts: boolean): Promise<unknown> {
  const now = getBulkAdd();
  if (!now) return null;
  const saved = new Set<string>();
  // Keeps the latest failure only. Rows that an answer refuses don't count here: they go to
  // refusals.
  let error: unknown = null;
  const batches = [...now.held, ...buildBatches(now.rows, states, { ...now, setsCosts })];
  for (const batch of batches) {
    // Takes the batch out by its id, so one that is sent again replaces its held entry instead of
    // doubling it.
    const others = (held: BulkAdd['held']) => held.filter(({ batchId }) => batchId !== batch.batchId);
    changeBulk(({ held }) => ({ held: [...others(held), batch] }));
    try {
      const { results } = await importItems(batch.wire, batch.batchId);
      const keyOf = (line: number) => batch.keys[line - 1] ?? '';
      const done = new Set(
        results.filter(({ status }) => status === 'ok').map((row) => keyOf(row.line_number)),
      );
      const refused = results.flatMap(({ status, line_number, codes = [] }) =>
        status === 'error' ? [[keyOf(line_number), codes[0] ?? 'other'] as const] : [],
      );
      for (const key of done) saved.add(key);
      changeBulk(({ rows, held, refusals }) => ({
        rows: rows.filter(({ key }) => !done.has(key)),
        held: others(held),
        refusals: { ...refusals, ...Object.fromEntries(refused) },
      }));
    } catch (failure) {
      error = failure;
      // A batch that may have landed stays held, and the next run sends it under the same id.
      if (!mayHaveLanded(failure)) changeBulk(({ held }) => ({ held: others(held) }));
      // Without a connection the others would wait for nothing, one after another.
      if (isNetworkFailure(failure)) break;
    }
  }
  if (saved.size > 0) {
    // The names come from the snapshot taken at the start, as the saved rows have left the store
    // by now.
    const names = now.rows.filter(({ key }) => saved.has(key)).map(({ name }) => name.trim());
    changeBulk(() => ({ done: names }));
    await refreshCatalogCache();
  }
  return error;
}
