import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import {
  bookCount,
  bookMove,
  changeStockUnit,
  levelOf,
  nextTurn,
  noteTypedCost,
  type Shelf,
  type StockMove,
  stockMoves,
} from './ledger.ts';
import { changeMove } from './recost.ts';
import { revalueTyped, typedCosts } from './revalue.ts';
import { stockValues } from './worth.ts';

const server = await startTestServer();
afterAll(() => server.close());

const came = fc.record({
  quantity: fc.integer({ min: 1, max: 40 }),
  /** In rupiah. Nobody knows it where it is missing. */
  cost: fc.option(fc.integer({ min: 1, max: 100_000 }), { freq: 4 }),
});
const step = fc.oneof(
  fc.record({ does: fc.constant('receives'), came }),
  fc.record({ does: fc.constant('sells'), quantity: fc.integer({ min: 1, max: 30 }) }),
  fc.record({ does: fc.constant('counts'), quantity: fc.nat({ max: 40 }) }),
  fc.record({ does: fc.constant('says what one costs'), quantity: fc.integer({ min: 1, max: 90_000 }) }),
  fc.record({ does: fc.constant('takes the last sale back') }),
);

test('a corrected delivery leaves the shelf, and what was sold from it, as if it had been typed right', async () => {
  const shop = await server.business();
  const { db } = shop;
  fc.assert(
    fc.property(
      fc.array(step, { maxLength: 5 }),
      came,
      fc.record({
        quantity: came.map(({ quantity }) => quantity),
        cost: fc.integer({ min: 1, max: 100_000 }),
      }),
      fc.array(step, { maxLength: 7 }),
      (earlier, typed, right, later) => {
        const [wrong, good] = [someGoods(shop, 0), someGoods(shop, 0)];
        let minute = 0;
        const lastSale = ({ shelf }: Pick<typeof good, 'shelf'>) => {
          const moves = db.list(stockMoves, shelf, { order: 'at' });
          const isBack = ({ source_id }: StockMove) =>
            moves.some((move) => move.source_id === source_id && move.quantity > 0);
          return moves.findLast((move) => move.kind === 'sold' && !isBack(move));
        };
        /** What was sold before it came has the rest of its cost from the next delivery. */
        const wasThere = (goods: typeof good) => {
          const sale = lastSale(goods);
          const until = db.list(stockMoves, goods.shelf).filter(({ at }) => sale && at <= sale.at);
          return sale !== undefined && until.reduce((sum, { quantity }) => sum + quantity, 0) >= 0;
        };
        const happens = (each: { does: string }) => {
          minute++;
          if (each.does === 'takes the last sale back' && ![wrong, good].every(wasThere)) return;
          for (const goods of [wrong, good]) play(goods, each);
        };
        const play = (
          { shelf, item }: typeof good,
          { does, came, quantity }: { does: string; came?: typeof typed; quantity?: number },
        ) => {
          const at = new Date(Date.UTC(2026, 1, 1, 0, minute)).toISOString();
          if (does === 'says what one costs') {
            const before = typedCosts(db, item.id);
            db.update(items, item.id, { unit_cost_minor: quantity! });
            return revalueTyped(db, item.id, before, at);
          }
          if (does === 'counts') return bookCount(db, { ...shelf, at, counted: quantity! });
          if (does === 'takes the last sale back') {
            const { quantity, id: _, ...sale } = lastSale({ shelf })!;
            return bookMove(db, { ...sale, at, turn: nextTurn(), quantity: -quantity, batch_id: undefined });
          }
          if (does === 'sells')
            return bookMove(db, {
              ...shelf,
              at,
              kind: 'sold',
              quantity: -quantity!,
              source_id: randomUUID(),
            });
          const { cost } = came!;
          const unit_cost_micros = cost && cost * MICROS_PER_RUPIAH;
          return bookMove(db, { ...shelf, at, kind: 'received', quantity: came!.quantity, unit_cost_micros });
        };
        const movesOf = ({ id }: typeof good) =>
          db.list(stockMoves, { item_variant_id: id }, { order: 'at' });
        for (const each of earlier) happens(each);
        minute++;
        play(wrong, { does: 'receives', came: typed });
        play(good, { does: 'receives', came: right });
        const { id } = movesOf(wrong).at(-1)!;
        for (const each of later) happens(each);
        changeMove(db, id, { quantity: right.quantity, unit_cost_micros: right.cost * MICROS_PER_RUPIAH });

        /**
         * What a typed cost has changed goes against what was paid, and what a price says of goods that were counted
         * before against the owner's capital. Neither was sold.
         */
        const said = ({ id }: typeof good, cause: 'priced' | 'found') =>
          db.list(stockValues, { item_variant_id: id, cause }).reduce((sum, { amount }) => sum + amount, 0);
        const seen = (goods: typeof good) => {
          const { quantity, worth } = levelOf(db, goods.shelf)!;
          const moves = movesOf(goods);
          return {
            quantities: [quantity, ...moves.map((move) => move.quantity)],
            found: typed.cost ? said(goods, 'found') : 0,
            rupiah: [
              worth ?? 0,
              typed.cost ? said(goods, 'priced') : 0,
              ...moves.map((move) => (move.unit_cost_micros ?? 0) / MICROS_PER_RUPIAH),
            ],
          };
        };
        const [corrected, meant] = [seen(wrong), seen(good)];
        expect(corrected.quantities).toEqual(meant.quantities);
        for (const [which, rupiah] of meant.rupiah.entries())
          expect(Math.abs(corrected.rupiah[which]! - rupiah)).toBeLessThan(2);
        // Less than a rupiah isn't noted, each time.
        const steps = earlier.length + later.length;
        expect(Math.abs(corrected.found - meant.found)).toBeLessThan(steps + 2);
      },
    ),
    { numRuns: Number(process.env.RUNS ?? 100), seed: Number(process.env.SEED ?? 7) },
  );
});

test('a sale of unknown cost that is called off after a count has never cost anything', async () => {
  const shop = await server.business();
  const { db } = shop;
  const { shelf } = someGoods(shop, 10);
  const at = (minute: number) => `2026-02-01T00:0${minute}:00.000Z`;
  const sale = {
    ...shelf,
    kind: 'sold' as const,
    source_id: randomUUID(),
    at: at(1),
    unit_cost_micros: null,
  };
  bookMove(db, { ...sale, quantity: -2 });
  const unit_cost_micros = 500 * MICROS_PER_RUPIAH;
  bookMove(db, { ...shelf, at: at(2), kind: 'received', quantity: 5, unit_cost_micros });
  bookCount(db, { ...shelf, at: at(3), counted: 13 });
  bookMove(db, { ...sale, quantity: 2 });
  expect(db.list(stockValues, { ...shelf, cause: 'sold' })).toEqual([]);
});

test('nobody has paid for goods that were only counted, also once a guest has brought one back', async () => {
  const shop = await server.business();
  const { db } = shop;
  const { shelf, item } = someGoods(shop, 50, { unit_cost_minor: 20_000 });
  const sale = { ...shelf, kind: 'sold' as const, source_id: randomUUID() };
  bookMove(db, { ...sale, at: '2026-02-01T00:01:00.000Z', quantity: -2 });
  bookMove(db, { ...sale, at: '2026-02-01T00:02:00.000Z', quantity: 1 });
  const before = typedCosts(db, item.id);
  db.update(items, item.id, { unit_cost_minor: 9_000 });
  revalueTyped(db, item.id, before, '2026-02-01T00:03:00.000Z');
  expect(levelOf(db, shelf)?.worth).toBe(49 * 9_000);
  expect(db.list(stockValues, { ...shelf, cause: 'priced' })).toEqual([]);
});

test.each<[string, (db: Db, shelf: Shelf, at: string) => void]>([
  ['was counted first', (db, shelf, at) => bookCount(db, { ...shelf, at, counted: 12 })],
  [
    'went over from pieces to grams',
    (db, shelf, at) => {
      const { avg_micros } = changeStockUnit(db, levelOf(db, shelf)!, 5_000, at);
      noteTypedCost(db, shelf.outlet_id, { ...shelf, unit_cost_micros: avg_micros!, at });
    },
  ],
])('a sale that is told after its shelf %s costs what it would have at once', async (_, happens) => {
  const shop = await server.business();
  const { db } = shop;
  const at = (minute: number) => `2026-02-01T00:0${minute}:00.000Z`;
  const seen = [false, true].map((isLate) => {
    const { shelf } = someGoods(shop, null, { unit_cost_minor: 120 });
    const come = (minute: number, cost: number) => {
      const unit_cost_micros = cost * MICROS_PER_RUPIAH;
      bookMove(db, { ...shelf, at: at(minute), kind: 'received', quantity: 10, unit_cost_micros });
    };
    const sell = () =>
      bookMove(db, { ...shelf, kind: 'sold', at: at(2), quantity: -2, source_id: randomUUID() });
    come(1, 3_000);
    if (!isLate) sell();
    come(3, 4_000);
    happens(db, shelf, at(4));
    if (isLate) sell();
    const { quantity, worth } = levelOf(db, shelf)!;
    const values = db.list(stockValues, shelf);
    const found = values
      .filter(({ cause }) => cause === 'found')
      .reduce((sum, { amount }) => sum + amount, 0);
    // What was found beside it is the owner's, and none of it a cost of these days.
    return {
      quantity,
      paid: Math.round(worth! - found),
      costs: values.filter(({ cause }) => cause !== 'found'),
    };
  });
  expect(seen[1]).toEqual(seen[0]);
});

test('what nobody counts costs what was paid last, whatever an earlier delivery turns out to have cost', async () => {
  const shop = await server.business();
  const { db } = shop;
  const { shelf, item, id: size, sell } = someGoods(shop, null);
  db.update(items, item.id, { is_inventory_tracked: false });
  const at = (minute: number) => `2026-02-01T00:0${minute}:00.000Z`;
  const come = (minute: number, quantity: number, cost: number) => {
    const unit_cost_micros = cost * MICROS_PER_RUPIAH;
    bookMove(db, { ...shelf, at: at(minute), kind: 'received', quantity, unit_cost_micros });
    db.update(itemVariants, size, { unit_cost_minor: cost });
  };
  come(1, 8, 7_000);
  sell(1, at(2));
  come(3, 2, 1_000);
  sell(7, at(4));
  const first = db.first(stockMoves, { ...shelf, at: at(1) })!;
  changeMove(db, first.id, { unit_cost_micros: 9_000 * MICROS_PER_RUPIAH });
  const sales = db.list(stockMoves, { ...shelf, kind: 'sold' }, { order: 'at' });
  expect(sales.map((sale) => sale.unit_cost_micros! / MICROS_PER_RUPIAH)).toEqual([9_000, 1_000]);
});
