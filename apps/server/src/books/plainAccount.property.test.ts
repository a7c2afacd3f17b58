import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { devices } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => vi.useRealTimers());

const MINUTE = 60_000;
const DAY = 1_440 * MINUTE;
const morning = new Date(Date.now() - 30 * DAY).setUTCHours(3, 0, 0, 0);
const today = () => businessToday(Date.now(), outletClock({}));

const DRAWER = '11001';
const STOCK = '13001';
const SALES = '41001';
const SOLD = '51001';
const LOST = '52001';

const ACTS = [
  'sells',
  'sells',
  'sells',
  'takes goods back',
  'gives money for broken goods',
  'receives and pays',
  'sells before it is typed',
  'receives without a price',
  'receives on credit',
  'owes from before',
  'pays a supplier',
  'wastes',
  'misses one and counts',
  'sends to the other outlet',
  'goes home',
  'goes home',
] as const;
type Act = (at: number, good: Good, much: number) => Promise<unknown>;

interface Good {
  id: string;
  item_id: string;
  cost: number;
  price: number;
  there: number[];
  counted: boolean[];
  /** Whether the books have heard what it costs. */
  isKnown: boolean;
}

/**
 * Two outlets whose goods always cost the same, so that plain adding gives the right sum, whatever the order. Each act
 * sends what its till would, and writes down what an accountant would who stood beside it.
 */
async function openBooks() {
  vi.useFakeTimers({ toFake: ['Date'], now: morning });
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const { db, outlet } = shop;
  const { id: _id, ...about } = outlet;
  const places = [outlet.id, db.insert(outlets, { ...about, name: 'Kuta' }).id];
  let owner = await shop.staff('owner', { outlet_ids: places });
  const send = async (path: string, body: object) => {
    vi.setSystemTime(Date.now() + MINUTE);
    const answer = await owner.post(path, { client_event_id: randomUUID(), ...body });
    expect([path, answer.status < 300, answer.body]).toEqual([path, true, answer.body]);
    return answer.body;
  };
  const read = async (path: string) => (await owner.get(path)).body;

  const written: { day: string; at: number; account: string; amount: number }[] = [];
  const write = (at: number, sums: Record<string, number>) => {
    for (const [account, amount] of Object.entries(sums)) written.push({ day: today(), at, account, amount });
  };

  const goods = [1_000, 7_000, 3_000].map((cost, n): Good => {
    const price = 2 * cost;
    const about = { kind: 'good', is_sellable: true, is_inventory_tracked: true, unit_price_minor: price };
    const item = addItem(db, { ...about, name_localized: { 'id-ID': `Barang ${cost}` } });
    const { id } = db.insert(itemVariants, {
      item_id: item.id,
      unit_price_minor: price,
      ...(n < 2 && { unit_cost_minor: cost }),
    });
    const there = n < 2 ? [20, 20] : [0, 0];
    return { id, item_id: item.id, cost, price, there, counted: [false, false], isKnown: n < 2 };
  });
  const count = async (at: number, good: Good) => {
    const move = { movement_type: 'count_correction', count_to: String(good.there[at]) };
    await send('/v1/inventory/movements', { outlet_id: places[at], item_variant_id: good.id, ...move });
    good.counted[at] = true;
  };
  for (const at of [0, 1]) {
    const device_id = db.update(devices, shop.device().deviceId, { outlet_id: places[at]! }).id;
    const till = { outlet_id: places[at], device_id, cashier_user_id: owner.user.id };
    await send('/v1/shifts', { ...till, opening_float: 5_000_000 });
    write(at, { [DRAWER]: 5_000_000 });
    // The last one is new, and nobody has counted it yet.
    for (const good of goods.slice(0, 2)) {
      await count(at, good);
      write(at, { [STOCK]: good.there[at]! * good.cost });
    }
  }
  // Whoever counts again within the hour puts the first count right.
  vi.setSystemTime(Date.now() + 90 * MINUTE);

  const { id: supplier_id } = await send('/v1/suppliers', { name: 'Toko Grosir' });
  const sales: { id: string; at: number; good: Good; left: number }[] = [];
  const receive = async (at: number, good: Good, quantity: number, payment?: object) => {
    const lines = [{ item_variant_id: good.id, quantity }];
    await send('/v1/inventory/receive', { outlet_id: places[at], supplier_id, lines, payment });
    good.there[at]! += quantity;
    write(at, { [STOCK]: quantity * good.cost });
  };
  const buy = async (at: number, good: Good, quantity: number, from: 'drawer' | 'later') => {
    await receive(at, good, quantity, { from, total_minor: quantity * good.cost });
    good.isKnown = true;
  };
  const sell = async (at: number, good: Good, quantity: number) => {
    if (quantity === 0) return;
    const { id: item_variant_id, item_id, cost, price } = good;
    const about = { item_id, item_variant_id, is_open_item: false, open_name: undefined };
    const lines = [aLine({ ...about, quantity, unit_price_minor: price })];
    const { order_id: id } = await send('/v1/sales', aSale(places[at]!, { lines, vertical: 'retail' }));
    sales.push({ id, at, good, left: quantity });
    good.there[at]! -= quantity;
    write(at, { [SALES]: quantity * price, [DRAWER]: quantity * price });
    write(at, { [SOLD]: quantity * cost, [STOCK]: -quantity * cost });
  };
  const refund = async (from: number, much: number, reason_code: string) => {
    const sale = sales.find(({ at, left }) => at === from && left > 0);
    if (!sale) return;
    const { id, good } = sale;
    const quantity = Math.min(much, sale.left);
    const lines = [{ order_item_id: db.first(orderItems, { order_id: id })!.id, quantity: String(quantity) }];
    await send(`/v1/orders/${id}/refund`, { reason: 'Keluhan', reason_code, lines });
    sale.left -= quantity;
    write(from, { [SALES]: -quantity * good.price, [DRAWER]: -quantity * good.price });
    if (reason_code === 'damaged') return;
    good.there[from]! += quantity;
    write(from, { [SOLD]: -quantity * good.cost, [STOCK]: quantity * good.cost });
  };

  const acts: Record<(typeof ACTS)[number], Act> = {
    sells: (at, good, much) => sell(at, good, Math.min(much, good.there[at]!)),
    'takes goods back': (at, _good, much) => refund(at, much, 'changed_mind'),
    'gives money for broken goods': (at, _good, much) => refund(at, much, 'damaged'),
    async 'receives and pays'(at, good, much) {
      await buy(at, good, much, 'drawer');
      write(at, { [DRAWER]: -much * good.cost });
    },
    'receives on credit': (at, good, much) => buy(at, good, much, 'later'),
    async 'receives without a price'(at, good, much) {
      if (good.isKnown) await receive(at, good, much);
    },
    async 'sells before it is typed'(at, good, much) {
      await sell(at, good, good.there[at]! + much);
      await acts['receives and pays'](at, good, much);
    },
    'owes from before': (at, { cost }, much) =>
      send('/v1/purchasing/invoices', {
        outlet_id: places[at],
        supplier_id,
        total_minor: much * cost,
        due_date: today(),
        is_from_before: true,
      }),
    async 'pays a supplier'(at) {
      const { supplier_invoices } = await read('/v1/purchasing/invoices');
      const bill = supplier_invoices.find(
        (one: { outlet_id: string; total_minor: number; paid_minor: number }) =>
          one.outlet_id === places[at] && one.total_minor > one.paid_minor,
      );
      if (!bill) return;
      const about = { category: 'Pemasok', note: '', payment_source: 'drawer', actor_user_id: owner.user.id };
      const paid = { supplier_invoice_id: bill.id, amount_minor: bill.total_minor };
      await send('/v1/expenses', { outlet_id: places[at], ...about, ...paid });
      write(at, { [DRAWER]: -bill.total_minor });
    },
    async wastes(at, good) {
      if (good.there[at] === 0) return;
      const move = { movement_type: 'waste', quantity: '-1', reason: 'rusak' };
      await send('/v1/inventory/movements', { outlet_id: places[at], item_variant_id: good.id, ...move });
      good.there[at]! -= 1;
      write(at, { [LOST]: good.cost, [STOCK]: -good.cost });
    },
    async 'misses one and counts'(at, good) {
      if (good.there[at] === 0) return;
      good.there[at]! -= 1;
      await count(at, good);
      write(at, { [LOST]: good.cost, [STOCK]: -good.cost });
    },
    async 'sends to the other outlet'(at, good, much) {
      const quantity = Math.min(much, good.there[at]!);
      if (quantity === 0) return;
      const lines = [{ item_variant_id: good.id, quantity: String(quantity) }];
      const [source_outlet_id, destination_outlet_id] = [places[at], places[1 - at]];
      await send('/v1/stock-transfers', { source_outlet_id, destination_outlet_id, lines });
      good.there[at]! -= quantity;
      good.there[1 - at]! += quantity;
      write(at, { [STOCK]: -quantity * good.cost });
      write(1 - at, { [STOCK]: quantity * good.cost });
    },
    async 'goes home'() {
      vi.setSystemTime(Math.floor(Date.now() / DAY) * DAY + DAY + 3 * 60 * MINUTE);
      owner = await shop.staff('owner', { outlet_ids: places });
    },
  };
  return { acts, count, goods, places, written, read };
}

const week = fc.array(
  fc.record({
    does: fc.constantFrom(...ACTS),
    at: fc.nat({ max: 1 }),
    of: fc.nat({ max: 2 }),
    much: fc.integer({ min: 1, max: 9 }),
  }),
  { maxLength: 40, size: 'max' },
);

test('the books say what a plain accountant beside the till has written down', async () => {
  await fc.assert(
    fc.asyncProperty(week, async (steps) => {
      const { acts, count, goods, places, written, read } = await openBooks();
      const first = today();
      for (const { does, at, of, much } of steps) await acts[does](at, goods[of]!, much);
      // Only now the books know what a good that nobody had counted began with.
      for (const at of [0, 1]) for (const good of goods) if (!good.counted[at]) await count(at, good);
      const last = today();

      const right = (account: string, from: string, to: string, place?: number) =>
        written
          .filter((one) => one.account === account && one.day >= from && one.day <= to)
          .filter(({ at }) => place === undefined || at === place)
          .reduce((sum, { amount }) => sum + amount, 0);
      const amountIn = (lines: readonly { code: string; amount: number }[], account: string) =>
        lines.find(({ code }) => code === account)?.amount ?? 0;
      const sums = (of: (account: string) => number) => [of(SALES), of(SOLD), of(LOST)];

      const spans: [string, string][] = [[first, last]];
      for (let day = first; day <= last; day = addDays(day, 1)) spans.push([day, day]);
      for (const [from, to] of spans)
        for (const place of [0, 1, undefined]) {
          const outlet = place === undefined ? '' : `&outlet_id=${places[place]}`;
          const said = await read(`/v1/accounting/pl?from=${from}&to=${to}${outlet}`);
          const lines = [...said.revenue, ...said.cogs];
          expect([from, to, place, sums((account) => amountIn(lines, account)), said.expenses_total]).toEqual(
            [from, to, place, sums((account) => right(account, from, to, place)), 0],
          );
        }
      const { assets } = await read(`/v1/accounting/balance-sheet?as_of=${last}`);
      for (const account of [DRAWER, STOCK])
        expect([account, amountIn(assets, account)]).toEqual([account, right(account, first, last)]);
      for (const place of [0, 1]) {
        const { total_value_minor } = await read(`/v1/inventory/valuation?outlet_id=${places[place]}`);
        expect([place, total_value_minor]).toEqual([place, right(STOCK, first, last, place)]);
      }
    }),
    { numRuns: Number(process.env.RUNS ?? 20), seed: Number(process.env.SEED ?? 1) },
  );
});
