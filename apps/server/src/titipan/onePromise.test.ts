/*
 * Plays random steps on one order, some of them at a till that is cut off and sends them later,
 * and checks that the books agree with the cash that changed hands. A step reads the order, makes
 * its call where that fits, and corrects `given`, a sum kept apart from the server's own payments.
 * Once the queue is sent, payments, drawer and balance are held against it. The runs share one
 * laundry, but each takes in its own order.
 */
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { orders, payments } from '../bills/rows.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { event, openLaundry } from './laundry.fixture.ts';
import { stateOf } from './rows.ts';
import { titipanRows } from './titipanRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

/** What a till does that nobody can reach, and sends later. */
const AWAY = ['pay', 'take some', 'fetch'] as const;
/**
 * `isAway` counts only for the steps in `AWAY`. `share` is read differently by each step: as
 * quarters of the balance, as a multiple of a price, or as the way that change is given.
 */
const step = fc.record({
  isAway: fc.boolean(),
  does: fc.constantFrom(...AWAY, 'pay', 'add', 'make good', 'give up', 'return', 'void', 'send'),
  share: fc.integer({ min: 1, max: 4 }),
});

test('whatever two tills do with an order, and whenever it arrives: money, price and what is still owed agree', async () => {
  const { till, owner, takeIn, db, agreed, shift } = await openLaundry(server);
  const kind = fc.constantFrom('dropoff' as const, 'preorder' as const);
  await fc.assert(
    fc.asyncProperty(kind, fc.array(step, { minLength: 2, maxLength: 8 }), async (kind, steps) => {
      const one = { lines: [aLine({ open_name: 'Kue', unit_price_minor: 72_800 })] };
      const { order_id: id } = await takeIn({ kind }, kind === 'preorder' ? one : {});
      // Goods that were brought back stand under another order, which `taken_up_as` leads to.
      const row = () => {
        const state = stateOf(db, { id: stateOf(db, { id }).taken_up_as ?? id });
        return titipanRows(db, [state], { serverUrl: '', now: new Date().toISOString() })[0]!;
      };
      // Earlier runs have used the same shift, so only the difference from here on belongs to this
      // order.
      const drawer = (await shift()).expected_cash;
      /** What their customer has paid, less what they got back. */
      let given = 0;
      const log: string[] = [];
      let queue: [path: string, body: object][] = [];
      /** As the till that is away knows it. */
      let known: ReturnType<typeof row> | null = null;

      // A queued call gives true at once, because the cash changes hands before the server hears
      // of it. A refusal online gives false, and `given` stays as it was.
      const post = async (path: string, body: object, by: 'away' | typeof owner = owner, more = {}) => {
        log.push(`${by === 'away' ? 'away ' : ''}${path.split('/').at(-1)} ${JSON.stringify(body)}`);
        const whole = { ...event(), client_created_at: new Date().toISOString(), ...body };
        if (by === 'away') return queue.push([path, whole]) > 0;
        const answer = await by.post(path, whole, more);
        if (answer.status !== 200) log.push(`  ${JSON.stringify(answer.body)}`);
        return answer.status === 200 && (answer.body ?? true);
      };
      const send = async () => {
        // No refusal is allowed here: what was done away has already happened, so each call must
        // get a 200, in the order they were made.
        for (const [path, body] of queue) {
          const { status, body: answer } = await till.outbox.post(path, body);
          log.push(`arrives ${path.split('/').at(-1)}`);
          expect(status, `${log.join('\n')}\n${JSON.stringify(answer)}`).toBe(200);
        }
        [queue, known] = [[], null];
      };

      for (const { isAway, does, share } of steps) {
        const isOut = isAway && AWAY.some((each) => each === does);
        // Read at the first step away and then changed only by this till's own steps, so it
        // doesn't learn what was done elsewhere until the queue is sent.
        if (isOut) known ??= row();
        const goods = isOut ? known! : row();
        const by = isOut ? 'away' : till;
        const path = `/v1/titipan/${goods.order_id}`;
        const isOver = ['collected', 'cancelled'].includes(goods.status);
        const { balance_minor: owes } = goods;
        const kept = goods.overpaid_returned_at ? 0 : goods.overpaid_kept_minor;
        if (does === 'send') await send();
        else if (does === 'return' && kept > 0) {
          if (await post(`${path}/overpaid-return`, { method: 'cash' })) given -= kept;
        } else if (does === 'void' && goods.status === 'collected') {
          const back = await post(`/v1/orders/${goods.order_id}/void`, { reason: 'Salah' });
          if (back) given -= back.cash_hand_over_minor;
        } else if (isOver && !(does === 'pay' && owes > 0)) continue;
        else if (does === 'pay') {
          // Rounded down to whole hundreds: a quarter of 77_800 is 19_450, and 19_400 is paid.
          const amount = Math.floor((owes * share) / 400) * 100;
          if (amount <= 0) continue;
          if (!(await post(`/v1/orders/${goods.order_id}/partial-pay`, { method: 'cash', amount }, by)))
            continue;
          given += amount;
          if (isOut) known = { ...goods, balance_minor: owes - amount };
        } else if (does === 'take some') await post(`${path}/pickup`, { bags: 1 }, by);
        else if (does === 'add') {
          const added = [
            { item_id: '', open: { name: 'Noda', tax_inclusive: true }, price_minor: share * 5_000 },
          ];
          await post(`${path}/edit`, { reason: 'Noda', added });
        } else if (does === 'make good') {
          await post(`${path}/issues`, { kind: 'luntur', note: '', compensation_minor: share * 20_000 });
        } else if (does === 'give up') {
          const back = goods.paid_minor;
          const way = back > 0 ? { hand_back: { method: 'cash' } } : {};
          const ended = await post(`${path}/cancel`, { reason: 'Batal', fee_minor: 0, ...way });
          if (ended) given -= back;
        } else if (does === 'fetch') {
          const method = share > 2 ? 'cash' : 'kept';
          const over = Math.max(0, -owes);
          const back = over > 0 && {
            hand_back: { method },
            ...(method === 'cash' && { hand_back_minor: over }),
          };
          const body = { payment: { method: 'cash', amount: Math.max(0, owes) }, ...back };
          if (!(await post(`${path}/collect`, body, by, over > 0 ? await agreed() : {}))) continue;
          // With a balance of -20_000, cash back lowers `given` by 20_000, while `kept` leaves it
          // alone and the sum stays owed to the customer. With a positive balance both ways add
          // the same.
          given += method === 'cash' ? owes : Math.max(0, owes);
          if (isOut) known = { ...goods, status: 'collected', balance_minor: 0 };
        }
      }
      await send();

      const now = row();
      const about = `${log.join('\n')}\n${given} ${JSON.stringify({ ...now, lines: 0, bill: 0 })}`;
      // The set keeps an order that was never taken up again from being counted twice.
      const booked = [...new Set([id, now.order_id])].flatMap((order_id) => db.list(payments, { order_id }));
      expect(
        booked.reduce((sum, { amount }) => sum + amount, 0),
        about,
      ).toBe(given);
      expect((await shift()).expected_cash - drawer, about).toBe(given);
      const isSold = now.status !== 'cancelled' && db.get(orders, now.order_id).status !== 'voided';
      const owedBack = now.overpaid_returned_at ? 0 : now.overpaid_kept_minor;
      // What is still owed, less what must go back, equals the price less what was given. At a
      // price of 72_800 with 80_000 given and 7_200 kept, both sides are -7_200. An order that was
      // cancelled or voided has neither price nor balance, so all that is left of `given` must be
      // owed back.
      expect((isSold ? now.balance_minor : 0) - owedBack, about).toBe(
        (isSold ? now.grand_total_minor : 0) - given,
      );
    }),
    { seed: 12, numRuns: 60 },
  );
});
