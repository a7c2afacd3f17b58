/*
 * Plays up to three random actions on a rental game through one till, then sends a payment that
 * was worked out as if none of them had happened. That payment goes through the till's outbox with
 * `queued: true` and carries its own stop time. Whatever the actions did to the bill, the payment
 * has to be accepted, and the cash the shift expects has to match what sales, open bills and
 * overpaid bills account for. The steps share one faked clock that only moves forward within a
 * run.
 */
import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { overpaidBills } from '../bills/overpaid.ts';
import { floorTables } from '../tables/tables.ts';
import { aLine, anOrder, figuresOf, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { rentOut } from './hall.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

/** What another till does with a game, while the one that is paid for it has no connection. */
const MEANWHILE = [
  ...['stops', 'pauses', 'goes on', 'adds a package', 'moves', 'serves a drink', 'is paid a part', 'is paid'],
  ...['joins others', 'cancels'],
] as const;
/**
 * `does` may be empty, and that case alone has to end in a closed bill below. `ahead` is money
 * paid on the bill before the connection is lost, so the late payment has to leave it out.
 */
const meanwhile = fc.record({
  does: fc.array(fc.constantFrom(...MEANWHILE), { maxLength: 3 }),
  /** Minutes before each: their hour may be over by then. */
  after: fc.constantFrom(5, 25),
  ahead: fc.constantFrom(0, 10_000),
});

test('of a game that is paid late, what is missing or too much is said, and nothing is sold short', async () => {
  await fc.assert(
    fc.asyncProperty(meanwhile, async ({ does, after, ahead }) => {
      // Only `Date` is replaced, so real timers and network calls still finish while the clock
      // stands still between calls to `setSystemTime`. Setting it anew puts each run back at noon
      // UTC, however far the run before had moved it.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
      const shop = await server.business();
      const { db, outlet } = shop;
      const till = await openTill(shop, 'owner');
      const [unit, next] = ['M1', 'M2'].map(
        (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
      ) as [string, string];
      rentOut(db, outlet.id, [unit, next]);
      const now = () => Math.floor(Date.now() / 1000);
      const event = () => ({ client_event_id: randomUUID() });
      const sent = () => ({ ...event(), device_sent_at: now() });
      const session_id = randomUUID();
      const game = `/v1/rental/sessions/${session_id}`;
      const began = { started_at_device: now(), terms: {}, bill: { new: event() } };
      const started = { ...sent(), ...began, session_id, table_id: unit, mode: 'open' };
      const { order_id } = (await till.post('/v1/rental/sessions', started)).body;
      const bill = `/v1/orders/${order_id}`;
      const open = async (): Promise<ActiveOrder[]> =>
        (await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body.orders;
      const payPart = (amount: number) =>
        till.post(`${bill}/partial-pay`, { ...event(), method: 'cash', amount });
      if (ahead > 0) await payPart(ahead);
      // The moment the guests left according to the till without a connection: 13:00 UTC in each
      // run, fixed before the other actions move the clock.
      const leftAt = now() + 3_600;

      const tell = (type: string, more: object = {}) =>
        till.post(`${game}/events`, { ...sent(), type, device_time: now(), ...more });
      const stop = () => till.post(`${game}/stop`, { ...sent(), stopped_at_device: now() });
      // Stops the game first, so that its time can be on the bill before the lines are read. The
      // total then comes from what the server lists, without cancelled lines, and a bill that is
      // no longer listed gives no lines at all.
      const pay = async () => {
        await stop();
        const lines = ((await open()).find(({ id }) => id === order_id)?.lines ?? []).filter(
          ({ kitchen_state }) => kitchen_state !== 'cancelled',
        );
        const tax_total = addAmounts(lines.map(({ tax_amount_fixed = 0 }) => tax_amount_fixed ?? 0));
        const figures = figuresOf(lines as never, { tax_total });
        const paid = (await open()).find(({ id }) => id === order_id)?.paid_to_date_minor ?? 0;
        // Only the rest is paid: with a total of 33,000 and 10,000 paid before, that is 23,000. A
        // bill that already took more than its total is closed with 0, not with a negative amount.
        const payment = { method: 'cash', amount: Math.max(0, figures.grand_total - paid) };
        return till.post(`${bill}/close-and-pay`, { ...event(), ...figures, payment });
      };
      // The keys have to match the words in `MEANWHILE`, as the loop below looks each action up by
      // its word.
      const acts = {
        stops: stop,
        pauses: () => tell('pause'),
        'goes on': () => tell('resume'),
        'adds a package': () => tell('extend', { minutes: 120, extend_as: 'package' }),
        moves: () => tell('move', { target_table_id: next }),
        'serves a drink': () =>
          till.post(`${bill}/lines`, { ...event(), lines: [aLine({ unit_price_minor: 8_000 })] }),
        'is paid a part': () => payPart(5_000),
        'is paid': pay,
        'joins others': async () => {
          const others = (await till.post('/v1/orders', anOrder(outlet.id))).body.order_id;
          return till.post(`/v1/orders/${others}/absorb`, { ...event(), source_order_id: order_id });
        },
        cancels: () => till.post(`${bill}/void`, { ...event(), reason: 'Salah' }),
      };
      for (const one of does) {
        vi.setSystemTime(Date.now() + after * 60_000);
        const answer = await acts[one as keyof typeof acts]();
        // An action may be refused, such as resuming a game that isn't paused, so a 4xx answer is
        // fine. Only a server error fails the run here.
        expect(answer.status, `${one}: ${JSON.stringify(answer.body)}`).toBeLessThan(500);
      }
      // The payment arrives a minute after whichever is later, the guests leaving or the last
      // action. Three actions 25 minutes apart end at 13:15, so it arrives at 13:16; three at 5
      // minutes end at 12:15, so it arrives at 13:01.
      vi.setSystemTime(Math.max(Date.now(), leftAt * 1000) + 60_000);

      // The figures are fixed at 30,000 plus 3,000 tax and never look at the bill as it is now,
      // which is what makes them late. With 10,000 paid ahead the cash is 23,000, otherwise
      // 33,000.
      const late = await till.outbox.post(`${bill}/close-and-pay`, {
        ...event(),
        ...figuresOf([aLine({ unit_price_minor: 30_000 })], { tax_total: 3_000 }),
        lines_gross_minor: 30_000,
        payment: { method: 'cash', amount: 33_000 - ahead },
        rental_stops: [{ ...sent(), session_id, stopped_at_device: leftAt }],
        queued: true,
      });
      expect(late.status, JSON.stringify(late.body)).toBe(200);
      const { status, due_minor = 0, overpaid_minor = 0 } = late.body;
      // The list has no outlet filter, so the sum relies on `db` holding no overpaid bills but
      // those of this run.
      const tooMuch = addAmounts(db.list(overpaidBills, { returned_at: null }).map(({ amount }) => amount));
      expect(overpaid_minor).toBe(tooMuch);
      // One that has grown, and that two tills were paid for, may owe nothing; somebody still closes it.
      if (due_minor > 0) expect(status).toBe('partial_paid');
      else if (does.length === 0) expect(status).toBe('closed');
      const { expected_cash, net_sales } = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
      const onBills = addAmounts((await open()).map(({ paid_to_date_minor }) => paid_to_date_minor));
      // Cash that was taken has to show up in one of three places: sales, part payments on bills
      // still open, or money to be returned. A payment that was dropped or counted twice would
      // break the sum.
      expect(expected_cash).toBe(net_sales + onBills + tooMuch);
    }),
    { numRuns: 20 },
  );
});
