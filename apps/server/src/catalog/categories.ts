import { resolveStation, type StationCategory, stationKey } from '@meradin/domain/kitchen/station';
import {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { hasName } from './hasName.ts';
import { changeItem, type ItemRow, items } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

export const categories = table('categories', CatalogCategory);

/** Where a category has its dishes made, also after it was removed. */
function stationIn(db: Db, id: string): string {
  const tree = new Map(db.list(categories).map((each) => [each.id, each]));
  const { archived_at: _archived, ...category } = db.get(categories, id);
  return resolveStation('', id, new Map<string, StationCategory>(tree).set(id, category));
}

/** Takes a category off the menu, or brings it back. What stood in it is made where it always was. */
export function archiveCategory(db: Db, id: string, archived_at: string | null): void {
  if (Boolean(db.get(categories, id).archived_at) === Boolean(archived_at)) return;
  db.update(categories, id, { archived_at });
  const station = stationIn(db, id);
  if (!station) return;
  // What the category says again needn't be said twice.
  const follows = ({ kitchen_station: own }: { kitchen_station?: string | null }) =>
    archived_at ? !own?.trim() : stationKey(own) === stationKey(station);
  const kitchen_station = archived_at ? station : null;
  for (const item of db.list(items, { category_id: id }).filter(follows)) {
    changeItem(db, item.id, { kitchen_station });
  }
  for (const below of db.list(categories, { parent_id: id }).filter(follows)) {
    db.update(categories, below.id, { kitchen_station });
  }
}

/** Of a dish that moves out of a removed category: the station that it had only from there stays behind. */
export function leaveCategory(
  db: Db,
  { category_id: from, kitchen_station }: ItemRow,
  to: string | null | undefined,
): { kitchen_station?: null } {
  if (!from || !to || to === from || !db.find(categories, from)?.archived_at) return {};
  const station = stationIn(db, from);
  return station && stationKey(kitchen_station) === stationKey(station) ? { kitchen_station: null } : {};
}

const who: Callers = { can: 'menu.item.edit' };

export const categoryRoutes = menuRoutes('categories', (route) => {
  route.get('/v1/categories', { who: readsMenu, answer: CatalogCategoryList }, ({ db }) => ({
    categories: db.list(categories, {}, { order: 'display_order' }),
  }));

  route.post('/v1/categories', { who, body: NewCategory, answer: CatalogCategory }, ({ db, body }) => {
    if (!hasName(body.name_localized)) refuse(422, 'name_missing');
    if (body.parent_id) db.get(categories, body.parent_id);
    const last = db.first(categories, {}, { order: '-display_order' });
    return db.insert(categories, { display_order: (last?.display_order ?? 0) + 1, ...body });
  });

  route.patch(
    '/v1/categories/:category_id',
    { who, body: CategoryChange, answer: CatalogCategory },
    ({ db, body, params, now }) => {
      if (body.name_localized && !hasName(body.name_localized)) refuse(422, 'name_missing');
      if (body.parent_id) db.get(categories, body.parent_id);
      // A till's clock may be wrong.
      const change = body.archived_at ? { ...body, archived_at: now } : body;
      const { id } = db.get(categories, params.category_id);
      if (change.archived_at !== undefined) archiveCategory(db, id, change.archived_at);
      return db.update(categories, id, change);
    },
  );
});
