import { CatalogItemList } from '@meradin/wire/items';
import { catalogItems, withoutCosts } from './catalogItems.ts';
import { resource } from './core/resource.ts';
import { items } from './itemRows.ts';

export const itemRoutes = resource('items', (route) => {
  route.get('/v1/items', { answer: CatalogItemList }, ({ db, can, settings }) => {
    const list = catalogItems(db, db.list(items), settings.url);
    return { items: can('report.sales.view') ? list : withoutCosts(list) };
  });
});
