/*
 * Checks what the ledger makes of a shop's first days, when counts are mistyped, sales are told
 * late and prices come after the goods. The property tests keep a plain account of the truth
 * beside the steps, or play the same days with and without a known cost, and compare the outcome
 * with the accounting reports. The tests after them fix single cases with their numbers. They
 * share one server, but each run makes a business of its own, so no stock or cost passes from one
 * to the next.
 */
import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { BooksLine } from '@meradin/wire/books/books';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove, levelOf, stockMoves } from './ledger.ts';
import { bookSold } from './recost.ts';
import { revalueTyped, typedCosts } from './revalue.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => vi.useRealTimers());

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const which = fc.nat({ max: 1 });
const quantity = fc.integer({ min: 1, max: 9 });
/** After how many further steps the server hears of it. */
const late = fc.constantFrom(0, 0, 0, 1, 3);
/**
 * The cost is in thousands and known from the start, so this test is about quantities alone.
 */
const goodsOfShop = fc.record({
  there: fc.nat({ max: 20 }),
  cost: fc.integer({ min: 1, max: 9 }),
  /** The first count has so many digits too many or too few, and nobody sees it before the next. */
  digits: fc.constantFrom(0, 0, 1, 2, -1),
});
/**
 * Deliveries are told at once, while sales and counts may reach the ledger after moves that
 * happened later.
 */
const step = fc.oneof(
  fc.record({ does: fc.constant('sells' as const), which, quantity, late }),
  fc.record({ does: fc.constant('receives' as const), which, quantity, late: fc.constant(0) }),
  fc.record({
    does: fc.constant('counts' as const),
    which,
    late,
    /** Mistyped first, and put right at once. Of a list that is finished later, only the last figure is booked. */
    slip: fc.option(fc.nat({ max: 1_000 })),
  }),
);

/** What the books say that goods have cost a shop in these days, lost ones included. */
async function spentBy({ owner }: TestBusiness): Promise<number> {
  // The range runs to tomorrow in UTC, so that what is booked today is included where the local
  // date is already one ahead.
  const [from, to] = [-20, 1].map((days) => new Date(Date.now() + days * DAY).toISOString().slice(0, 10));
  const { revenue, cogs, expenses } = (await owner.get(`/v1/accounting/pl?from=${from}&to=${to}`)).body;
  const sum = (lines: BooksLine[]) => lines.reduce((total, { amount }) => total + amount, 0);
  // Revenue is taken off, so that a surplus booked there counts against the costs. The result is
  // negative when more was found than was lost or sold.
  return sum([...cogs, ...expenses]) - sum(revenue);
}

/** Of a few pieces there is no digit to leave out. */
const mistyped = (there: number, digits: number): number =>
  digits < 0 && there < 10 ? there : Math.floor(there * 10 ** digits);

test('in the first days of a shop, whoever says the truth earns what a plain account says', async () => {
  const start = Date.now() - 3 * DAY;
  await fc.assert(
    fc.asyncProperty(
      fc.array(goodsOfShop, { minLength: 2, maxLength: 2 }),
      fc.array(step, { minLength: 2, maxLength: 10 }),
      async (beginnings, steps) => {
        // Goods of an earlier run would otherwise add to the sums that `spentBy` reads for the
        // whole business.
        const shop = await server.business();
        const { db } = shop;
        const goods = beginnings.map(({ there, cost, digits }) => ({
          ...someGoods(shop, null, { unit_cost_minor: cost * 1_000 }),
          there,
          cost: cost * 1_000,
          digits,
          isCounted: false,
          isMistyped: false,
        }));
        // What has happened but isn't booked yet. `after` is the step at whose end it is told.
        const told: { after: number; tell: () => void }[] = [];
        // The plain account: only sales add to it, since in this story nothing is ever stolen or
        // spoiled.
        let cost = 0;
        for (const [n, each] of steps.entries()) {
          // The time of the event itself, an hour after the one before. A booking that is told
          // late keeps it, and so lands in the ledger before moves that are already there.
          const at = new Date(start + n * 60 * MINUTE).toISOString();
          const its = goods[each.which]!;
          const { shelf } = its;
          const tell = (tells: () => void, late = each.late) => told.push({ after: n + late, tell: tells });
          if (each.does === 'sells') {
            // Nobody sells more than there is: with four on the shelf and seven wanted, four are
            // sold. The true stock thus never falls below zero.
            const quantity = Math.min(each.quantity, its.there);
            its.there -= quantity;
            cost += quantity * its.cost;
            const sell = () => bookSold(db, { ...shelf, at, quantity: -quantity, source_id: randomUUID() });
            // Nobody can know a slip by its size as long as they don't know what was sold.
            if (quantity > 0) tell(sell, its.digits ? 0 : each.late);
          } else if (each.does === 'receives') {
            // The true stock grows, but the plain account doesn't: goods cost the shop something
            // here once they are sold.
            its.there += each.quantity;
            const unit_cost_micros = its.cost * 1_000_000;
            const came = { at, quantity: each.quantity, unit_cost_micros, source_id: randomUUID() };
            tell(() => bookMove(db, { ...shelf, ...came, kind: 'received' }));
          } else {
            // Kept as it is at this step, because `its.there` may have changed by the time a late
            // count is told.
            const { there } = its;
            // Only a first count that is told at once can be mistyped. One told late has the true
            // figure and still uses up the chance.
            const isFirst = !its.isCounted && each.late === 0;
            // With 12 on the shelf, `digits` of 1 gives 120, 2 gives 1,200 and -1 gives 1. Seven
            // stay seven at -1.
            const typed = isFirst ? mistyped(there, its.digits) : there;
            its.isCounted = true;
            // A later count always has the true figure, and so clears the mark that the first one
            // left.
            its.isMistyped = typed !== there;
            tell(() => {
              // Looked up when the count is told, not when it was made, because another count may
              // have been booked in between.
              const level = levelOf(db, shelf);
              // As whoever finishes a list: somebody has counted again since.
              if (level && !level.awaits_count && (level.counted_at ?? '') > at) return;
              // The slip and the right figure have the same time, and the one booked last has to
              // win. Goods with wrong `digits` get no slip, as their mistake has to last until the
              // next count.
              if (each.slip !== null && each.late === 0 && its.digits === 0)
                bookCount(db, { ...shelf, at, counted: each.slip, source_id: randomUUID() });
              bookCount(db, { ...shelf, at, counted: typed, source_id: randomUUID() });
            });
          }
          // Runs after the step has been added, so that what isn't late is told in the same step,
          // in the order in which it was added.
          for (const due of told.filter(({ after }) => after === n)) due.tell();
        }
        // Whatever falls due after the last step is told here. A sale at step 8 of 10 with `late`
        // at 3 has `after` at 11, which the loop never reaches.
        for (const due of told.filter(({ after }) => after >= steps.length)) due.tell();
        // A mistake that no later count put right would stay in the books as stock, so somebody
        // counts these goods once more, now.
        for (const { shelf, there } of goods.filter(({ isMistyped }) => isMistyped))
          bookCount(db, { ...shelf, at: new Date().toISOString(), counted: there, source_id: randomUUID() });

        // Without any count the ledger can't know how many there were to begin with, so those
        // goods are checked by their cost alone.
        for (const { shelf, there, isCounted } of goods)
          if (isCounted) expect(Number(levelOf(db, shelf)?.quantity)).toBe(there);
        expect(await spentBy(shop)).toBe(cost);
      },
    ),
    { numRuns: Number(process.env.RUNS ?? 60), seed: Number(process.env.SEED ?? 7) },
  );
});

type Early = typeof early extends fc.Arbitrary<infer Step> ? Step : never;
/**
 * `isRight` says whether a delivery comes with the true price of 1,000 or with what `first` holds,
 * which may be no price at all.
 */
const early = fc.oneof(
  fc.record({ does: fc.constant('sells' as const), quantity, late }),
  fc.record({ does: fc.constant('receives' as const), quantity, isRight: fc.boolean() }),
  fc.record({ does: fc.constant('counts' as const) }),
);

/** What a shop says in the end that does these things every seven hours, and puts its deliveries right. */
async function toldBy(
  { had, steps, first }: { had: number; steps: Early[]; first: number | undefined },
  unit_cost_minor?: number,
) {
  // The call before has left its faked date behind. Without this, `start` would slip back from
  // that one instead of from today.
  vi.useRealTimers();
  const start = Date.now() - 5 * DAY;
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  const shop = await server.business();
  const { shelf, receive, left } = someGoods(shop, null, unit_cost_minor ? { unit_cost_minor } : {});
  const now = () => new Date().toISOString();
  const waiting: { until: number; tell: () => void }[] = [];
  // The ledger is never told of `had`. Sales aren't held to what is there, so this may fall below
  // zero until a delivery comes.
  let there = had;
  let isPriced = false;
  // By then all tills have told of their sales.
  const last = [{ does: 'receives', quantity: 20, isRight: true }, { does: 'counts' }] as const;
  for (const [n, each] of [...steps, ...last].entries()) {
    vi.setSystemTime(start + n * 7 * 60 * MINUTE);
    const at = now();
    if (each.does === 'sells') {
      there -= each.quantity;
      const sold = { ...shelf, at, quantity: -each.quantity, source_id: randomUUID() };
      // What is told late costs what the others do by then, so that price has to be right.
      const until = first === 1_500 ? n : Math.min(n + each.late, steps.length - 1);
      // With four steps, a sale at step 2 that is three late is told at step 3, so none is left
      // over for the two closing steps.
      waiting.push({ until, tell: () => bookSold(shop.db, sold) });
    } else if (each.does === 'receives') {
      there += each.quantity;
      // True from the first delivery that has any price, right or wrong. Until then counts are
      // skipped, as they are while `there` is below zero.
      isPriced ||= each.isRight || first !== undefined;
      await receive({ quantity: each.quantity, unit_cost_minor: each.isRight ? 1_000 : first });
    } else if (isPriced && there >= 0)
      bookCount(shop.db, { ...shelf, at, counted: there, source_id: randomUUID() });
    for (const { tell } of waiting.filter(({ until }) => until === n)) tell();
  }
  const path = '/v1/inventory/deliveries';
  const { deliveries } = (await shop.owner.get(`${path}?outlet_id=${shop.outlet.id}`)).body;
  for (const { id, lines } of deliveries) {
    // Every delivery gets 1,000 a piece, also one that had it already, so that all prices are
    // right before the sheet is read.
    const right = { client_event_id: randomUUID(), lines: [{ id: lines[0].id, unit_cost_micros: 1e9 }] };
    expect((await shop.owner.post(`${path}/${id}/correct`, right)).status).toBe(200);
  }
  const sheet = `/v1/accounting/balance-sheet?as_of=${now().slice(0, 10)}`;
  const { assets, net_income, equity_total } = (await shop.owner.get(sheet)).body;
  return { left: left(), assets, net_income, equity_total };
}

test('a shop that types no cost earns and owns as much as one that did so on its first day', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.record({
        had: fc.nat({ max: 9 }),
        steps: fc.array(early, { minLength: 1, maxLength: 7 }),
        /** What other deliveries are said to cost at first, if anything. */
        first: fc.constantFrom(undefined, 1_500),
      }),
      async (days) => {
        // The second shop knows the cost of 1,000 from its first day. Steps and times are the
        // same, so that only the way the cost became known differs.
        expect(await toldBy(days)).toEqual(await toldBy(days, 1_000));
      },
    ),
    { numRuns: Number(process.env.RUNS ?? 60), seed: Number(process.env.SEED ?? 7) },
  );
});

test('what was sold before a delivery without a price costs once, though its price comes with a later one', async () => {
  const start = Date.now() - 5 * DAY;
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  const shop = await server.business();
  const { shelf, sell, receive } = someGoods(shop, null);
  sell(10);
  vi.setSystemTime(start + DAY);
  await receive({ quantity: 24 });
  vi.setSystemTime(start + 2 * DAY);
  await receive({ quantity: 10, unit_cost_minor: 15_000 });
  vi.setSystemTime(start + 3 * DAY);
  // 24 and 10 have come and 24 are there, so the ten missing are the ten sold before. At 15,000
  // they cost 150,000 once, not a second time as lost.
  bookCount(shop.db, { ...shelf, at: new Date().toISOString(), counted: 24, source_id: randomUUID() });
  expect(await spentBy(shop)).toBe(150_000);
});

test.each([0, 3])(
  'a delivery whose price is put right changes nothing about what somebody had counted before, after %i were sold',
  async (sold) => {
    const shop = await server.business();
    const { id, shelf, sell, receive } = someGoods(shop, null);
    if (sold > 0) sell(sold, new Date(Date.now() - 2 * MINUTE).toISOString());
    bookCount(shop.db, {
      ...shelf,
      at: new Date(Date.now() - MINUTE).toISOString(),
      counted: 5,
      source_id: randomUUID(),
    });
    await shop.owner.patch(`/v1/variants/${id}`, { unit_cost_minor: 1_000 });
    await receive({ quantity: 10, unit_cost_minor: 1_000 });
    // The move's own id names the line to correct, and its `source_id` the delivery.
    const [came] = shop.db.list(stockMoves, { kind: 'received' });
    const right = { client_event_id: randomUUID(), lines: [{ id: came!.id, unit_cost_micros: 1.5e9 }] };
    await shop.owner.post(`/v1/inventory/deliveries/${came!.source_id}/correct`, right);
    const tomorrow = new Date(Date.now() + DAY).toISOString().slice(0, 10);
    const { equity } = (await shop.owner.get(`/v1/accounting/balance-sheet?as_of=${tomorrow}`)).body;
    // The five counted keep their 1,000 each. The ten delivered now stand at 1,500, which makes
    // 15,000, and three sold before the count add 3,000 to that.
    expect(equity.map(({ amount }: BooksLine) => amount)).toEqual([5_000, 15_000 + sold * 1_000]);
  },
);

/**
 * `first` and `second` are what the two counts say, `days` the time between them, `sold` what was
 * sold in between, and `came` a delivery before both.
 */
interface FirstCounts {
  came?: number;
  first: number;
  sold: number;
  days: number;
  second: number;
}
// `gone` is how many pieces the shop pays for, sold ones included, and is negative when more turn
// up. Time matters: 48 and then 45 is a loss of three after six days, but a correction when
// counted again at once. Likewise 1,000 and then 9 is a slip after one day, and a loss of 991
// after eight.
test.each<[name: string, FirstCounts, gone: number]>([
  ['three were stolen', { first: 48, sold: 0, days: 6, second: 45 }, 3],
  ['somebody counts once more at once', { first: 48, sold: 0, days: 0, second: 45 }, 0],
  ['a thousand was typed for ten, and one sold', { first: 1_000, sold: 1, days: 1, second: 9 }, 1],
  ['one was typed for ten', { first: 1, sold: 3, days: 1, second: 7 }, 3],
  ['ten was typed for one', { first: 10, sold: 0, days: 1, second: 1 }, 0],
  ['a comma was left out', { first: 25, sold: 1, days: 1, second: 1.5 }, 1],
  ['of eight one is left', { first: 8, sold: 0, days: 6, second: 1 }, 7],
  ['of 24 three are left', { first: 24, sold: 0, days: 6, second: 3 }, 21],
  ['24 have come that nobody wrote down', { first: 3, sold: 3, days: 1, second: 24 }, 3 - 24],
  ['none was written down to begin with', { first: 0, sold: 0, days: 1, second: 24 }, 0],
  ['none was left, and 24 have come', { first: 0, sold: 3, days: 1, second: 21 }, 3 - 24],
  [
    '100 was typed for the ten that had come, and one is missing',
    { came: 10, first: 100, sold: 3, days: 1, second: 6 },
    4,
  ],
  ['so much is gone after a week', { first: 1_000, sold: 1, days: 8, second: 9 }, 991],
])('a second count: %s', async (_, { came = 0, first, sold, days, second }, gone) => {
  const shop = await server.business();
  const { shelf, sell } = someGoods(shop, null, came ? {} : { unit_cost_minor: 1_000 });
  const at = (ago: number) => new Date(Date.now() - ago).toISOString();
  const delivery = { kind: 'received' as const, quantity: came, unit_cost_micros: 1_000 * MICROS_PER_RUPIAH };
  // The minutes keep delivery, first count, sale and second count in this order even when `days`
  // is 0.
  bookMove(shop.db, { ...shelf, ...delivery, at: at(days * DAY + 20 * MINUTE) });
  bookCount(shop.db, { ...shelf, at: at(days * DAY + 9 * MINUTE), counted: first, source_id: randomUUID() });
  sell(sold, at(days * DAY + 5 * MINUTE));
  bookCount(shop.db, { ...shelf, at: at(0), counted: second, source_id: randomUUID() });
  expect(await spentBy(shop)).toBe(gone * 1_000);
});

test('a first cost that was mistyped after more had been sold than counted is no cost of theirs', async () => {
  const spent = [];
  // One shop types 80,000 and ten hours later 8,000, the other 8,000 at once. Both have sold 28
  // with only five counted, and 28 × 8,000 is 224,000.
  for (const typed of [[80_000, 8_000], [8_000]]) {
    const shop = await server.business();
    const { db } = shop;
    const { shelf, sell, item } = someGoods(shop, null);
    const at = (hours: number) => new Date(Date.now() - DAY + hours * 60 * MINUTE).toISOString();
    bookCount(db, { ...shelf, at: at(0), counted: 5, source_id: randomUUID() });
    sell(28, at(1));
    for (const [n, unit_cost_minor] of typed.entries()) {
      // Has to be read before the update, after which the item holds the new cost.
      const before = typedCosts(db, item.id);
      db.update(items, item.id, { unit_cost_minor });
      revalueTyped(db, item.id, before, at(2 + 10 * n));
    }
    spent.push(await spentBy(shop));
  }
  expect(spent).toEqual([224_000, 224_000]);
});
