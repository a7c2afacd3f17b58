/*
 * Sends random carts through the whole way from till to server and checks that the till, the
 * payment plan, the server's books and the printed receipt come to the same money. Each run opens
 * a shop of its own, fills the cart, applies at most one kind of discount, and gets it approved if
 * it was given by hand. Only then does it read the cart again, since the visit, the plan and the
 * write are all worked out from the cart as it stands at that moment. The sums at the end cover
 * all orders and payments of the shop, which works because nothing else was sold in it.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { planVisitPayment } from '@meradin/domain/preorder/visitFigures';
import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { keepApproval } from '../../../server/src/promo/discountApprovals';
import { openTill } from '../../../server/src/testing/bills';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPromotions } from '../../api/promo/promotions';
import { fetchMeAccess } from '../../api/session/me';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { followDiscount } from '../../cart/followDiscount';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { manualDiscountOf } from '../../till/discount/cartManualDiscount';
import { discountApprovalTerms, holdApproval } from '../../till/discount/discountApproval';
import { receiptOfVisit } from '../../till/pay/receiptOfVisit';
import { sendVisit } from './sendVisit';
import { getVisit } from './visitOf';
import { visitWriteOf } from './visitWrite';

/**
 * One server serves all runs; what keeps them apart is the new shop that each of them opens.
 */
const server = await startTillServer();
vi.spyOn(console, 'warn').mockImplementation(() => {});

/** A shop where cashiers give 10 % by themselves, with an offer from 100.000 on. */
async function openPreorderShop(ppn: string) {
  const about = {
    vertical: 'retail' as const,
    modules: ['pre_order'],
    ppn_rate: ppn,
    rounding_strategy: 'nearest_100' as const,
  };
  const { shop, person } = await openShop(server, about);
  await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  // The limit and the offer have to stand before the cashier signs in, because access and
  // promotions are fetched right after that and the cart is priced with what was fetched.
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 10 });
  const name = { internal_name: 'Belanja banyak', name_localized: { 'id-ID': 'Belanja banyak' } };
  const value = { min_subtotal: 100_000, percent: 5 };
  const offer = (await shop.owner.post('/v1/promotions', { ...name, kind: 'threshold_spend', value })).body;
  await signInWith(person, '1234');
  await Promise.all([fetchMeAccess(), refreshPromotions()]);
  return { shop, offer };
}

/**
 * Four cases: no discount, the shop's offer, a fixed amount and a percentage. A "most" of 0 means
 * no cap and is turned into null where the rule is built.
 */
const off = fc.oneof(
  fc.constant(null),
  fc.constant('offer' as const),
  fc.record({ amount: fc.integer({ min: 1, max: 90_000 }) }),
  fc.record({ percent: fc.constantFrom(5, 20, 12.5), most: fc.constantFrom(0, 15_000) }),
);
/**
 * Prices run from 500 to 100.000 in steps of 500, so a line discount of 400 never exceeds even the
 * cheapest line. The 0 stands there twice to leave two of three lines without a discount.
 */
const goods = fc.record({
  price: fc.integer({ min: 1, max: 200 }).map((n) => n * 500),
  qty: fc.integer({ min: 1, max: 4 }),
  isAhead: fc.boolean(),
  lineDiscount: fc.constantFrom(0, 0, 400),
});

test('what is taken home and what is ordered cost together what the till says, and all of it is booked', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.constantFrom('0', '11'),
      off,
      fc.array(goods, { minLength: 1, maxLength: 4 }),
      async (ppn, taken, wanted) => {
        const { shop, offer } = await openPreorderShop(ppn);
        const readyDate = new Date(Date.now() + 7 * 86_400_000).toISOString().slice(0, 10);
        // The first line is always ordered ahead, whatever was drawn for it. Without that a cart
        // could consist of goods to take home only, and getVisit would return null.
        const order = wanted.map(({ isAhead, ...line }, at) =>
          aCartLine({
            ...line,
            ...((isAhead || at === 0) && { preorderMark: { readyDate, payTiming: 'full' as const } }),
          }),
        );
        swapCart({ order, orderType: 'retail', customerName: 'Budi' });
        if (taken === 'offer')
          changeCart((cart) => ({ ...cart, promotions: [{ id: offer.id, definition: offer }] }));
        else if (taken && 'amount' in taken)
          changeCart((cart) => ({ ...cart, discount: { amount: taken.amount, reason: 'Teman' } }));
        else if (taken) {
          const rule = {
            kind: 'percent' as const,
            value: `${taken.percent}`,
            max_discount_minor: taken.most || null,
          };
          // The amount starts at 0 and the percentage travels in the rule, so the figure has to
          // come from followDiscount.
          changeCart((cart) =>
            followDiscount({ ...cart, discount: { amount: 0, reason: 'Karyawan', rule } }),
          );
        }
        const figure = manualDiscountOf(getCart());
        // The approval is kept on the server and held at the till with the very same figure, in
        // the owner's name. A discount that comes to 0 needs none.
        if (figure.amount > 0) {
          const approver = shop.owner.user.id;
          const about = { outlet_id: shop.outlet.id, is_sum: false, approver };
          const { discount_approval_id: id } = keepApproval(shop.db, { ...about, ...figure });
          holdApproval(getCart(), { id, approverId: approver, ...figure });
        }

        const cart = getCart();
        const visit = getVisit(cart)!;
        const { total, promo } = getTotals(cart);
        // The parts go in unrounded and are rounded here in one go, as cash to the nearest 100.
        const plan = planVisitPayment({
          sale: visit.sale?.bill ?? null,
          parts: visit.figures.parts,
          bills: visit.ahead.map(({ bill }) => bill),
          settings: null,
          rounding: { outlet: 'nearest_100', cashStep: 0, cashDirection: 'nearest' },
          isCash: true,
        });
        // Exactly the planned sum in one tender, so there is no change, and the write has to split
        // this one tender among all bills.
        const tenders = [{ method: 'cash' as const, amount: plan.total }];
        const sent = await sendVisit(
          await visitWriteOf({
            cart,
            visit,
            plan,
            tenders,
            outlet: shop.outlet,
            settings: null,
            terms: discountApprovalTerms(cart),
          }),
        );
        // Refusals are handed back with each part instead of being thrown, so they have to be
        // looked for.
        expect(sent.ahead.map(({ refused }) => refused)).toEqual(visit.ahead.map(() => undefined));
        const booked = shop.db.list(orders);
        // Rounding to the nearest 100 moves a sum by 50 at most. It holds for the whole visit
        // because rounding happens once; four bills rounded one by one could be off by 200.
        expect(Math.abs(plan.total - total)).toBeLessThanOrEqual(50);
        expect(addAmounts(booked.map(({ grand_total }) => grand_total))).toBe(plan.total);
        expect(addAmounts(shop.db.list(payments).map(({ amount }) => amount))).toBe(plan.total);
        const paper = receiptOfVisit(
          { visit, sent, tenders, outlet: shop.outlet, name: 'Budi' },
          { tenantName: 'Toko', cashierName: 'Ani', receiptNumber: '1' },
          { t: (key) => key, locale: 'id-ID' },
        );
        expect(paper.total).toBe(plan.total);
        if (!visit.sale) expect(paper.subtotal + paper.roundingAdjustment!).toBe(paper.total);
        // Who has paid all of it owes nothing when they fetch it.
        expect(sent.ahead.map(({ row }) => row?.balance_minor)).toEqual(visit.ahead.map(() => 0));
        // Before any cart discount: two pieces at 500 with a line discount of 400 are listed at
        // 600.
        const listed = addAmounts(order.map(({ price, qty, lineDiscount }) => price * qty - lineDiscount!));
        // A discount can be larger than the goods, such as 90.000 on a list of 600. The comparison
        // below therefore takes off no more than what is listed.
        const off = cart.discount?.amount ?? promo?.result.totalGross ?? 0;
        // Each part rounds its percentage by itself.
        if (ppn === '0') expect(Math.abs(listed - total - Math.min(off, listed))).toBeLessThan(order.length);
      },
    ),
    { numRuns: 25 },
  );
});
