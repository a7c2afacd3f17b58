import { createHash } from 'node:crypto';
import type { CatalogItem, CatalogItemList } from '@meradin/wire/catalog/items';
import type { BusinessCall } from '../core/call.ts';
import { businessDefaults, catalogItems, withoutCosts } from './catalogItems.ts';
import { items } from './itemRows.ts';

/**
 * A till that has the list asks only for what changed. Its cursor also names what all items depend on, such as
 * whether the reader may see costs: when that is different now, the till gets everything.
 */
export function listItems(call: BusinessCall, cursor = ''): CatalogItemList {
  const { db, tenantId, can, settings } = call;
  const seesCosts = can('report.sales.view');
  const defaults = businessDefaults(db, settings.url);
  const basis = createHash('sha1')
    .update(JSON.stringify([tenantId, defaults, seesCosts]))
    .digest('base64url');
  const [newest] = db.select<{ at: string | null; total: number }>(
    'SELECT MAX(updated_at) AS at, COUNT(*) AS total FROM items',
  );
  const { at, total } = { at: newest?.at ?? '', total: newest?.total ?? 0 };

  const changedSince = (time: string): CatalogItem[] => {
    if (time === at) return [];
    const ids = () => db.select<{ id: string }>('SELECT id FROM items WHERE updated_at > :time', { time });
    const rows = db.list(items, time ? { id: ids().map(({ id }) => id) } : {});
    const list = catalogItems(db, rows, defaults);
    return seesCosts ? list : withoutCosts(list);
  };

  const [since = '', knownBasis] = cursor.split('~');
  const is_partial = knownBasis === basis;
  return {
    items: is_partial ? changedSince(since) : wholeList(basis, at, total, changedSince),
    is_partial,
    cursor: `${at}~${basis}`,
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
