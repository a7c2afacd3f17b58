/*
 * Checks that the sessions left in a customer's package agree with the order lines that draw on
 * them. A package is sold first, since its lot id goes into the order's lines; then the order is
 * taken in and changed, and the lot is read back through the customer's packages. The first test
 * walks random series of steps and counts the lines at price zero that remain; the others cover
 * the last session and a second weighing. Each opens a shop of its own on one shared server.
 */
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { aCustomer } from '../membership/gym.fixture.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, cover, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

const STEPS = [
  'is ready',
  'takes it off',
  'adds',
  'asks money for it',
  'agrees to pay for it',
  'cancels',
  'hands over',
  'has it here again',
] as const;

test('whoever leaves things that they have paid ahead gives one session for each that stands on an order', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.integer({ min: 1, max: 3 }),
      fc.array(fc.constantFrom(...STEPS), { maxLength: 5 }),
      fc.boolean(),
      async (count, steps, isLate) => {
        const shop = await openLaundry(server);
        const { till, owner, outlet, act, board } = shop;
        const { thePackage, aUse } = aPackage(shop.db);
        const customer_id = aCustomer(shop.db);
        const sold = aSale(outlet.id, { vertical: 'service', customer_id, lines: [thePackage()] });
        expect(await till.post('/v1/sales', sold)).toMatchObject({ status: 200 });
        const lots = async () => (await till.get(`/v1/customers/${customer_id}/packages`)).body.lots;
        const [{ lot_id }] = await lots();
        const lines = [cover, ...Array.from({ length: count }, () => aUse({ lot_id }))];
        const intake = shop.anIntake({}, { customer_id, lines });
        // Late orders come in through the till's outbox, and the same count has to hold for them.
        const { body } = await (isLate ? till.outbox : till).post('/v1/orders', intake);
        let id: string = body.order_id;
        for (const step of steps) {
          const row = (await board()).find(({ order_id }) => order_id === id);
          const { updated_at: made_on, balance_minor: due = 0, lines: standing = [] } = row ?? {};
          const change = (action: string, more: object) => act(id, action, { made_on, ...more }, owner);
          // The first line at price zero stands for a session. Where there is none, the order's
          // own id goes out in place of a line's, so the step names a line that isn't there.
          const free = standing.find(({ price_minor }) => price_minor === 0);
          const open = { name: 'Noda', tax_inclusive: false };
          // A price above zero makes it a line that is paid with money, so it drops out of the
          // count of sessions at the end.
          const repriced = [{ line_id: free?.id ?? id, price_minor: 45_000 }];
          const answer = await {
            'is ready': () => act(id, 'status', { to: 'ready' }),
            'takes it off': () => change('edit', { reason: 'Salah', removed_line_ids: [free?.id ?? id] }),
            adds: () => change('edit', { reason: '+', added: [{ item_id: '', open, price_minor: 5_000 }] }),
            'asks money for it': () => change('edit', { reason: 'Bayar', repriced }),
            'agrees to pay for it': () =>
              act(id, 'estimates', { lines: [], replaces: [], repriced, how: 'shop' }, owner),
            cancels: () => change('cancel', { reason: 'Batal', fee_minor: 0 }),
            'hands over': () => act(id, 'collect', cash(due)),
            'has it here again': () => act(id, 'here-again', {}, owner),
          }[step]();
          // Random steps often don't fit the state of the order, so refusals up to 422 are
          // accepted; a server error isn't.
          expect(answer.status, `${step}: ${JSON.stringify(answer.body)}`).toBeLessThan(423);
          // Taking the goods in again answers with an order id, and later steps and the final
          // count must follow that one. A refusal keeps the old id.
          if (step === 'has it here again' && answer.status < 300) id = answer.body.order_id;
        }
        // Read again, as the row in the loop dates from before its step.
        const row = (await board()).find(({ order_id }) => order_id === id);
        const isGone = !row || row.status === 'cancelled';
        const used = isGone ? 0 : row.lines.filter(({ price_minor }) => price_minor === 0).length;
        const [{ contents }] = await lots();
        // The package starts with ten sessions: of three lines with one taken off, two are used
        // and eight sessions are left.
        expect(contents[0].sessions_left).toBe(10 - used);
      },
    ),
    {
      numRuns: 40,
      examples: [
        [2, ['cancels', 'has it here again', 'hands over'], false],
        [2, ['asks money for it', 'agrees to pay for it', 'cancels', 'has it here again'], false],
      ],
    },
  );
});

test('the last session can’t be used twice before the first things are fetched', async () => {
  const shop = await openLaundry(server);
  const { till, outlet, act } = shop;
  const { thePackage, aUse } = aPackage(shop.db);
  const customer_id = aCustomer(shop.db);
  const sold = aSale(outlet.id, { vertical: 'service', customer_id, lines: [thePackage()] });
  await till.post('/v1/sales', sold);
  const [{ lot_id }] = (await till.get(`/v1/customers/${customer_id}/packages`)).body.lots;
  const leave = (count: number) => {
    const lines = Array.from({ length: count }, () => aUse({ lot_id }));
    return till.post('/v1/orders', shop.anIntake({}, { customer_id, lines }));
  };
  // Ten uses empty the package at intake, before anything is collected, so one more is refused.
  const { body } = await leave(10);
  expect(await leave(1)).toMatchObject({ status: 422, body: { error: 'paket_empty' } });
  expect(await act(body.order_id, 'collect', { ...event(), ...cash(0) })).toMatchObject({ status: 200 });
});

test('a wash that a session pays for is weighed again, and still takes that session', async () => {
  const shop = await openLaundry(server);
  const { till, owner, outlet, act } = shop;
  const { thePackage, aUse } = aPackage(shop.db);
  const customer_id = aCustomer(shop.db);
  await till.post('/v1/sales', aSale(outlet.id, { vertical: 'service', customer_id, lines: [thePackage()] }));
  const lots = async () => (await till.get(`/v1/customers/${customer_id}/packages`)).body.lots;
  const [{ lot_id }] = await lots();
  const lines = [{ ...aUse({ lot_id }), measured_grams: 4_000 }];
  const { body } = await till.post('/v1/orders', shop.anIntake({}, { customer_id, lines }));
  const [{ lines: left = [] } = {}] = (await shop.board()).filter(
    ({ order_id }) => order_id === body.order_id,
  );
  // One bag of 5_000 grams replaces the 4_000 of the intake. The total stays zero and nine of ten
  // sessions remain, so weighing again neither gives the session back nor takes another.
  const reweighed = [{ line_id: left[0]!.id, bag_grams: [5_000] }];
  const edited = await act(body.order_id, 'edit', { ...event(), reason: 'Timbang', reweighed }, owner);
  expect(edited).toMatchObject({ status: 200, body: { grand_total_minor: 0 } });
  expect((await lots())[0].contents[0].sessions_left).toBe(9);
});
