import { createHash } from 'node:crypto';
import { CatalogItem, type CatalogItemList } from '@meradin/wire/catalog/items';
import type { BusinessCall } from '../core/call.ts';
import { cursorAt, sinceCursor } from '../core/store/cursors.ts';
import { businessDefaults, catalogItems, withoutCosts } from './catalogItems.ts';
import { items } from './itemRows.ts';

const TOLD = createHash('sha1').update(JSON.stringify(CatalogItem)).digest('base64url');
/** Later than all times. */
const EVER = '~';

/**
 * A till that has the list asks only for what changed. Its cursor also names what all items depend on, such as
 * whether the reader may see costs, and what the program tells of an item: when that is different now, the till gets
 * everything.
 */
export function listItems(call: BusinessCall, cursor = ''): CatalogItemList {
  const { db, tenantId, can, settings } = call;
  const seesCosts = can('report.sales.view');
  const defaults = businessDefaults(db, settings.url);
  const basis = createHash('sha1')
    .update(JSON.stringify([tenantId, defaults, seesCosts, TOLD]))
    .digest('base64url');
  const newestBefore = (time: string) => {
    const query = 'SELECT MAX(updated_at) AS at, COUNT(*) AS total FROM items WHERE updated_at < :time';
    const [newest] = db.select<{ at: string | null; total: number }>(query, { time });
    return { at: newest?.at ?? '', total: newest?.total ?? 0 };
  };
  const { at, total } = newestBefore(EVER);

  const changedSince = (time: string): CatalogItem[] => {
    if (time === at) return [];
    const ids = () => db.select<{ id: string }>('SELECT id FROM items WHERE updated_at > :time', { time });
    const rows = db.list(items, time ? { id: ids().map(({ id }) => id) } : {});
    const list = catalogItems(db, rows, defaults);
    return seesCosts ? list : withoutCosts(list);
  };

  const since = cursor.endsWith(`~${basis}`)
    ? sinceCursor(db, cursor, (time) => newestBefore(time).at, true)
    : '';
  const is_partial = since !== '';
  return {
    items: is_partial ? changedSince(since) : wholeList(basis, at, total, changedSince),
    is_partial,
    cursor: `${cursorAt(db, at)}~${basis}`,
    total,
  };
}

/** The newest whole lists, since putting together thousands of items takes longer than a till should wait. */
const lists = new Map<string, { at: string; items: Map<string, CatalogItem> }>();
const MOST_LISTS = 8;

function wholeList(
  basis: string,
  at: string,
  total: number,
  changedSince: (time: string) => CatalogItem[],
): CatalogItem[] {
  const known = lists.get(basis) ?? { at: '', items: new Map() };
  for (const item of changedSince(known.at)) known.items.set(item.id, item);
  // What was deleted for good leaves no change behind.
  if (known.items.size !== total) known.items = new Map(changedSince('').map((item) => [item.id, item]));
  lists.delete(basis);
  lists.set(basis, { at, items: known.items });
  if (lists.size > MOST_LISTS) lists.delete(lists.keys().next().value!);
  return [...known.items.values()];
}
