import {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

export const categories = table('categories', CatalogCategory);

const needs = 'menu.item.edit';

export const categoryRoutes = resource('categories', (route) => {
  route.get('/v1/categories', { answer: CatalogCategoryList }, ({ db }) => ({
    categories: db.list(categories, {}, { order: 'display_order' }),
  }));

  route.post('/v1/categories', { body: NewCategory, answer: CatalogCategory, needs }, ({ db, body }) => {
    if (body.parent_id) db.get(categories, body.parent_id);
    const last = db.first(categories, {}, { order: '-display_order' });
    return db.insert(categories, { display_order: (last?.display_order ?? 0) + 1, ...body });
  });

  route.patch(
    '/v1/categories/:id',
    { body: CategoryChange, answer: CatalogCategory, needs },
    ({ db, body, params }) => {
      if (body.parent_id) db.get(categories, body.parent_id);
      return db.update(categories, params.id, body);
    },
  );
});
