import { randomUUID } from 'node:crypto';
import type { BooksLine } from '@meradin/wire/books/books';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove, levelOf } from './ledger.ts';
import { bookSold } from './recost.ts';

const server = await startTestServer();
afterAll(() => server.close());

const MINUTE = 60_000;
const which = fc.nat({ max: 1 });
const quantity = fc.integer({ min: 1, max: 9 });
/** After how many further steps the server hears of it. */
const late = fc.constantFrom(0, 0, 0, 1, 3);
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

test('in the first days of a shop, whoever says the truth earns what a plain account says', async () => {
  const start = Date.now() - 3 * 86_400_000;
  await fc.assert(
    fc.asyncProperty(
      fc.array(fc.record({ there: fc.nat({ max: 20 }), cost: fc.integer({ min: 1, max: 9 }) }), {
        minLength: 2,
        maxLength: 2,
      }),
      fc.array(step, { minLength: 2, maxLength: 10 }),
      async (beginnings, steps) => {
        const shop = await server.business();
        const { db } = shop;
        const goods = beginnings.map(({ there, cost }) => ({
          ...someGoods(shop, null, { unit_cost_minor: cost * 1_000 }),
          there,
          cost: cost * 1_000,
          isCounted: false,
        }));
        const told: { after: number; tell: () => void }[] = [];
        let cost = 0;
        for (const [n, each] of steps.entries()) {
          const at = new Date(start + n * 60 * MINUTE).toISOString();
          const its = goods[each.which]!;
          const { shelf } = its;
          const tell = (tells: () => void) => told.push({ after: n + each.late, tell: tells });
          if (each.does === 'sells') {
            const quantity = Math.min(each.quantity, its.there);
            its.there -= quantity;
            cost += quantity * its.cost;
            if (quantity > 0)
              tell(() => bookSold(db, { ...shelf, at, quantity: -quantity, source_id: randomUUID() }));
          } else if (each.does === 'receives') {
            its.there += each.quantity;
            const unit_cost_micros = its.cost * 1_000_000;
            const came = { at, quantity: each.quantity, unit_cost_micros, source_id: randomUUID() };
            tell(() => bookMove(db, { ...shelf, ...came, kind: 'received' }));
          } else {
            const { there } = its;
            its.isCounted = true;
            tell(() => {
              const level = levelOf(db, shelf);
              // As whoever finishes a list: somebody has counted again since.
              if (level && !level.awaits_count && (level.counted_at ?? '') > at) return;
              if (each.slip !== null && each.late === 0)
                bookCount(db, { ...shelf, at, counted: each.slip, source_id: randomUUID() });
              bookCount(db, { ...shelf, at, counted: there, source_id: randomUUID() });
            });
          }
          for (const due of told.filter(({ after }) => after === n)) due.tell();
        }
        for (const due of told.filter(({ after }) => after >= steps.length)) due.tell();

        for (const { shelf, there, isCounted } of goods)
          if (isCounted) expect(Number(levelOf(db, shelf)?.quantity)).toBe(there);
        const days = `from=${new Date(start - 86_400_000).toISOString().slice(0, 10)}&to=${new Date().toISOString().slice(0, 10)}`;
        const { revenue, cogs, expenses } = (await shop.owner.get(`/v1/accounting/pl?${days}`)).body;
        const spent = [...cogs, ...expenses].reduce((sum: number, { amount }: BooksLine) => sum + amount, 0);
        const earned = revenue.reduce((sum: number, { amount }: BooksLine) => sum + amount, 0);
        expect(spent - earned).toBe(cost);
      },
    ),
    { numRuns: Number(process.env.RUNS ?? 60), seed: Number(process.env.SEED ?? 7) },
  );
});
