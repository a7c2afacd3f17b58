/*
 * Tells a random story of three outlets twice and compares the quantities and costs it ends with.
 * In the first telling sales may arrive late and deliveries are corrected afterwards; the second
 * books each step in its turn, with the right figures from the start. Where a cost was typed for
 * the item, both tellings go alike, in turn and with corrections. Moves bear the time of their
 * step, not of their arrival, and each telling has goods of its own.
 */
import { randomUUID } from 'node:crypto';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { carry } from './carry.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove, levelOf, stockMoves } from './ledger.ts';
import { bookSold, changeMove } from './recost.ts';

const server = await startTestServer();
afterAll(() => server.close());

const MINUTE = 60_000;
const where = fc.nat({ max: 2 });
const quantity = fc.integer({ min: 1, max: 9 });
/** In thousands of rupiah. */
const cost = fc.integer({ min: 1, max: 9 });
/**
 * By how many steps a sale is late. The highest, 4, is tied to the 5 in `isThere`.
 */
const late = fc.constantFrom(0, 0, 1, 2, 4);
const step = fc.oneof(
  fc.record({ does: fc.constant('receives' as const), where, quantity, cost }),
  fc.record({ does: fc.constant('sells' as const), where, quantity, late }),
  fc.record({ does: fc.constant('sends' as const), where, to: where, quantity }),
  fc.record({ does: fc.constant('takes back' as const), to: where, which: fc.nat({ max: 4 }) }),
  fc.record({ does: fc.constant('corrects' as const), which: fc.nat({ max: 4 }), quantity, cost }),
  fc.record({ does: fc.constant('counts' as const), where, quantity }),
);
type Step = typeof step extends fc.Arbitrary<infer Value> ? Value : never;

/**
 * The first three deliveries brought 12, so they are only corrected upwards, to 13 up to 21.
 */
const corrected = ({ which, quantity, cost }: Step & { does: 'corrects' }) => ({
  quantity: which < 3 ? 12 + quantity : quantity,
  cost,
});

/** What somebody corrects later, had it been typed right. Three deliveries have come before. */
function rightFigures(steps: readonly Step[]) {
  const right: { quantity: number; cost: number }[] = [];
  let deliveries = 3;
  for (const each of steps) {
    if (each.does === 'receives') deliveries++;
    // A correction of a delivery that hasn't come yet does nothing, just as in `tell`. Of two for
    // the same delivery the later one stays.
    if (each.does === 'corrects' && each.which < deliveries) right[each.which] = corrected(each);
  }
  return right;
}

test('three outlets hold and have sold, at the cost of then, what they would if all had been told at once and typed right', async () => {
  const shop = await server.business();
  const { db } = shop;
  const others = ['Kemang', 'Bekasi'].map((name) =>
    db.insert(outlets, { ...shop.outlet, id: randomUUID(), name }),
  );
  const places = [shop.outlet, ...others].map(({ id }) => id);

  /** The same story, each step when it gets here. */
  function tell(steps: readonly Step[], isTold: boolean, isTyped: boolean) {
    const { id: item_variant_id, item } = someGoods(shop, null);
    const shelfOf = (where: number) => ({ outlet_id: places[where]!, item_variant_id });
    const timeOf = (n: number) => new Date(Date.UTC(2026, 1, 1) + n * MINUTE).toISOString();
    const micros = (cost: number) => cost * 1000 * MICROS_PER_RUPIAH;
    const right = isTold ? [] : rightFigures(steps);
    let deliveries = 0;
    const receive = (where: number, at: string, quantity: number, cost: number) => {
      // Deliveries are numbered as they come, which is also their order by time: the same number
      // finds them in `right` and in the sorted moves that a correction looks through.
      const came = right[deliveries++] ?? { quantity, cost };
      const unit_cost_micros = micros(came.cost);
      bookMove(db, { ...shelfOf(where), at, kind: 'received', quantity: came.quantity, unit_cost_micros });
    };
    if (isTyped) db.update(items, item.id, { unit_cost_minor: 120 });
    for (const where of [1, 2]) receive(where, timeOf(where - 9), 12, 4);
    // Here the first outlet's goods are found by a count instead of bought, so no delivery says
    // what they cost.
    if (isTyped) bookCount(db, { ...shelfOf(0), at: timeOf(-5), counted: 12 });
    else receive(0, timeOf(-6), 12, 3);

    // The half puts a late sale between two steps: one of step 3 that is 2 late gets 5.5 and is
    // booked after step 5, still with the time of step 3.
    const arriving = steps
      .map((each, n) => ({
        each,
        n,
        arrives: n + (isTold && !isTyped && 'late' in each && each.late ? each.late + 0.5 : 0),
      }))
      .sort((a, b) => a.arrives - b.arrives);
    const isBack = new Set<string>();
    for (const { each, n } of arriving) {
      const at = timeOf(n);
      if (each.does === 'receives') receive(each.where, at, each.quantity, each.cost);
      else if (each.does === 'counts')
        bookCount(db, { ...shelfOf(each.where), at, counted: each.quantity + 3 });
      else if (each.does === 'sells')
        bookSold(db, { ...shelfOf(each.where), at, quantity: -each.quantity, source_id: `${n} ${item.id}` });
      else if (each.does === 'sends' && each.to !== each.where) {
        const from = shelfOf(each.where);
        // The average as known when this is told. A correction told later may still change it, and
        // the costs at both outlets must come out right all the same.
        const unit_cost_micros = levelOf(db, from)!.avg_micros ?? null;
        carry(
          db,
          { ...from, at, source_id: randomUUID(), quantity: each.quantity, unit_cost_micros },
          places[each.to]!,
        );
      } else if (each.does === 'corrects' && isTold) {
        const came = db.list(stockMoves, { item_variant_id, kind: 'received' }, { order: 'at' })[each.which];
        const { quantity, cost } = corrected(each);
        if (came) changeMove(db, came.id, { quantity, unit_cost_micros: micros(cost) });
      } else if (each.does === 'takes back') {
        // A sale arrives at most 4.5 steps late, so by then both tellings have it and `which`
        // picks the same one. What was sold in step 2 can come back from step 8 on.
        const isThere = (at: number) => steps[at]?.does === 'sells' && at + 5 < n;
        // Returns are `sold` moves too, with the source_id of their sale but a quantity above
        // zero, so the sign keeps them out.
        const sold = db
          .list(stockMoves, { item_variant_id, kind: 'sold' }, { order: 'at' })
          .filter(({ source_id, quantity }) => quantity < 0 && isThere(Number.parseInt(source_id!, 10)))[
          each.which
        ];
        if (!sold || isBack.has(sold.id)) continue;
        isBack.add(sold.id);
        const { outlet_id, unit_cost_micros, source_id } = sold;
        const goods = { outlet_id, item_variant_id, at, unit_cost_micros, quantity: -sold.quantity };
        // Goods come back to the outlet that sold them first, at the cost of that sale, and are
        // carried from there to the one that took them.
        bookMove(db, { ...goods, kind: 'sold', source_id });
        if (outlet_id !== places[each.to]) carry(db, { ...goods, source_id: randomUUID() }, places[each.to]!);
      }
    }
    const moves = db.list(stockMoves, { item_variant_id }, { order: 'at' });
    const carried = moves.filter(({ kind }) => kind.startsWith('transfer'));
    // Transfers out are negative, so 5 that leave and arrive at 4,000 rupiah add up to a `lost` of
    // 0. Sales are listed by time, so each stands at the same place in both tellings.
    return {
      figures: places.map((_, where) => levelOf(db, shelfOf(where))!.quantity),
      lost:
        carried.reduce((sum, { quantity, unit_cost_micros }) => sum + quantity * (unit_cost_micros ?? 0), 0) /
        MICROS_PER_RUPIAH,
      rupiah: [
        ...places.map((_, where) => levelOf(db, shelfOf(where))!.worth!),
        ...moves
          .filter(({ kind }) => kind === 'sold')
          .map((move) => (move.unit_cost_micros ?? 0) / MICROS_PER_RUPIAH),
      ],
    };
  }

  fc.assert(
    fc.property(fc.array(step, { minLength: 2, maxLength: 14 }), fc.boolean(), (steps, isTyped) => {
      const [told, happened] = [tell(steps, true, isTyped), tell(steps, isTyped, isTyped)];
      expect(Math.abs(told.lost)).toBeLessThan(1);
      expect(told.figures).toEqual(happened.figures);
      // Averages are rounded on the way, so amounts may differ a little: for 48,000 rupiah by less
      // than 50.
      for (const [at, rupiah] of happened.rupiah.entries())
        expect(Math.abs(told.rupiah[at]! - rupiah)).toBeLessThan(2 + Math.abs(rupiah) / 1_000);
    }),
    { numRuns: Number(process.env.RUNS ?? 100), seed: Number(process.env.SEED ?? 7) },
  );
});
