import { createHash } from 'node:crypto';
import { CatalogItemList, CatalogItemQuery } from '@meradin/wire/items';
import { businessDefaults, catalogItems, withoutCosts } from './catalogItems.ts';
import type { BusinessCall } from './core/call.ts';
import { resource } from './core/resource.ts';
import { type ItemRow, items } from './itemRows.ts';

export const itemRoutes = resource('items', (route) => {
  route.get('/v1/items', { query: CatalogItemQuery, answer: CatalogItemList }, (call) =>
    listItems(call, call.query.changed_since),
  );
});

/**
 * A till that has the list asks only for what changed. Its cursor also names what all items depend on, such as
 * whether the reader may see costs: when that is different now, the till gets everything.
 */
function listItems(call: BusinessCall, cursor = ''): CatalogItemList {
  const { db, can, settings } = call;
  const seesCosts = can('report.sales.view');
  const defaults = businessDefaults(db, settings.url);
  const basis = createHash('sha1')
    .update(JSON.stringify([defaults, seesCosts]))
    .digest('base64url');
  const [latest] = db.select<{ at: string | null; total: number }>(
    'SELECT MAX(updated_at) AS at, COUNT(*) AS total FROM items',
  );
  const [since, knownBasis] = cursor.split('~');
  const is_partial = knownBasis === basis;
  const rows = is_partial ? changedSince(call, since!) : db.list(items);
  const list = catalogItems(db, rows, defaults);
  return {
    items: seesCosts ? list : withoutCosts(list),
    is_partial,
    cursor: `${latest?.at ?? ''}~${basis}`,
    total: latest?.total ?? 0,
  };
}

function changedSince({ db }: BusinessCall, time: string): ItemRow[] {
  const changed = db.select<{ id: string }>('SELECT id FROM items WHERE updated_at > :time', { time });
  return changed.length === 0 ? [] : db.list(items, { id: changed.map(({ id }) => id) });
}
