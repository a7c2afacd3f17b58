import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { openOrderTill } from '../../bills/orderTill.fixture';
import { aCartLine } from '../../order/cartLine.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();

const charges = fc.record({
  pb1_rate: fc.constantFrom('0', '10'),
  ppn_rate: fc.constantFrom('0', '11'),
  default_service_charge_pct: fc.constantFrom('0', '5'),
  rounding_strategy: fc.constantFrom('none', 'nearest_500'),
} as const);
const bill = fc.record({
  before: charges,
  /** The owner may change them while the guests eat. */
  charges,
  lines: fc.array(
    fc.record({
      price: fc.integer({ min: 100, max: 90_000 }),
      qty: fc.integer({ min: 1, max: 4 }),
      openTaxInclusive: fc.boolean(),
      openApplyPb1: fc.boolean(),
      openApplyPpn: fc.boolean(),
    }),
    { minLength: 1, maxLength: 5 },
  ),
  off: fc.constantFrom<number | '15'>(0, 0, 3_000, 7_777, '15'),
  tip: fc.constantFrom(0, 5_000),
  /** What guests take who pay before the others: of which line, and into how many parts one of it is cut. */
  guests: fc.array(fc.record({ at: fc.nat(4), parts: fc.integer({ min: 1, max: 4 }) }), { maxLength: 3 }),
});

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);

/** An amount, or a percentage of these lines. */
function discountOf(off: number | '15', lines: readonly { price: number; qty: number }[]) {
  if (off === 0) return null;
  if (off !== '15') return { amount: off, reason: 'Teman' };
  const rule = { kind: 'percent', value: off } as const;
  const base = sum(lines.map(({ price, qty }) => price * qty));
  return { amount: computePresetDiscount(rule, base), rule, reason: 'Member' };
}

test('however guests pay, they pay what the bill came to, its lines make its subtotal, and its taxes their sum', async () => {
  const till = await openOrderTill(server);
  const { db, outletId } = till.shop;
  const { guestCart, planSplitPayment, priceGuest } = await import('./guestCart');
  const { pageFigures } = await import('./splitMainAction');
  const { splitSourcesOf } = await import('./splitLines');
  const { EMPTY_PICK, pickReducer, splitLinesOf } = await import('./splitPick');
  const { tellReductions } = await import('../../submit/reductions');
  const charge = async (about: object) => {
    db.update(outlets, outletId, about);
    await till.readRules();
  };

  const payGuest = async ({ at, parts }: { at: number; parts: number }) => {
    const { cart, outlet } = (await till.readDueBill())!;
    const tab = till.findActiveTab(cart.orderId!)!;
    const lines = splitSourcesOf(tab, cart.order);
    const line = lines[at % lines.length]!;
    const cut = parts > 1 ? pickReducer(EMPTY_PICK, { type: 'cut', line, parts }) : EMPTY_PICK;
    const pick = pickReducer(cut, { type: 'step', line, delta: 1 });
    const { payment, everythingPicked } = pageFigures(lines, pick, () =>
      priceGuest(cart, tab, splitLinesOf(pick, lines), 'id-ID'),
    );
    if (!payment || everythingPicked || payment.totals.totalRounded <= 0) return;
    const plan = planSplitPayment(tab, splitLinesOf(pick, lines));
    const tenders = [{ method: 'cash', amount: payment.totals.totalRounded }];
    const own = { cart: guestCart(cart, payment, plan), totals: payment.totals, tenders, outlet };
    await till.submitSale({ ...own, terms: { split: plan.split } });
    await till.fetchActiveTabs(outletId);
  };

  await fc.assert(
    fc.asyncProperty(bill, async ({ before, charges: now, lines, off, tip, guests }) => {
      await charge(before);
      till.swapCart({ order: lines.map((line, at) => aCartLine({ name: `Menu ${at}`, ...line })) });
      await till.sendDrafts();
      await charge(now);
      const orderId = till.getCart().orderId!;
      till.changeCart((cart) => ({ ...cart, tip, discount: discountOf(off, lines) }));
      await tellReductions(till.getCart());
      const { totals: whole } = (await till.readDueBill())!;
      for (const guest of guests) await payGuest(guest);
      const rest = (await till.readDueBill())!;
      await till.submitSale({ ...rest, tenders: [{ method: 'cash', amount: rest.due }] });
      till.swapCart({});

      const paid = [db.get(orders, orderId), ...db.list(orders, { split_from: orderId })];
      expect(paid.map(({ status }) => status)).toEqual(paid.map(() => 'closed'));
      const taken = db.list(payments, { order_id: paid.map(({ id }) => id) }).map(({ amount }) => amount);
      expect([sum(paid.map(({ grand_total }) => grand_total)), sum(taken)]).toEqual([
        whole.totalRounded,
        whole.totalRounded,
      ]);
      for (const { id, subtotal, tax_total, taxes_by_code = {} } of paid) {
        const nets = db.list(orderItems, { order_id: id }).map(({ line_subtotal }) => line_subtotal);
        expect([sum(nets), sum(Object.values(taxes_by_code))]).toEqual([subtotal, tax_total]);
      }
    }),
    { numRuns: 40 },
  );
});
