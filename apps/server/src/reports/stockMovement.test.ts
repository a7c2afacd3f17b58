/*
 * Checks the stock movement report from end to end: goods are received, sold, wasted and counted
 * straight in the ledger, then the report is read over HTTP and compared with figures worked out
 * by hand. One server serves all the tests, and each makes its own business, so no row of one
 * shows up in the totals of another. Moves carry explicit times in the first days of January 2026,
 * because the report sorts them into opening, moves and closing by time. Two tests also hold the
 * report against the balance sheet or the losses report for the same days.
 */
import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { itemVariants } from '../catalog/itemRows.ts';
import { someGoods } from '../stock/goods.fixture.ts';
import { bookCount, bookMove, changeStockUnit, levelOf } from '../stock/ledger.ts';
import { revalueTyped } from '../stock/revalue.ts';
import { stockMovements } from '../stock/stockMovements.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
// The last test sets the system time. Without this its date would leak into the next case.
afterEach(() => vi.useRealTimers());

/**
 * 05:00 UTC is noon at UTC+7, far from either end of the day. The zero is fixed, so only days 1 to
 * 9 make a valid date.
 */
const noonOf = (day: number) => `2026-01-0${day}T05:00:00.000Z`;

test('what was sold before its cost was known cost what came next, and no price has changed', async () => {
  const shop = await server.business();
  const rice = someGoods(shop, 0);
  // Sold from an empty shelf before any cost is given. The report prices it afterwards at 24,100,
  // so 241,000 came, 24,100 left and 9 × 24,100 = 216,900 remain.
  rice.sell(1, noonOf(2));
  const unit_cost_micros = 24_100 * MICROS_PER_RUPIAH;
  bookMove(shop.db, { ...rice.shelf, kind: 'received', quantity: 10, unit_cost_micros, at: noonOf(2) });
  const { body } = await shop.owner.get('/v1/reports/stock-movement?from=2026-01-02&to=2026-01-02');
  expect(body.totals).toMatchObject({
    received: { qty: '10', value_minor: 241_000 },
    sold: { qty: '-1', value_minor: -24_100 },
    closing: { qty: '9', value_minor: 216_900 },
  });
  // An uncosted sale doesn't mark its goods as uncosted once a later cost can price it.
  expect(body.uncosted_count).toBe(0);
});

test('the days lead from what was there to what was left', async () => {
  const shop = await server.business();
  const { db } = shop;
  const milk = someGoods(shop, 10);
  const unit_cost_micros = 3_000 * MICROS_PER_RUPIAH;
  bookMove(db, { ...milk.shelf, kind: 'received', quantity: 10, unit_cost_micros, at: noonOf(2) });
  milk.sell(4, noonOf(2));
  // The reason stands in this row, the quantity in the ledger. The report joins the two by the
  // source_id of the waste move, so the id is needed below.
  const said = db.insert(stockMovements, {
    ...milk.shelf,
    movement_type: 'waste',
    reason: 'basi',
    delta: '-1.5',
    user_id: randomUUID(),
    moved_at: noonOf(3),
  });
  const spoilt = { ...milk.shelf, kind: 'waste', at: noonOf(3) } as const;
  bookMove(db, { ...spoilt, quantity: -1.5, source_id: said.id });
  // Without a source this half counts as waste but has no reason: the row shows -2 wasted, its
  // reasons only 1.5.
  bookMove(db, { ...spoilt, quantity: -0.5 });
  // Falls after the days asked for first. The report goes back from today's 9 by adding these 5
  // again, which gives a closing of 14.
  milk.sell(5, noonOf(4));

  // Null means that nobody has counted these goods yet, unlike 0, which says that none were there.
  const countedLater = someGoods(shop, null);
  countedLater.sell(1, noonOf(2));
  bookCount(db, { ...countedLater.shelf, counted: 7, at: noonOf(4) });

  const inGramsNow = someGoods(shop, 2);
  inGramsNow.sell(1, noonOf(2));
  // A count without a source marks the change to another unit. Moves up to it are left out, so the
  // sale of 1 on day 2 is never mixed with grams.
  bookCount(db, { ...inGramsNow.shelf, counted: 1_000, at: noonOf(3) });
  inGramsNow.sell(100, noonOf(4));

  const ask = async (from: number, to: number): Promise<StockMovementReport> => {
    const query = `from=2026-01-0${from}&to=2026-01-0${to}`;
    return (await shop.owner.get(`/v1/reports/stock-movement?${query}`)).body;
  };
  const { rows, totals, uncosted_count } = await ask(2, 3);
  const movesOf = (id: string, of = rows) => of.find((row) => row.item_variant_id === id)?.moves;
  expect(movesOf(milk.id)).toEqual({
    opening: { qty: '10', value_minor: 30_000 },
    received: { qty: '10', value_minor: 30_000 },
    sold: { qty: '-4', value_minor: -12_000 },
    waste: { qty: '-2', value_minor: -6_000 },
    closing: { qty: '14', value_minor: 42_000 },
  });
  expect(rows.find((row) => row.item_variant_id === milk.id)?.reasons).toEqual([
    { reason: 'basi', qty: '1.5' },
  ]);
  expect(totals.closing.value_minor).toBe(42_000);
  // These are the goods now held in grams: no cost was ever given for them. They add nothing to
  // the closing worth, which is the milk's 14 × 3,000.
  expect(uncosted_count).toBe(1);
  // Their first count comes on day 4, so up to day 3 nobody could say how many there were, and the
  // row is left out. Once day 4 is included, 7 counted and 1 sold make an opening of 8.
  expect(movesOf(countedLater.id)).toBeUndefined();
  expect(movesOf(countedLater.id, (await ask(2, 4)).rows)).toMatchObject({
    opening: { qty: '8' },
    sold: { qty: '-1' },
    closing: { qty: '7' },
  });
  expect(movesOf(inGramsNow.id, (await ask(2, 4)).rows)).toMatchObject({
    opening: { qty: '1000' },
    closing: { qty: '900' },
  });
});

test('what lay there at the end of a day stays worth what the balance sheet says, whatever is paid later', async () => {
  const shop = await server.business();
  const milk = someGoods(shop, 0);
  const came = { ...milk.shelf, kind: 'received', quantity: 10 } as const;
  const delivered = (rupiah: number, day: number) =>
    bookMove(shop.db, { ...came, unit_cost_micros: rupiah * MICROS_PER_RUPIAH, at: noonOf(day) });
  delivered(1_000, 2);
  milk.sell(3, noonOf(3));
  delivered(2_000, 4);
  // Lies after all the days checked below, but changes the stock from which the report reckons
  // back. Day 3 must still give 10,000 - 3 × 1,000 = 7,000, and day 4 another 10 × 2,000 on top.
  milk.sell(1, noonOf(5));
  for (const [day, worth] of [
    [2, 10_000],
    [3, 7_000],
    [4, 27_000],
  ]) {
    const at = `2026-01-0${day}`;
    const { totals } = (await shop.owner.get(`/v1/reports/stock-movement?from=2026-01-02&to=${at}`)).body;
    const { assets } = (await shop.owner.get(`/v1/accounting/balance-sheet?as_of=${at}`)).body;
    const stock = assets.find(({ code }: { code: string }) => code === '13001');
    expect([totals.closing.value_minor, stock.amount]).toEqual([worth, worth]);
  }
});

test('what was sold before its first delivery was written down cost as much as that, whatever the next ones cost', async () => {
  const shop = await server.business();
  const sugar = someGoods(shop, null);
  const came = { ...sugar.shelf, kind: 'received', quantity: 10 } as const;
  const delivered = (rupiah: number, day: number) =>
    bookMove(shop.db, { ...came, unit_cost_micros: rupiah * MICROS_PER_RUPIAH, at: noonOf(day) });
  const told = async () =>
    (await shop.owner.get('/v1/reports/stock-movement?from=2026-01-02&to=2026-01-04')).body.rows[0].moves;
  // Nothing had been counted or delivered yet, so this one must have lain there: 1 + 10 - 3 = 8
  // remain, all at 1,000.
  sugar.sell(1, noonOf(2));
  delivered(1_000, 3);
  sugar.sell(2, noonOf(4));
  const before = await told();
  expect(before).toMatchObject({
    opening: { value_minor: 1_000 },
    sold: { value_minor: -3_000 },
    closing: { value_minor: 8_000 },
  });
  // Changes today's average cost, though not the report: the early sale takes its cost from the
  // first costed one to leave, that of day 4, and not from today's.
  delivered(2_000, 5);
  expect(await told()).toEqual(before);
});

test('what nobody has counted had lain there at the cost at which it left, and no price has changed', async () => {
  const shop = await server.business();
  const milk = someGoods(shop, null, { unit_cost_minor: 12_000 });
  milk.sell(5, noonOf(2));
  const unit_cost_micros = 10_000 * MICROS_PER_RUPIAH;
  bookMove(shop.db, { ...milk.shelf, kind: 'received', quantity: 4, unit_cost_micros, at: noonOf(3) });
  milk.sell(6, noonOf(3));
  const { body } = await shop.owner.get('/v1/reports/stock-movement?from=2026-01-02&to=2026-01-03');
  // 11 left and only 4 came, so at least 7 had lain there. They are worth what left less what
  // came, 120,000 - 40,000. There is no closing, since nobody knows how many still lie there.
  expect(body.rows[0].moves).toEqual({
    opening: { qty: '7', value_minor: 80_000 },
    received: { qty: '4', value_minor: 40_000 },
    sold: { qty: '-11', value_minor: -120_000 },
  });
});

test('a cost that was typed before the goods were counted in another unit is no part of what has changed since', async () => {
  const shop = await server.business();
  const { db } = shop;
  const flour = someGoods(shop, 0);
  const unit_cost_micros = 1_000 * MICROS_PER_RUPIAH;
  bookMove(db, { ...flour.shelf, kind: 'received', quantity: 10, unit_cost_micros, at: noonOf(2) });
  const { item_id } = db.update(itemVariants, flour.id, { unit_cost_minor: 3_000 });
  // Lifts the 10 from 10,000 to 30,000 before the unit changes. If the report took that rise off
  // again, the opening would be 10,000 instead of 5,000 × 6 = 30,000.
  revalueTyped(db, item_id, new Map(), noonOf(3));
  changeStockUnit(db, levelOf(db, flour.shelf)!, 5_000, noonOf(4));
  flour.sell(1_000, noonOf(5));
  const { body } = await shop.owner.get('/v1/reports/stock-movement?from=2026-01-02&to=2026-01-05');
  expect(body.totals).toMatchObject({
    opening: { qty: '5000', value_minor: 30_000 },
    sold: { qty: '-1000', value_minor: -6_000 },
    closing: { qty: '4000', value_minor: 24_000 },
  });
});

test.each(['put away', 'no longer counted'])(
  'what was lost of goods stays lost once they are %s, and what still lay there then is no loss',
  async (how) => {
    vi.setSystemTime(noonOf(6));
    const shop = await server.business();
    const unit_cost_minor = 15_000;
    const oil = someGoods(shop, 20, { unit_cost_minor });
    const path = `/v1/items/${oil.item.id}`;
    const keeps = (is_inventory_tracked: boolean) => {
      // Each switch comes a minute after whatever was booked last, so that the order in the ledger
      // is certain.
      vi.setSystemTime(Date.now() + 60_000);
      const body = { client_event_id: randomUUID() };
      return how === 'put away'
        ? shop.owner.post(`${path}/${is_inventory_tracked ? 'unarchive' : 'archive'}`, body)
        : shop.owner.patch(path, { ...body, is_inventory_tracked });
    };
    // The source keeps these counts from being taken for a change of unit, which would cut off all
    // moves before them.
    const counts = (counted: number, at: string) =>
      bookCount(shop.db, { ...oil.shelf, counted, at, source_id: 'a count' });
    const came = { unit_cost_micros: unit_cost_minor * MICROS_PER_RUPIAH, at: noonOf(2) };
    bookMove(shop.db, { ...oil.shelf, ...came, kind: 'received', quantity: 40 });
    oil.sell(5, noonOf(3));
    bookMove(shop.db, { ...oil.shelf, kind: 'waste', quantity: -10, at: noonOf(3) });
    // 20 + 40 - 5 - 10 should leave 45, so a count of 35 books an adjustment of -10. The sale of 3
    // then leaves 32.
    counts(35, noonOf(4));
    oil.sell(3, noonOf(5));

    const told = async (from: number, to: number) => {
      const days = `from=2026-01-0${from}&to=2026-01-0${to}`;
      const { rows, totals } = (await shop.owner.get(`/v1/reports/stock-movement?${days}`)).body;
      const losses = `/v1/reports/stock-losses?${days}&item_variant_id=${oil.id}`;
      return { rows, totals, ...(await shop.owner.get(losses)).body };
    };
    // Days that were over before the goods were put away: before the count, the count alone, and
    // after it.
    const past = () => Promise.all([told(2, 3), told(4, 4), told(5, 5)]);
    const [before, all] = [await past(), await told(2, 6)];
    const lost = { waste: { qty: '-10' }, adjustment: { qty: '-10' } };
    expect(all.totals).toMatchObject({ ...lost, opening: { qty: '20' }, closing: { qty: '32' } });

    await keeps(false);
    // The shelf that has ended counts as it was left, so neither the past days nor the whole span
    // may change.
    expect([await past(), await told(2, 6)]).toEqual([before, all]);

    // Something comes meanwhile, so the next count is a first one. What it doesn't find is no loss.
    vi.setSystemTime(Date.now() + 60_000);
    bookMove(shop.db, { ...oil.shelf, ...came, kind: 'received', quantity: 4, at: new Date().toISOString() });
    await keeps(true);
    vi.setSystemTime(Date.now() + 60_000);
    counts(26, new Date().toISOString());
    const { totals, losses } = await told(2, 6);
    // 32 and 4 more would make 36. The 10 not found don't add to the adjustment, which stays at
    // -10, and 26 × 15,000 = 390,000.
    expect(totals).toMatchObject({ ...lost, closing: { qty: '26', value_minor: 390_000 } });
    expect([await past(), losses]).toEqual([before, all.losses]);
  },
);
