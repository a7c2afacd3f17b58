/*
 * Plays what can happen to an order while one till has no connection, then sends that till's
 * queued collect and compares the answer with the board and the shift report. In each run up to
 * two changes reach the server first, so the payment that comes late may be too little or too much
 * for what the order has become. The sums are worked out from the board's rows rather than from
 * the drawn steps, so one set of checks holds for all mixtures.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { openShop } from '../preorder/shop.fixture.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

/** What another till does with goods while this one has no connection. */
const MEANWHILE = ['pays ahead', 'adds', 'takes off', 'makes good', 'gives up', 'hands over'] as const;
/**
 * The steps may repeat or be absent altogether, as maxLength caps a list that starts at none.
 */
const meanwhile = fc.record({
  ahead: fc.constantFrom(0, 20_000, 45_000),
  does: fc.array(fc.constantFrom(...MEANWHILE), { maxLength: 2 }),
  /** Whether this till has heard of what was paid ahead. */
  knows: fc.boolean(),
});

test.each(['dropoff', 'preorder'] as const)(
  'of a %s that is fetched late, what is missing or too much is said, and stands on the board',
  async (kind) => {
    // Without the await the test would end before its runs do. The fixed example, 45,000 ahead and
    // then given up, is tried before the random draws.
    await fc.assert(
      fc.asyncProperty(meanwhile, async ({ ahead, does, knows }) => {
        // A new shop for each run: the sums below go over the whole board and the whole shift, so
        // an order of an earlier run would spoil them.
        const laundry = kind === 'dropoff' ? await openLaundry(server) : undefined;
        const shop = laundry ?? (await openShop(server));
        const { owner, till, act, deposit, board } = shop;
        const { order_id: id, grand_total_minor } =
          'takeIn' in shop ? await shop.takeIn() : await shop.order();
        if (ahead > 0) await deposit(id, ahead);
        for (const one of does) {
          // Read again before each step, so that made_on, the balance and the lines are those the
          // step before has left.
          const row = (await board()).find(({ order_id }) => order_id === id);
          // Once the order is collected or gone from the board, the steps that remain are dropped.
          if (!row || row.status === 'collected') break;
          const { updated_at: made_on, balance_minor: due, lines } = row;
          const change = (action: string, body: object) => act(id, action, { made_on, ...body }, owner);
          const open = { name: 'Tambahan', tax_inclusive: false };
          const added = [{ item_id: '', open, price_minor: 15_000 }];
          const back = { hand_back: { method: 'cash' } };
          // The table holds functions, and just the drawn one is called; lines[0] isn't touched
          // unless a line is to be taken off.
          const answer = await {
            'pays ahead': () => deposit(id, 10_000),
            adds: () => change('edit', { reason: 'Tambah', added }),
            'takes off': () => change('edit', { reason: 'Kurang', removed_line_ids: [lines[0]!.id] }),
            'makes good': () => change('issues', { kind: 'luntur', note: '', compensation_minor: 9_000 }),
            'gives up': () => change('cancel', { reason: 'Batal', ...(row.paid_minor > 0 && back) }),
            'hands over': () =>
              change('collect', {
                ...cash(Math.max(0, due)),
                ...(due < 0 && { ...back, hand_back_minor: -due }),
              }),
          }[one]();
          // A step may be refused, as the draws take no care to fit together. A status from 500 on
          // is what fails the run.
          expect(answer.status, `${one}: ${JSON.stringify(answer.body)}`).toBeLessThan(500);
        }
        // Reckoned with the total at intake, as this till knows no later change. Of 72,800 with
        // 20,000 ahead it takes 52,800 if it has heard of the deposit, and 72,800 if not.
        const paid = cash(grand_total_minor - (knows ? ahead : 0));
        const { body: told } = await act(id, 'collect', { ...paid, queued: true }, till.outbox);

        const rows = await board();
        // Each amount is cut at zero before adding, so that a row paid too much can't hide what
        // another lacks.
        const sumOf = (amounts: number[]) => addAmounts(amounts.map((amount) => Math.max(0, amount)));
        const missing = sumOf(rows.map(({ balance_minor }) => balance_minor));
        const tooMuch = sumOf(rows.map(({ overpaid_kept_minor }) => overpaid_kept_minor ?? 0));
        expect(told.due_minor ?? 0).toBe(missing);
        // When the answer says the money is owed back, its sum isn't compared with what the board
        // calls kept.
        if (!told.is_owed_back) expect(told.overpaid_minor ?? 0).toBe(tooMuch);
        const { expected_cash, net_sales } = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
        const open = rows.filter(({ status }) => status !== 'collected');
        const stillHere = addAmounts(open.map(({ paid_minor }) => paid_minor));
        const leftShort = open.length > 0 ? 0 : missing;
        // Money on open rows lies in the drawer without being a sale, so it is added. Once nothing
        // is open, what is missing was sold but not received: a sale of 72,800 that lacks 5,000
        // brings 67,800.
        expect(expected_cash - 300_000).toBe(net_sales + stillHere + tooMuch - leftShort);
      }),
      {
        numRuns: 20,
        examples: [[{ ahead: 45_000, does: ['gives up'], knows: true }]],
      },
    );
  },
);
