/*
 * Sends random orders through a test server and checks that the totals worked out by the shared
 * domain functions are the ones that the server stores. Each run takes an order in, takes a
 * compensation off it, sends an estimate, adds a line while that estimate is open, and then
 * approves it. What is expected of the compensation and of the approval is worked out from the row
 * read just before, so the order of these calls matters. All runs share one server and one
 * laundry.
 */
import { goodsTotals, mostOff, priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { NewEstimate } from '@meradin/wire/titipan/titipan';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

const price = fc.integer({ min: 1, max: 400 }).map((thousands) => thousands * 1_000 + 250);
const order = fc.record({
  held: fc.boolean(),
  ppn: fc.constantFrom('0', '11'),
  service: fc.constantFrom('0', '5'),
  prices: fc.array(price, { minLength: 1, maxLength: 3 }),
  percent: fc.constantFrom(undefined, '10', '100'),
  typed: fc.constantFrom(0, 7_500),
  cut: fc.integer({ min: 0, max: 60_000 }),
  estimated: price,
  later: price,
});

test('what a sheet says before a change is what the order costs after it, and a yes changes only what it names', async () => {
  const laundry = await openLaundry(server);
  const { db, outlet, owner, row } = laundry;
  await fc.assert(
    fc.asyncProperty(order, async (some) => {
      // One outlet serves all runs, so both rates are set anew before the intake.
      db.update(outlets, outlet.id, { ppn_rate: some.ppn, default_service_charge_pct: some.service });
      const line = (unit_price_minor: number) =>
        aLine({ open_name: 'Servis', unit_price_minor, open_taxable: true, open_tax_inclusive: some.held });
      // Capped by the cheapest line, so that the discount can't exceed the bill: prices of 1_250
      // and 9_250 turn 7_500 into 1_250.
      const typed = Math.min(some.typed, ...some.prices);
      const discount = some.percent
        ? { amount: 0, reason: '', rule: { kind: 'percent' as const, value: some.percent } }
        : { amount: typed, reason: '' };
      const { order_id: id } = await laundry.takeIn(
        {},
        { lines: some.prices.map(line), reductions: { discount, promotions: [] } },
      );
      const send = async (path: string, body: object) => {
        const answer = await owner.post(`/v1/titipan/${id}/${path}`, { ...event(), ...body });
        expect(answer.status, JSON.stringify(answer.body)).toBe(200);
        return answer.body;
      };
      const before = await row(id);
      expect(goodsTotals(before).totalRounded).toBe(before.grand_total_minor);

      // Kept within what can still come off this order, since a random cut may be larger than a
      // small bill.
      const cut = Math.min(some.cut, mostOff(before));
      const cheaper = goodsTotals(before, before.lines, cut).totalRounded;
      await send('issues', { kind: 'rusak', note: '', compensation_minor: cut });
      expect((await row(id)).grand_total_minor).toBe(cheaper);
      // Whoever reads prices with their taxes gets back what was typed.
      const isPlain = some.held && some.service === '0';
      if (isPlain) expect(Math.abs(before.grand_total_minor - cut - cheaper)).toBeLessThanOrEqual(100);

      const [first, ...others] = before.lines;
      // Names the first line for a new price and the second for removal; with a single line
      // nothing is replaced.
      const body: Omit<NewEstimate, 'client_event_id'> = {
        lines: [],
        replaces: others.slice(0, 1).map((each) => each.id),
        repriced: [{ line_id: first!.id, price_minor: some.estimated }],
        how: 'send',
      };
      const { estimate } = await send('estimates', body);
      const open = { name: 'Baterai', tax_inclusive: some.held };
      const added = [{ item_id: '', open, price_minor: some.later }];
      await send('edit', { reason: 'Tambahan', added });
      const grown = await row(id);
      // Lines a, b and c with d added become a at its estimated price, c and d: the estimate
      // doesn't name d, which has to survive the yes.
      const then = grown.lines
        .filter((each) => !body.replaces!.includes(each.id))
        .map((each) => (each.id === first!.id ? { ...each, price_minor: some.estimated } : each));
      await owner.post(`/v1/titipan/${id}/estimates/${estimate.id}/approve`, {});
      const after = await row(id);
      // Both sides are sorted alike, so the order of the lines doesn't count.
      expect(after.lines.map(priceOfLine).sort()).toEqual(then.map(priceOfLine).sort());
      expect(after.grand_total_minor).toBe(goodsTotals(grown, then).totalRounded);
    }),
    { seed: 96, numRuns: 25 },
  );
});
