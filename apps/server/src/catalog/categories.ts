import {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import type { Callers } from '../core/callers.ts';
import { table } from '../core/store/table.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

export const categories = table('categories', CatalogCategory);

const who: Callers = { can: 'menu.item.edit' };

export const categoryRoutes = menuRoutes('categories', (route) => {
  route.get('/v1/categories', { who: readsMenu, answer: CatalogCategoryList }, ({ db }) => ({
    categories: db.list(categories, {}, { order: 'display_order' }),
  }));

  route.post('/v1/categories', { who, body: NewCategory, answer: CatalogCategory }, ({ db, body }) => {
    if (body.parent_id) db.get(categories, body.parent_id);
    const last = db.first(categories, {}, { order: '-display_order' });
    return db.insert(categories, { display_order: (last?.display_order ?? 0) + 1, ...body });
  });

  route.patch(
    '/v1/categories/:category_id',
    { who, body: CategoryChange, answer: CatalogCategory },
    ({ db, body, params }) => {
      if (body.parent_id) db.get(categories, body.parent_id);
      return db.update(categories, params.category_id, body);
    },
  );
});
