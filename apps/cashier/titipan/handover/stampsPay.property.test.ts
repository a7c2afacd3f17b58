/*
 * Holds the till's sum for a full stamp card against the real server code. Each run takes in a
 * random order, may reprice it, compensate for damage and then marks it ready, before the card and
 * cash together pay its balance. The server has to accept that split, so a difference in rounding,
 * tax or discount between the two sides shows up as a refused collection.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addItem, items } from '../../../server/src/catalog/itemRows';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { outlets } from '../../../server/src/outlet/outlets';
import { stampMoves } from '../../../server/src/packs/stamps';
import { aLine } from '../../../server/src/testing/bills';
import { openLaundry } from '../../../server/src/titipan/laundry.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { stampWorth } from './stampOfGoods';

const server = await startTillServer();

/** Dear enough that something is left to pay after each reduction below. */
const line = fc.record({
  unit_price_minor: fc.integer({ min: 15, max: 90 }).map((thousands) => thousands * 1_000),
  quantity: fc.integer({ min: 1, max: 3 }),
});
/**
 * Tax held in the price or added, service, a discount by percent or sum, and later changes are
 * drawn independently, so that their combinations are met, too.
 */
const order = fc.record({
  lines: fc.array(line, { minLength: 1, maxLength: 3 }),
  held: fc.boolean(),
  ppn_rate: fc.constantFrom('0', '11'),
  service: fc.constantFrom('0', '5'),
  percent: fc.constantFrom(undefined, '10', '38'),
  typed: fc.constantFrom(0, 7_500),
  cut: fc.constantFrom(0, 4_000),
  /** What the first of them turns out to cost, and what comes along. */
  changed: fc.constantFrom(undefined, 9_000, 38_000),
});

test('what the till says a full card pays of things that are fetched, the server takes', async () => {
  const { db, outlet, takeIn, row, act, owner, till } = await openLaundry(server);
  const modules = ['titipan', 'kartu_stempel'];
  const work = {
    name_localized: { 'id-ID': 'Cuci' },
    kind: 'service',
    is_sellable: true,
    unit_price_minor: 1,
  };
  const { id: item_id } = addItem(db, work);
  const customer_id = aCustomer(db);
  // One customer serves all runs, and each run spends a card, so the stamps are given once and in
  // plenty.
  const visits = { kind: 'visit', stamps: 1_000, order_id: null, payment_id: null } as const;
  db.insert(stampMoves, { ...visits, customer_id, at: new Date().toISOString() });
  await fc.assert(
    fc.asyncProperty(order, async ({ lines, held, service, percent, typed, cut, changed, ppn_rate }) => {
      // The outlet and the item are shared by the runs as well; their rates are set anew before
      // each order is taken in.
      db.update(outlets, outlet.id, { modules, ppn_rate, default_service_charge_pct: service });
      db.update(items, item_id, { tax_inclusive_override: held });
      // A percentage takes the place of the typed sum, which is then sent as 0.
      const rule = percent && { rule: { kind: 'percent' as const, value: percent } };
      const discount = { amount: rule ? 0 : typed, reason: '', ...rule };
      const washes = lines.map((each) => aLine({ ...each, item_id, is_open_item: false }));
      const { order_id } = await takeIn(
        {},
        { customer_id, lines: washes, reductions: { discount, promotions: [] } },
      );
      // With 9,000 the first line is repriced to that and a wash of 12,000 joins it, so the
      // dearest service may be another one than at intake.
      if (changed) {
        const [first] = (await row(order_id)).lines;
        const change = {
          reason: 'Salah harga',
          repriced: [{ line_id: first!.id, price_minor: changed }],
          added: [{ item_id, price_minor: changed + 3_000 }],
        };
        expect((await act(order_id, 'edit', change, owner)).status).toBe(200);
      }
      if (cut) await act(order_id, 'issues', { kind: 'rusak', note: '', compensation_minor: cut }, owner);
      await act(order_id, 'status', { to: 'ready' });
      // Read only after every change, since the worth has to be worked out from what the order
      // costs when it is fetched.
      const goods = await row(order_id);
      const { card } = (await till.get(`/v1/customers/${customer_id}/stamp-cards`)).body;
      // Stamps may not pay more than is still owed; cash takes the rest, which can be 0.
      const amount = Math.min(goods.balance_minor, stampWorth(goods, card));
      expect(amount).toBeGreaterThan(0);
      const cash = { method: 'cash', amount: goods.balance_minor - amount };
      const stamps = { method: 'stamp_card_reward', amount };
      const answer = await act(order_id, 'collect', { payment: stamps, payments: [stamps, cash] });
      // On a refusal the message shows the order and the answer, which the random input alone
      // would not explain.
      expect(answer.status, JSON.stringify([goods, answer.body])).toBe(200);
    }),
    { numRuns: 40 },
  );
});
