/*
 * Checks with random dishes that the till, the table's book, the QR page and the web shop agree on
 * price and availability. Each run writes a dish to the server's database, reloads the till's
 * caches, and takes the till's own answers as the measure for the rest. The two web paths are
 * asked for a basket, while the book is read and priced with the page's own function. The order
 * matters: rows first, then caches, then comparisons.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  changeItem,
  channelPrices,
  itemVariants,
  outletChannels,
  qtyPriceTiers,
} from '../../server/src/catalog/itemRows';
import { outlets } from '../../server/src/outlet/outlets';
import { stockLevels } from '../../server/src/stock/ledger';
import { openTill } from '../../server/src/testing/bills';
import { invalidateItemsCache } from '../api/catalog/items';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { refreshInventoryLevelsCache } from '../api/stock/inventoryLevels';
import { repriced } from '../cart/changeOrder';
import { newLine, type Priced } from '../cart/newLine';
import { whenStockAllows } from '../cart/stockGuard';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { refreshCatalog } from '../catalog/catalogStore';
import { projectCatalog } from '../catalog/projectCatalog';
import { getCatalog } from '../catalog/useCatalog';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { type Dish, unitPriceOf } from './page/basket';
import { readTillBook } from './readTillBook';

const server = await startTillServer();
/** A Wednesday noon in Jakarta. */
const NOON = new Date('2026-07-15T05:00:00Z');
// Only Date is faked. Real timers must go on running, because the test talks to a running server.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: NOON });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Whole thousands, from 1000 to 90000.
 */
const price = fc.integer({ min: 1, max: 90 }).map((thousands) => thousands * 1_000);
const channel = fc.constantFrom('dine_in' as const, 'takeaway' as const);
/**
 * Gives undefined where there is no value, as the checks below expect, and not the library's usual
 * null.
 */
const maybe = <Value>(value: fc.Arbitrary<Value>) => fc.option(value, { nil: undefined });
/**
 * The ranges overlap on purpose of the comparisons: quantities of 1 to 6 fall on both sides of
 * tier minimums of 2 to 5 and of a stock of 0 to 6. At noon the first of the two time windows has
 * closed and the second is open. Repeated constants make the plain case more frequent, so that
 * most prices do get compared.
 */
const aDish = fc.record({
  sizes: fc.array(price, { minLength: 1, maxLength: 3 }),
  own: fc.array(
    fc.record({
      channel,
      size: maybe(fc.nat(2)),
      rule: fc.oneof(
        price.map((price_minor) => ({ mode: 'fixed' as const, price_minor })),
        fc
          .integer({ min: -5_000, max: 9_000 })
          .map((markup_minor) => ({ mode: 'markup_minor' as const, markup_minor })),
        fc.constantFrom({ mode: 'markup_pct' as const, markup_pct: '12.5' }),
      ),
    }),
    { maxLength: 3 },
  ),
  tiers: fc.array(
    fc.record({ size: fc.nat(2), channel: maybe(channel), min_qty: fc.integer({ min: 2, max: 5 }), price }),
    { maxLength: 3 },
  ),
  off: fc.subarray(['dine_in', 'takeaway'] as const),
  hours: maybe(fc.constantFrom(['06:00', '11:00'], ['11:30', '15:00'])),
  left: maybe(fc.integer({ min: 0, max: 6 })),
  quantity: fc.integer({ min: 1, max: 6 }),
  /** Somebody has to weigh it, or to say what it costs. */
  byStaff: fc.constantFrom({}, {}, {}, { kind: 'weight' }, { price_is_minimum: true }),
  isSellable: fc.constantFrom(true, true, true, false),
  isOut: fc.constantFrom(false, false, false, true),
});

test('a dish costs the same, and can be had or not without a question, at the till, on the lent tablet, by the code and on the web', async () => {
  // The offset of 420 minutes turns 05:00 UTC into 12:00. Without rounding, an amount can be
  // compared with unit price times quantity.
  const { shop } = await openShop(server, {
    rounding_strategy: 'none',
    pay_mode: 'order_first',
    utc_offset_min: 420,
  });
  const { db, outlet } = shop;
  await openTill(shop);
  const { id: table_id } = (await shop.owner.post('/v1/tables', { outlet_id: outlet.id, code: 'T1' })).body;
  const code = { client_event_id: crypto.randomUUID(), outlet_id: outlet.id, mode: 'self_order', table_id };
  const { token } = (await shop.owner.post('/v1/qr-codes', code)).body.qr_code;

  // All runs share one shop, so dishes pile up in it, and each run looks for its own by id.
  await fc.assert(
    fc.asyncProperty(aDish, fc.boolean(), async (dish, oversell) => {
      const modules = oversell ? ['jual_melebihi_stok'] : [];
      db.update(outlets, outlet.id, { modules });
      // The till keeps its own copy of the outlet, which has to name the same modules as the
      // server's row.
      await saveCachedOutlets([{ ...outlet, modules }]);
      const made = await shop.owner.post('/v1/items', {
        name_localized: { 'id-ID': crypto.randomUUID() },
        kind: 'menu_item',
        unit_price_minor: dish.sizes[0],
        is_inventory_tracked: dish.left !== undefined,
        ...dish.byStaff,
      });
      const item_id: string = made.body.item.id;
      // Creating the item already made its first size, at the first price. Only the others are
      // inserted here.
      const sizes = [
        made.body.item.variants[0].id,
        ...dish.sizes
          .slice(1)
          .map((unit_price_minor) => db.insert(itemVariants, { item_id, unit_price_minor }).id),
      ] as [string, ...string[]];
      // Wraps around, since a rule may name a size that the dish lacks: index 2 of two sizes means
      // the first.
      const sizeAt = (at: number) => sizes[at % sizes.length]!;
      for (const { channel, size, rule } of dish.own) {
        // Without a size the rule is stored for the item as a whole.
        const variant_id = size === undefined ? undefined : sizeAt(size);
        db.insert(channelPrices, { item_id, channel, is_active: true, variant_id, ...rule });
      }
      // The drawn size and price are taken out and stored under the columns' names; channel and
      // minimum quantity pass through as they are.
      for (const { size, price: unit_price_minor, ...tier } of dish.tiers) {
        db.insert(qtyPriceTiers, {
          item_id,
          item_variant_id: sizeAt(size),
          is_active: true,
          unit_price_minor,
          ...tier,
        });
      }
      // Only channels that are switched off get a row.
      for (const channel of dish.off) {
        db.insert(outletChannels, { item_id, outlet_id: outlet.id, channel, is_active: false });
      }
      const [starts_at, ends_at] = dish.hours ?? [];
      // Day 3 is the Wednesday of NOON. Without hours the list is empty.
      const hours = starts_at && ends_at ? [{ day_of_week: 3, starts_at, ends_at }] : [];
      changeItem(db, item_id, {
        availability_windows: hours,
        is_sellable: dish.isSellable,
        ...(dish.isOut && { temp_out_until: '2026-07-16T00:00:00Z' }),
      });
      // Zero is a stock too, so the check is for undefined. Only the first size gets a level, and
      // that is the one ordered below.
      if (dish.left !== undefined) {
        const level = {
          outlet_id: outlet.id,
          item_variant_id: sizes[0],
          quantity: String(dish.left),
          last_movement_at: null,
        };
        db.insert(stockLevels, level);
      }

      // The rows above went straight into the database, which the till's caches don't notice. They
      // have to be renewed before the item is read.
      invalidateItemsCache();
      await refreshCatalog();
      await refreshInventoryLevelsCache(outlet.id);
      const item = getCatalog().knownItemsById.get(item_id)!;
      const [size_id] = sizes;
      const { quantity } = dish;
      // A single size is passed as no variant, just as the book lists sizes only from two upwards.
      const variant = sizes.length > 1 ? item.variants!.find(({ id }) => id === size_id) : undefined;
      // The till's price for one piece at the drawn quantity, so that tiers can count.
      const atTill = (orderType: Priced['orderType']) => {
        const priced: Priced = { orderType, platform: null };
        const choice = { qty: quantity, ...(variant && { variant }) };
        return repriced(newLine(item, choice, priced, 'id-ID'), item, priced).price;
      };
      // Projects a catalog of this one item; no product left means that the channel doesn't show
      // it.
      const isShown = (channel: 'dine_in' | 'takeaway') =>
        projectCatalog(buildCatalogMaps([item], []), 'id-ID', {
          outletId: outlet.id,
          utcOffsetMin: 420,
          channel,
        }).products.length > 0;
      // Three left and four wanted is too few, unless the shop oversells or the dish isn't
      // tracked.
      const isLeft = oversell || dish.left === undefined || dish.left >= quantity;
      const isOrderedAlone = Object.keys(dish.byStaff).length === 0;
      if (isOrderedAlone) {
        // The callback does nothing, since only the answer matters here.
        const isAdded = await whenStockAllows({ item, sizeId: variant?.id, adding: quantity }, () => {});
        expect(isAdded).toBe(isLeft);
      }

      const lines = [{ item_id, size_id, option_ids: [], quantity }];
      const ask = async (path: string) => (await server.nobody.post(`${path}/basket`, { lines })).body;
      // The order type is spelled 'dinein' and the channel 'dine_in', so each path names both.
      for (const [path, orderType, isOn] of [
        [`/m/qr/${token}`, 'dinein', isShown('dine_in')],
        [`/pesan/${outlet.id}`, 'takeaway', isShown('takeaway')],
      ] as const) {
        const answer = await ask(path);
        // The order of the cases counts: a dish that is hidden or needs staff gets the first
        // message even if it is also sold out. Otherwise 3 pieces at 12000 must come back as the
        // formatted 36000.
        if (!isOn || !isOrderedAlone) expect(answer.trouble).toMatch(/berubah/);
        else if (!isLeft || dish.isOut) expect(answer.trouble).toMatch(/habis|tinggal/);
        else expect(answer.lines[0].amount).toBe(formatNumber(atTill(orderType) * quantity));
      }

      const book = await readTillBook({ withOrder: true });
      const page = book?.sections
        .flatMap((section) => section.items)
        .find(({ id }) => id === item_id) as Dish;
      // The book is for guests at a table, so the dine-in channel alone decides whether the dish
      // is in it.
      expect(page !== undefined).toBe(isShown('dine_in'));
      if (!page) return;
      expect(page.orderable).toBe(isOrderedAlone);
      // A weighed dish has no price in the book, so there is nothing to compare for one that needs
      // staff.
      if (!isOrderedAlone) return;
      const line = { itemId: item_id, variantId: variant?.id, qty: quantity, modifierIds: [] };
      expect(unitPriceOf(page, line)).toBe(atTill('dinein'));
      // The mark may stand on the dish or on the ordered size. Without variants this can be
      // undefined, hence the strict comparison below.
      const soldOut = page.soldOut || page.variants?.some(({ id, soldOut }) => id === size_id && soldOut);
      // Unlike the basket, the book knows no quantity: with 2 left and 4 wanted the basket
      // refuses, but the dish isn't marked as sold out.
      expect(soldOut === true).toBe(dish.isOut || (!oversell && dish.left === 0));
    }),
    { numRuns: 60 },
  );
});
