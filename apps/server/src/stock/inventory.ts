import { InventoryLevelList, InventoryLevelQuery } from '@meradin/wire/stock/inventory';
import { latestWrites } from '../core/repeats.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { levelsOf } from './levels.ts';

export const inventoryRoutes = resource('inventory', (route) => {
  route.get(
    '/v1/inventory/levels',
    {
      who: { everybody: 'Tiles say how many are left.' },
      query: InventoryLevelQuery,
      answer: InventoryLevelList,
    },
    ({ db, query, can }) => {
      db.get(outlets, query.outlet_id);
      return { ...levelsOf(db, query, can('report.sales.view')), taken_writes: latestWrites(db) };
    },
  );
});
