/*
 * Orders the same random dishes through four doors and compares the bills. The QR page and the
 * lent tablet have to match a dine-in bill keyed at the till, the web order a takeaway bill keyed
 * there. Each run builds new dishes with their prices, sizes, options and charges, then sends them
 * through the doors in turn. All runs share one server, shop and set of tables, so every bill is
 * closed once it is read.
 */
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../server/src/bills/rows';
import { figuresOfBill } from '../../server/src/bills/workedOut';
import {
  changeItem,
  channelPrices,
  itemModifierGroups,
  itemVariants,
  modifierGroups,
  modifiers,
  qtyPriceTiers,
} from '../../server/src/catalog/itemRows';
import { attempts } from '../../server/src/core/attempts';
import { siteRequests } from '../../server/src/guests/siteRows';
import { outlets } from '../../server/src/outlet/outlets';
import { openTill } from '../../server/src/testing/bills';
import { invalidateItemsCache } from '../api/catalog/items';
import { acceptSiteOrder } from '../api/guests/siteRequests';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { kitchenRound } from '../bills/kitchenRound';
import { type Cart, emptyCart } from '../cart/cart';
import { repriced } from '../cart/changeOrder';
import { newLine, type Priced } from '../cart/newLine';
import { refreshCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';
import type { MenuBookView } from '../menuBook/BookPage';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { placeOrder } from './rounds/guestRounds';
import { beginRun, tableRun } from './run';

const server = await startTillServer();
/** A Wednesday noon in Jakarta. */
const NOON = new Date('2026-07-15T05:00:00Z');
beforeEach(() => {
  // Only the date stands still. Timers stay real, so that whatever waits on them in till and
  // server still finishes.
  vi.useFakeTimers({ toFake: ['Date'], now: NOON });
});
afterEach(() => {
  vi.useRealTimers();
});

const price = fc.integer({ min: 1, max: 90 }).map((thousands) => thousands * 1_000);
const percent = fc.constantFrom('0', '5', '7.5');
/**
 * `size` and `chosen` are raw numbers that the test later turns into a size and a set of options.
 * A quantity of at least 3 meets every minimum, and falls on both sides of a tier: 3 reaches one
 * from 2, but not one from 4.
 */
const aDish = fc.record({
  sizes: fc.array(fc.record({ price, isGone: fc.boolean() }), { minLength: 1, maxLength: 3 }),
  options: fc.array(fc.record({ price, ofSize: fc.option(price, { nil: undefined }) }), { maxLength: 3 }),
  own: fc.array(fc.record({ channel: fc.constantFrom('dine_in', 'takeaway'), price }), { maxLength: 2 }),
  tier: fc.option(fc.record({ min_qty: fc.integer({ min: 2, max: 4 }), price }), { nil: undefined }),
  minimum: fc.integer({ min: 0, max: 3 }),
  taxes: fc.record({
    apply_pb1: fc.boolean(),
    apply_service_charge: fc.boolean(),
    tax_inclusive_override: fc.boolean(),
  }),
  station: fc.constantFrom(undefined, 'Bar', 'Wok'),
  quantity: fc.integer({ min: 3, max: 6 }),
  size: fc.nat(2),
  chosen: fc.nat(7),
});

/**
 * One line of the order before a door gives it its own shape. `hasSizes` tells till and tablet
 * whether to name the size; the QR page and the web get `size_id` either way.
 */
interface Wanted {
  item_id: string;
  size_id: string;
  option_ids: string[];
  quantity: number;
  hasSizes: boolean;
}

test('what guests order by phone, on the web or on a lent tablet stands on the bill as if a cashier had keyed it', async () => {
  // 420 minutes are seven hours, which makes 05:00 UTC twelve o'clock in this shop.
  const { shop } = await openShop(server, { utc_offset_min: 420, pay_mode: 'order_first' });
  const { db, outlet } = shop;
  await openTill(shop);
  const tableOf = async (code: string) => ({
    code,
    id: (await shop.owner.post('/v1/tables', { outlet_id: outlet.id, code })).body.id as string,
  });
  // A table for each dine-in door, T1 for the phone, T2 for the till and T3 for the tablet, so
  // that no order lands on another's bill.
  const [one, two, three] = [await tableOf('T1'), await tableOf('T2'), await tableOf('T3')];
  const code = {
    client_event_id: crypto.randomUUID(),
    outlet_id: outlet.id,
    mode: 'self_order',
    table_id: one.id,
  };
  const { token } = (await shop.owner.post('/v1/qr-codes', code)).body.qr_code;

  /** What no door changes. */
  const standing = (order_id: string) => {
    const bill = db.get(orders, order_id);
    // Takes away ids, times and the kitchen name, which may differ between equal orders. What is
    // left has to match, so a field added to the lines is compared unless it is named here.
    const lines = db.list(orderItems, { order_id }).map((line) => {
      const {
        id: _i,
        order_id: _o,
        local_id: _l,
        batch_id: _b,
        batch_sent_at: _s,
        stock_line_id: _t,
        ordered_ago_s: _a,
        kitchen_name: _k,
        ...rest
      } = line;
      // The round trip drops undefined fields and leaves plain data to compare.
      return JSON.parse(JSON.stringify(rest));
    });
    // The next run uses the same tables. An open bill left on T1 could be taken for that run's
    // phone order.
    db.update(orders, order_id, { status: 'closed' });
    return { lines, figures: figuresOfBill(db, bill) };
  };

  await fc.assert(
    fc.asyncProperty(
      fc.array(aDish, { minLength: 1, maxLength: 2 }),
      fc.record({
        default_service_charge_pct: percent,
        pb1_rate: fc.constantFrom('0', '10'),
        uses_kds: fc.boolean(),
        rounding_strategy: fc.constantFrom('none' as const, 'nearest_500' as const),
      }),
      async (dishes, charges) => {
        // Attempts that earlier runs left on the server are removed, so that they don't add up
        // over 25 runs.
        for (const { id } of server.store.server.list(attempts)) server.store.server.remove(attempts, id);
        // The new charges go into the server's row and into the device's cached outlets. With only
        // one of them changed, the doors would reckon with different rates.
        const now = db.update(outlets, outlet.id, charges);
        await saveCachedOutlets([{ ...outlet, ...now }]);
        const made: Wanted[] = [];
        for (const dish of dishes) {
          const { item } = (
            await shop.owner.post('/v1/items', {
              name_localized: { 'id-ID': `Menu ${crypto.randomUUID()}` },
              kind: 'menu_item',
              unit_price_minor: dish.sizes[0]!.price,
              min_order_qty: dish.minimum,
              kitchen_station: dish.station,
              ...dish.taxes,
            })
          ).body;
          const item_id: string = item.id;
          // Creating the item has already made its first size, at the price of `sizes[0]`. Only
          // the others are inserted here, and those that are gone get an archive date.
          const sizes = [
            item.variants[0].id as string,
            ...dish.sizes.slice(1).map(
              ({ price: unit_price_minor, isGone }, at) =>
                db.insert(itemVariants, {
                  item_id,
                  unit_price_minor,
                  name_localized: { 'id-ID': `Ukuran ${at}` },
                  ...(isGone && { archived_at: NOON.toISOString() }),
                }).id,
            ),
          ];
          // The first size is never archived, whatever its `isGone` says, so `live` can't be empty
          // and the remainder below has a divisor. With three sizes and the second gone, a `size`
          // of 1 picks the third.
          const live = sizes.filter((_, at) => at === 0 || !dish.sizes[at]!.isGone);
          const size_id = live[dish.size % live.length]!;
          // Nothing is required and three may be chosen, so each subset of at most three options
          // is a valid choice, the empty one too.
          const group = db.insert(modifierGroups, {
            name_localized: { 'id-ID': 'Pilihan' },
            is_required: false,
            selection_min: 0,
            selection_max: 3,
            display_order: 0,
          });
          db.insert(itemModifierGroups, { item_id, group_id: group.id });
          // An option's special price is tied to the size that gets ordered; on another size it
          // would never be put to the test.
          const options = dish.options.map(
            ({ price: price_delta_minor, ofSize }, display_order) =>
              db.insert(modifiers, {
                group_id: group.id,
                name_localized: { 'id-ID': `Opsi ${display_order}` },
                price_delta_minor,
                display_order,
                ...(ofSize && { size_overrides: { [size_id]: ofSize } }),
              }).id,
          );
          // Both entries may name the same channel, and then both are inserted.
          for (const { channel, price: price_minor } of dish.own) {
            db.insert(channelPrices, {
              item_id,
              channel: channel as 'dine_in',
              is_active: true,
              mode: 'fixed',
              price_minor,
            });
          }
          if (dish.tier) {
            const { min_qty, price: unit_price_minor } = dish.tier;
            db.insert(qtyPriceTiers, {
              item_id,
              item_variant_id: size_id,
              is_active: true,
              min_qty,
              unit_price_minor,
            });
          }
          // Comes after the inserts above, which went straight into the database and not through
          // the items route.
          changeItem(db, item_id);
          // Each bit of `chosen` stands for one option: 5 is binary 101 and takes the first and
          // the third. Bits beyond the last option do nothing.
          const option_ids = options.filter((_, at) => dish.chosen & (1 << at));
          made.push({ item_id, size_id, option_ids, quantity: dish.quantity, hasSizes: live.length > 1 });
        }
        // The cache goes first, or the refresh could bring back the menu of the run before.
        invalidateItemsCache();
        await refreshCatalog();

        // The yardstick: builds the cart from the till's own catalog, sends it to the kitchen and
        // returns what then stands on the bill.
        const keyed = async (orderType: Priced['orderType'], table: typeof two | null) => {
          const priced: Priced = { orderType, platform: null };
          const order = made.map(({ item_id, size_id, option_ids, quantity, hasSizes }, at) => {
            const item = getCatalog().itemsById.get(item_id)!;
            // With a single live size the till names no variant, while the phone still sends its
            // id. Both have to end as the same line.
            const variant = hasSizes ? item.variants!.find(({ id }) => id === size_id) : undefined;
            const selection = Object.fromEntries(
              item.modifier_groups!.map(({ id, modifiers: all }) => [
                id,
                all.map((each) => each.id).filter((id) => option_ids.includes(id)),
              ]),
            );
            const line = newLine(
              item,
              { qty: quantity, ...(variant && { variant }), selection },
              priced,
              'id-ID',
            );
            return { ...repriced(line, item, priced), id: `line-${at}` };
          });
          const cart: Cart = { ...emptyCart, orderType, order, table };
          const { orderId } = await kitchenRound(cart, { ...outlet, ...now }, crypto.randomUUID())();
          return standing(orderId);
        };
        const atTill = await keyed('dinein', two);

        // The flag is this test's own and no part of a request.
        const lines = made.map(({ hasSizes: _, ...line }) => line);
        const cid = crypto.randomUUID();
        const sent = await server.nobody.post(`/m/qr/${token}`, { client_event_id: cid, lines });
        expect(sent.body).toMatchObject({ order_number: expect.any(String) });
        // The bill is looked up by its table. That finds the right one because those of earlier
        // runs are closed.
        const byPhone = db.first(orders, { table_id: one.id, status: 'open' })!;
        expect(standing(byPhone.id)).toEqual(atTill);

        const view: MenuBookView = {
          data: { name: '', sections: [] },
          lang: 'id',
          layout: 'mix',
          style: 'kafe',
        };
        // The tablet starts without a bill. Placing the order puts the new bill's id into the run,
        // where it is read below.
        beginRun({ outletId: outlet.id, table: three, billId: null, since: Date.now(), rounds: [], view });
        const round = made.map(({ item_id, size_id, option_ids, quantity, hasSizes }) => ({
          itemId: item_id,
          ...(hasSizes && { variantId: size_id }),
          qty: quantity,
          modifierIds: option_ids,
        }));
        expect(await placeOrder({ cid: crypto.randomUUID(), lines: round })).toMatchObject({ ok: true });
        expect(standing(tableRun.get()!.billId!)).toEqual(atTill);
        // Ends the run, so that the next one starts without a table or bill from this one.
        tableRun.set(null);

        const takenAway = await keyed('takeaway', null);
        const event = crypto.randomUUID();
        const wish = { client_event_id: event, lines, name: 'Sari', phone: '081234567890' };
        expect((await server.nobody.post(`/pesan/${outlet.id}`, wish)).body).toMatchObject({ state: 'open' });
        // A web order is a request at first and has no bill until the till accepts it. Its own
        // event id tells it from the requests of earlier runs.
        const { id } = db.first(siteRequests, { client_event_id: event })!;
        const { order_id } = await acceptSiteOrder(id, crypto.randomUUID());
        expect(standing(order_id)).toEqual(takenAway);
      },
    ),
    { numRuns: 25 },
  );
});
