import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

const TOTAL = 72_800;
const taken = fc.record({
  deposit: fc.integer({ min: 1, max: TOTAL / 100 }).map((hundreds) => hundreds * 100),
  /** Whether the other till's money arrives before the goods leave, behind them, or never. */
  arrives: fc.constantFrom('before', 'after', 'never'),
});

test('what another till has taken and is still sending is asked for by nobody, and squares the order once it comes', async () => {
  const laundry = await openLaundry(server);
  const { till, anIntake, row, act, db, board } = laundry;
  await fc.assert(
    fc.asyncProperty(taken, async ({ deposit, arrives }) => {
      const opened = await till.outbox.post('/v1/orders', anIntake({ follows_minor: deposit }));
      const id = opened.body.titipan.order_id as string;
      const arrive = () =>
        till.outbox.post(`/v1/orders/${id}/partial-pay`, { ...event(), method: 'cash', amount: deposit });
      const owed = TOTAL - deposit;
      expect((await row(id)).balance_minor).toBe(owed);
      if (arrives === 'before') await arrive();
      expect((await row(id)).balance_minor).toBe(owed);
      if (owed > 0) expect((await act(id, 'collect', cash(TOTAL))).body).toMatchObject({ due_minor: owed });
      expect((await act(id, 'collect', cash(owed))).status).toBe(200);
      if (arrives === 'after') await arrive();
      const sum = db.list(payments, { order_id: id }).reduce((all, { amount }) => all + amount, 0);
      expect(sum).toBe(arrives === 'never' ? owed : TOTAL);
      const [gone] = (await board()).filter(({ order_id }) => order_id === id);
      expect(gone).toMatchObject({ status: 'collected', overpaid_kept_minor: 0 });
    }),
    { seed: 3, numRuns: 12 },
  );
});
