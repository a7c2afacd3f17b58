/*
 * Compares three answers to the question which goods run short: the till's own rows, the server's
 * dashboard and the order proposed to suppliers. Random goods are written to the test server's
 * database, fetched through the till's caches and turned into rows by `stockRows`. Those rows are
 * the yardstick for the other two. One shop serves all runs, so each run has to refresh the
 * caches, empty the draft order and archive its goods.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orderItems, orders } from '../../server/src/bills/rows';
import { addItem, changeItem, itemVariants, outletChannels } from '../../server/src/catalog/itemRows';
import { someGoods } from '../../server/src/stock/goods.fixture';
import { bookCount, levelOf, stockLevels } from '../../server/src/stock/ledger';
import { recipeRows } from '../../server/src/stock/recipes/recipeRows';
import { aLine, anOrder, openTill } from '../../server/src/testing/bills';
import { invalidateItemsCache } from '../api/catalog/items';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { refreshInventoryLevelsCache } from '../api/stock/inventoryLevels';
import { getStockMap } from '../api/stock/stockMap';
import { refreshCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { chosenDelivery, deliveries, ORDER, proposeMissing } from './receive/deliveries';
import { isIn, stockRows } from './stockRows';

const server = await startTillServer();

/**
 * Missing and 0 are different cases here: `undefined` is stored as null further down, while 0 is
 * stored as a minimum.
 */
const minimum = fc.option(fc.integer({ min: 0, max: 16 }), { nil: undefined });
const goods = fc.record({
  sizes: fc.array(
    fc.record({ counted: fc.option(fc.integer({ min: -2, max: 12 })), minimum, kept: fc.nat(2) }),
    { minLength: 1, maxLength: 3 },
  ),
  minimum,
  about: fc.constantFrom(
    { kind: 'good' },
    { kind: 'good', is_sellable: false, base_unit_label: 'ml' },
    { kind: 'weight', weight_unit_label: 'kg', dual_unit: { label: 'ekor', nominal_qty_per_piece: '2' } },
    {
      kind: 'weight',
      weight_unit_label: 'kg',
      dual_unit: { label: 'ekor', low_stock_unit: 'piece', reorder_threshold_pieces: 3 },
    },
  ),
  /** Of what is weighed: how many there are. */
  pieces: fc.nat(6),
  /** The outlet doesn't sell it any more; the last of it may have left long ago. */
  isOff: fc.constantFrom(false, false, false, true),
  isOld: fc.boolean(),
  /** The kitchen makes it. */
  isMade: fc.constantFrom(false, false, true),
});

test('what the stock calls out or low is what the dashboard counts, and what suppliers are asked for', async () => {
  const { shop } = await openShop(server, { vertical: 'retail' });
  const { db, outlet } = shop;
  await saveCachedOutlets([outlet]);
  const till = await openTill(shop);
  const { id: sugar } = someGoods(shop, null);
  // The property is asynchronous, so the assertion has to be awaited; otherwise the test would end
  // before its runs do.
  await fc.assert(
    fc.asyncProperty(fc.array(goods, { minLength: 1, maxLength: 4 }), async (all) => {
      // Ids in the order of `all`, so that `made.indexOf(itemId)` leads back from a row to the
      // description it was made from.
      const made: string[] = [];
      for (const { sizes, minimum, about, pieces, isOff, isOld, isMade } of all) {
        // Numbered within the run, so no two of its goods share a name; the comparisons below go
        // by name alone.
        const name_localized = { 'id-ID': `Barang ${made.length}` };
        const common = {
          name_localized,
          unit_price_minor: 1_000,
          is_sellable: true,
          is_inventory_tracked: true,
        };
        // `about` is spread last so that it can overrule `common`: the goods kept in ml become
        // unsellable that way.
        const { id: item_id } = addItem(db, {
          ...common,
          reorder_threshold: minimum ?? null,
          ...about,
        } as never);
        made.push(item_id);
        if (isOff)
          db.insert(outletChannels, { item_id, outlet_id: outlet.id, channel: 'dine_in', is_active: false });
        for (const { counted, minimum: own, kept } of sizes) {
          const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 1_000 });
          const shelf = { outlet_id: outlet.id, item_variant_id };
          // Null means that nobody ever counted this size, which differs from a count of 0. No
          // count is booked then.
          if (counted !== null) bookCount(db, { ...shelf, counted, at: new Date().toISOString() });
          if (kept > 0) {
            // Goods kept for a customer: an ordinary order is posted first, then its row and its
            // line are changed directly in the database to a held drop-off.
            const line = aLine({ item_id, item_variant_id, is_open_item: false, quantity: kept });
            const { order_id } = (await till.post('/v1/orders', anOrder(outlet.id, { lines: [line] }))).body;
            db.update(orders, order_id, { titipan: 'dropoff' });
            db.update(orderItems, db.first(orderItems, { order_id })!.id, { kitchen_state: 'held' });
          }
          if (isMade)
            db.insert(recipeRows, {
              parent_variant_id: item_variant_id,
              component_item_variant_id: sugar,
              quantity: '1',
            });
          // Looked up only after the count and the order, as either may have changed it. A size
          // without a level has nothing to update and is skipped.
          const level = levelOf(db, shelf);
          if (!level) continue;
          db.update(stockLevels, level.id, {
            variant_min_stock: own ?? null,
            ...('dual_unit' in about && { pieces }),
            ...(isOld && { last_movement_at: '2020-01-01T00:00:00.000Z' }),
          });
        }
      }

      // The till would otherwise go on with the catalog and levels of the run before. Both are
      // needed before `stockRows` can join them.
      invalidateItemsCache();
      await refreshCatalog();
      await refreshInventoryLevelsCache(outlet.id);
      const items = made.map((id) => getCatalog().knownItemsById.get(id)!);
      const rows = stockRows(items, getStockMap(outlet.id), 'id-ID');
      const short = rows.filter((row) => isIn(row, 'short'));

      const { stock } = (await shop.owner.get('/v1/dashboard/attention')).body;
      // The draft outlives a run, so lines proposed for earlier goods would still be in it.
      deliveries.set({ chosen: ORDER, all: new Map() });
      proposeMissing(rows, []);
      const asked = new Set(chosenDelivery(deliveries.get()).lines.map(({ variantId }) => variantId));
      // One size asked for is enough: an item with three sizes, of which one is low, counts once,
      // just as it is one row.
      const asksFor = rows.filter(({ sizes }) => sizes.some(({ variantId }) => asked.has(variantId)));
      const names = (of: { name: string }[]) => of.map(({ name }) => name).sort();
      // What the kitchen makes by a recipe may be short, but no supplier is asked for it.
      const bought = short.filter(({ itemId }) => !all[made.indexOf(itemId)]!.isMade);
      const isOut = short.filter((row) => row.class === 'out').length;
      // Comes before the expectations, so that a run that fails also takes its goods out of the
      // next run's dashboard, including while fast-check shrinks the example.
      for (const id of made) changeItem(db, id, { archived_at: new Date().toISOString() });

      expect(stock.rows.map((row: { item_name: string }) => row.item_name).sort()).toEqual(names(short));
      // The server tells negative from empty, the till calls both `out`. With four short rows,
      // three of them out, the server's first two figures must add up to 3 and `low` must be 1.
      expect([stock.negative + stock.out, stock.low]).toEqual([isOut, short.length - isOut]);
      expect(names(asksFor)).toEqual(names(bought));
    }),
    { numRuns: 60 },
  );
});
