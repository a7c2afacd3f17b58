import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { afterAll, expect, test } from 'vitest';
import { categories } from '../catalog/categories.ts';
import { items } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { someGoods } from '../stock/goods.fixture.ts';
import { bookCount, bookMove, stockMoves } from '../stock/ledger.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const ago = (days: number) => new Date(Date.now() - days * 86_400_000 - 60_000).toISOString();

test('what doesn’t sell is told by its last sale, or else by when it came, and what came today is no dead stock', async () => {
  const shop = await server.business();
  const cost = { unit_cost_minor: 5_000 };
  const [sold, never, fresh, uncosted] = [
    someGoods(shop, 0),
    someGoods(shop, null),
    someGoods(shop, null),
    someGoods(shop, 4),
  ];
  await sold.receive({ quantity: 10, ...cost });
  await never.receive({ quantity: 3, ...cost });
  await fresh.receive({ quantity: 8, ...cost });
  sold.sell(2, ago(40));
  const backdate = (goods: typeof never, days: number) => {
    for (const move of shop.db.list(stockMoves, { item_variant_id: goods.id, kind: 'received' }))
      shop.db.update(stockMoves, move.id, { at: ago(days) });
  };
  backdate(sold, 90);
  backdate(never, 35);
  const read = async (more = '') =>
    (await shop.owner.get(`/v1/reports/dead-stock?outlet_id=${shop.outlet.id}${more}`)).body;
  const all = await read();
  expect(all).toMatchObject({
    rows: [
      { item_variant_id: sold.id, on_hand: 8, idle_days: 40, days_since_last_sale: 40 },
      { item_variant_id: never.id, idle_days: 35, days_since_last_sale: null, tied_up_value_minor: 15_000 },
      { item_variant_id: uncosted.id, tied_up_value_minor: null },
    ],
    tied_up_value_minor: 55_000,
    count: 3,
    uncosted_count: 1,
  });
  expect(await read('&min_idle_days=39&limit=1')).toMatchObject({
    rows: [{ item_variant_id: sold.id }],
    count: 2,
  });

  const category_id = randomUUID();
  shop.db.insert(categories, { id: category_id, name_localized: { 'id-ID': 'Susu' } } as never);
  shop.db.update(items, sold.item.id, { category_id });
  const path = `/v1/inventory/valuation?outlet_id=${shop.outlet.id}`;
  expect((await shop.owner.get(path)).body).toEqual({
    categories: [{ value_minor: 55_000 }, { name_localized: { 'id-ID': 'Susu' }, value_minor: 40_000 }],
    total_value_minor: 95_000,
    costed_sku_count: 3,
    uncosted_sku_count: 1,
  });
  const branch = shop.db.insert(outlets, { ...shop.outlet, id: undefined, name: 'Cabang' }).id;
  const at = new Date().toISOString();
  bookCount(shop.db, { outlet_id: branch, item_variant_id: sold.id, counted: 2, at });
  expect((await shop.owner.get('/v1/inventory/valuation')).body).toMatchObject({
    total_value_minor: 105_000,
    costed_sku_count: 3,
    uncosted_sku_count: 1,
  });
  expect((await (await shop.staff('cashier')).get(path)).status).toBe(403);
});

test('of goods that nobody has counted, what was sold beyond the deliveries makes no shop poorer, on no day', async () => {
  const shop = await server.business();
  const [coffee, milk] = [someGoods(shop, null), someGoods(shop, null)];
  const noonOf = (day: number) => `2026-01-0${day}T05:00:00.000Z`;
  const come = ({ shelf }: typeof coffee, quantity: number, day: number) => {
    const unit_cost_micros = 10_000 * MICROS_PER_RUPIAH;
    bookMove(shop.db, { ...shelf, kind: 'received', quantity, unit_cost_micros, at: noonOf(day) });
  };
  come(coffee, 24, 2);
  coffee.sell(60, noonOf(3));
  come(coffee, 40, 4);
  coffee.sell(9, noonOf(5));
  const read = async (path: string) => (await shop.owner.get(`/v1/${path}`)).body;
  const stockOn = async (day: string) => {
    const { assets } = await read(`accounting/balance-sheet?as_of=${day}`);
    const { totals } = await read(`reports/stock-movement?from=2026-01-02&to=${day}`);
    const stock = assets.find(({ code }: { code: string }) => code === '13001')?.amount ?? 0;
    return [stock, totals.closing.value_minor, Number(totals.closing.qty)];
  };
  const days = ['2026-01-02', '2026-01-03', '2026-01-04', '2026-01-05'];
  expect(await Promise.all(days.map(stockOn))).toEqual([
    [240_000, 240_000, 24],
    [0, 0, 0],
    [40_000, 40_000, 4],
    [0, 0, 0],
  ]);
  // It costs what it did, and was paid where nobody has written it down.
  const of = (day: string) => read(`accounting/pl?from=${day}&to=${day}`);
  expect((await Promise.all(days.map(of))).map(({ cogs_total }) => cogs_total)).toEqual([
    0, 600_000, 0, 90_000,
  ]);
  const elsewhere = await read('accounting/ledger?account_id=31002&from=2026-01-04&to=2026-01-05');
  expect([elsewhere.opening_balance, elsewhere.closing_balance]).toEqual([600_000, 690_000]);
  const moved = await read('reports/stock-movement?from=2026-01-03&to=2026-01-03');
  expect(moved.rows[0].moves).toEqual({
    opening: { qty: '60', value_minor: 600_000 },
    sold: { qty: '-60', value_minor: -600_000 },
  });
  const valuation = () => read(`inventory/valuation?outlet_id=${shop.outlet.id}`);
  expect(await valuation()).toMatchObject({ categories: [], total_value_minor: 0, costed_sku_count: 0 });

  // Others of them had been sold before one came, so nobody knows that only this one is left.
  milk.sell(3, noonOf(2));
  come(milk, 1, 3);
  expect((await read(`reports/dead-stock?outlet_id=${shop.outlet.id}`)).rows).toEqual([]);
  expect(await valuation()).toMatchObject({ total_value_minor: 10_000 });

  const tea = someGoods(shop, null);
  come(tea, 24, 2);
  tea.sell(60, noonOf(3));
  const worthOn = async (day: string) => (await stockOn(day))[0];
  const told = await Promise.all(days.map(worthOn));
  expect(told).toEqual([480_000, 10_000, 50_000, 10_000]);
  bookCount(shop.db, { ...coffee.shelf, counted: 6, at: noonOf(6) });
  await shop.owner.patch(`/v1/items/${tea.item.id}`, { is_inventory_tracked: false });
  expect(await valuation()).toMatchObject({ total_value_minor: 70_000 });
  expect(await worthOn('2026-01-06')).toBe(70_000);
  // Neither the first count nor the last one changes what was said of the days before.
  expect(await Promise.all(days.map(worthOn))).toEqual(told);
});
