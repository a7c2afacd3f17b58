import {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { table } from '../core/store/table.ts';
import { hasName } from './hasName.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

export const categories = table('categories', CatalogCategory);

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
      return db.update(categories, params.category_id, change);
    },
  );
});
