import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { customers } from '../customers/rows.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

const MINUTE = 60_000;

/** What moves money at a till, each as it comes out of its queue. */
const WRITES = ['sale', 'bill', 'to the safe', 'pay-in', 'expense', 'top-up', 'count'] as const;

const aDay = fc.record({
  write: fc.constantFrom(...WRITES),
  /** With a connection and without one by turns, in minutes. */
  stretches: fc.array(fc.integer({ min: 40, max: 240 }), { minLength: 1, maxLength: 5 }),
  /** How long ago it says that it was. */
  share: fc.double({ min: 0, max: 1, noNaN: true }),
});

test('a till is believed about the past while it was away, and else the owner’s first page says so', async () => {
  await fc.assert(
    fc.asyncProperty(aDay, async ({ write, stretches, share }) => {
      vi.setSystemTime('2026-07-15T01:00:00Z');
      const shop = await server.business();
      const till = await openTill(shop);
      const { deviceId, token } = shop.device();
      const about = { 'X-Till': `${deviceId} 0 ${token} 1.0` };
      const ask = () => till.send('GET', '/v1/outlets', undefined, about);
      const outlet_id = shop.outlet.id;
      const bill = await till.post('/v1/orders', anOrder(outlet_id, { lines: [aLine()] }));
      const member = { name: 'Ayu', tier: 'reguler', loyalty_points: 0, notes: '' } as const;
      const { id: customer } = shop.db.insert(customers, member);
      await ask();

      const began = Date.now();
      let awaySince = 0;
      for (const [at, minutes] of stretches.entries()) {
        const end = Date.now() + minutes * MINUTE;
        if (at % 2 === 1) awaySince = Date.now();
        else
          while (Date.now() + 5 * MINUTE < end) {
            vi.setSystemTime(Date.now() + 5 * MINUTE);
            await ask();
          }
        vi.setSystemTime(end);
      }
      const isBack = stretches.length % 2 === 0;
      const now = Date.now();
      const done = Math.round(began + share * (now - began));
      const since = isBack ? awaySince : now - 15 * MINUTE;
      // To some minutes, nobody can say.
      fc.pre(Math.abs(done - since) > 11 * MINUTE);

      const by = { actor_user_id: till.user.id };
      const moves = `/v1/shifts/${till.shiftId}/till-movements`;
      const cash = {
        category: 'x',
        category_id: expenseCategories[0]!.id,
        note: 'x',
        payment_source: 'drawer',
      };
      const [path, body] = {
        sale: ['/v1/sales', aSale(outlet_id)],
        bill: [`/v1/orders/${bill.body.order_id}/close-and-pay`, aClose([aLine()])],
        'to the safe': [moves, { type: 'drop', amount: 5_000, reason: '', ...by }],
        'pay-in': [moves, { type: 'pay_in', amount: 5_000, reason: '', ...by }],
        expense: ['/v1/expenses', { ...cash, outlet_id, amount_minor: 5_000, ...by }],
        'top-up': [
          `/v1/customers/${customer}/stored-value/topup`,
          { outlet_id, payment: { method: 'cash', amount: 50_000 } },
        ],
        count: [`/v1/shifts/${till.shiftId}/close`, { counted_cash: 0, closed_by_user_id: till.user.id }],
      }[write] as [string, object];
      const client_event_id = randomUUID();
      const client_created_at = new Date(done).toISOString();
      const later = { ...about, 'Idempotency-Key': client_event_id, 'X-Queued-At': client_created_at };
      const answer = await till.post(path, { ...body, client_event_id, client_created_at }, later);
      expect(answer.body?.error).toBeUndefined();

      const days = 'from=2026-07-14&to=2026-07-17&scope=sensitive';
      const { events } = (await shop.owner.get(`/v1/audit-events?${days}`)).body;
      const doubted = events.filter(({ is_unproven }: { is_unproven: boolean }) => is_unproven);
      expect(doubted).toHaveLength(done > since ? 0 : 1);
    }),
    { seed: 113, numRuns: 40 },
  );
});
