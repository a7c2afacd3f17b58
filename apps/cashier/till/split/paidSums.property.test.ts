/*
 * Makes up bills with changing charges, discounts, tips and guests who pay ahead, and has a till
 * settle them on a started server. Each round sends the order, notes what the whole bill comes to,
 * lets the guests pay their parts and then pays the rest. The rows booked for the bill and for
 * those split from it must add up to that first sum, in totals as in payments. All rounds share
 * one till and one outlet, so each sets the charges and the cart anew.
 */
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { openOrderTill } from '../../bills/orderTill.fixture';
import { aCartLine } from '../../order/cartLine.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();

/**
 * Drawn twice for each bill, as before and as charges, so the rates often change between ordering
 * and paying.
 */
const charges = fc.record({
  pb1_rate: fc.constantFrom('0', '10'),
  ppn_rate: fc.constantFrom('0', '11'),
  default_service_charge_pct: fc.constantFrom('0', '5'),
  rounding_strategy: fc.constantFrom('none', 'nearest_500'),
} as const);
const line = fc.record({
  price: fc.integer({ min: 100, max: 90_000 }),
  qty: fc.integer({ min: 1, max: 4 }),
  openTaxInclusive: fc.boolean(),
  openApplyPb1: fc.boolean(),
  openApplyPpn: fc.boolean(),
});
/**
 * In off a number is an amount and the string '15' a percentage. The 0 stands there twice, so
 * about two bills in five have no discount.
 */
const bill = fc.record({
  before: charges,
  /** The owner may change them while the guests eat. */
  charges,
  lines: fc.array(line, { minLength: 1, maxLength: 5 }),
  /** A till of the version before has given each line its share of the discount. */
  isLocked: fc.boolean(),
  /** Ordered after the discount was given. */
  later: fc.array(line, { maxLength: 3 }),
  off: fc.constantFrom<number | '15'>(0, 0, 3_000, 7_777, '15'),
  tip: fc.constantFrom(0, 5_000),
  /** What guests take who pay before the others: of which line, and into how many parts one of it is cut. */
  guests: fc.array(
    fc.record({
      at: fc.nat(4),
      parts: fc.integer({ min: 1, max: 4 }),
      /** At another till, which hasn't heard yet of the guest before. */
      isUnheard: fc.boolean(),
    }),
    { maxLength: 3 },
  ),
});

const untaxed = { qty: 1, openTaxInclusive: false, openApplyPb1: false, openApplyPpn: false };
/**
 * With no tax or service, rounding alone moves the sums: 10_507 + 100 = 10_607 comes to 10_500.
 */
const rounded = {
  pb1_rate: '0',
  ppn_rate: '0',
  default_service_charge_pct: '0',
  rounding_strategy: 'nearest_500',
} as const;
/** The bill is rounded down, and what is left of it up to the smallest coin. */
const twiceRounded = {
  before: rounded,
  charges: rounded,
  lines: [
    { ...untaxed, price: 10_507 },
    { ...untaxed, price: 100 },
  ],
  isLocked: false,
  later: [],
  off: 0,
  tip: 0 as const,
  guests: [{ at: 0, parts: 1, isUnheard: false }],
};

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);

/** An amount, or a percentage of these lines. */
function discountOf(off: number | '15', lines: readonly { price: number; qty: number }[]) {
  if (off === 0) return null;
  if (off !== '15') return { amount: off, reason: 'Teman' };
  const rule = { kind: 'percent', value: off } as const;
  // The base is price times quantity, before taxes. Two at 10_000 and one at 5_000 make 25_000, of
  // which 15 percent is 3_750.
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
  const { lockSplit } = await import('../../api/bills/splitBill');
  // The rates are written straight into the outlet's row, so the till has to read its rules again
  // before it prices with them.
  const charge = async (about: object) => {
    db.update(outlets, outletId, about);
    await till.readRules();
  };

  // Cart, outlet and tab are read together, because a guest is priced from the cart but split off
  // from the tab. Nothing comes back once no bill is due.
  const readView = async () => {
    const due = await till.readDueBill();
    return due && { ...due, tab: till.findActiveTab(due.cart.orderId!)! };
  };
  type View = NonNullable<Awaited<ReturnType<typeof readView>>>;

  const payGuest = async (guest: { at: number; parts: number }, { cart, outlet, tab }: View) => {
    const lines = splitSourcesOf(tab, cart.order);
    // The position wraps around, so it fits however many lines are left: 4 on a bill of three
    // lines is the second one.
    const line = lines[guest.at % lines.length]!;
    const cut =
      guest.parts > 1 ? pickReducer(EMPTY_PICK, { type: 'cut', line, parts: guest.parts }) : EMPTY_PICK;
    // One step takes a whole unit, or a single part if the line was cut just before.
    const pick = pickReducer(cut, { type: 'step', line, delta: 1 });
    const { payment, everythingPicked } = pageFigures(lines, pick, () =>
      priceGuest(cart, tab, splitLinesOf(pick, lines), 'id-ID'),
    );
    // A guest who would take everything, or owes nothing, is passed over. What they picked stays
    // on the bill and is paid with the rest.
    if (!payment || everythingPicked || payment.totals.totalRounded <= 0) return;
    // Planned anew on each call, so a second try after a refusal has its own ids and the bill's
    // newer state.
    const plan = planSplitPayment(tab, splitLinesOf(pick, lines));
    const tenders = [{ method: 'cash', amount: payment.totals.totalRounded }];
    const own = { cart: guestCart(cart, payment, plan), totals: payment.totals, tenders, outlet };
    await till.submitSale({ ...own, terms: { split: plan.split } });
  };
  const payGuests = async (guests: readonly (Parameters<typeof payGuest>[0] & { isUnheard: boolean })[]) => {
    let view = await readView();
    for (const guest of guests) {
      const now = await readView();
      // Two tills were paid for all that was left.
      if (!view || !now) return;
      // The server refuses what isn't so any more, and the guest is told the new sum.
      if (guest.isUnheard) await payGuest(guest, view).catch(() => payGuest(guest, now));
      else await payGuest(guest, now);
      // This was read before the guest paid, so for the next guest it is one payment behind: just
      // what a till that hasn't heard of it would show.
      view = now;
      await till.fetchActiveTabs(outletId);
    }
  };

  await fc.assert(
    fc.asyncProperty(bill, async ({ before, charges: now, lines, isLocked, later, off, tip, guests }) => {
      await charge(before);
      const ordered = (some: typeof lines) =>
        some.map((each, at) => aCartLine({ name: `Menu ${at}`, ...each }));
      till.swapCart({ order: ordered(lines) });
      await till.sendDrafts();
      // The lines were sent under the earlier charges. From here on the till and the server work
      // with the new ones.
      await charge(now);
      const orderId = till.getCart().orderId!;
      // Worked out from the first lines alone. Those ordered later don't raise a percentage here.
      till.changeCart((cart) => ({ ...cart, tip, discount: discountOf(off, lines) }));
      await tellReductions(till.getCart());
      const { discount } = till.getCart();
      // Has to come before the later lines are added, so that only the first ones have a share of
      // the discount fixed.
      if (isLocked && discount)
        await lockSplit(orderId, { bill_discount: discount.amount, manual_discount_reason: discount.reason });
      till.changeCart((cart) => ({ ...cart, order: [...cart.order, ...ordered(later)] }));
      await till.sendDrafts();
      await till.fetchActiveTabs(outletId);
      // Taken before anybody pays: this is the sum that all payments together are held against.
      const { totals: whole } = (await till.readDueBill())!;
      await payGuests(guests);
      const rest = await till.readDueBill();
      if (rest) await till.submitSale({ ...rest, tenders: [{ method: 'cash', amount: rest.due }] });
      till.swapCart({});

      // Where nothing was left, the table ends with its last guest, and nobody is asked for a tip any more.
      const last = db.get(orders, orderId).merged_into ?? orderId;
      // A bill of 55_000 with a tip of 5_000 is due in full if it was closed itself, but 50_000 if
      // it was merged into its last guest's.
      const due = whole.totalRounded - (last === orderId ? 0 : tip);
      const paid = [db.get(orders, last), ...db.list(orders, { split_from: last })];
      expect(paid.map(({ status }) => status)).toEqual(paid.map(() => 'closed'));
      const taken = db.list(payments, { order_id: paid.map(({ id }) => id) }).map(({ amount }) => amount);
      // Compares what the bills say with what was paid on them, since one could be right without
      // the other.
      expect([sum(paid.map(({ grand_total }) => grand_total)), sum(taken)]).toEqual([due, due]);
      // Checked bill by bill, so that an error on one can't be made up for by another. Without
      // taxes_by_code the tax must be 0.
      for (const { id, subtotal, tax_total, taxes_by_code = {} } of paid) {
        const nets = db.list(orderItems, { order_id: id }).map(({ line_subtotal }) => line_subtotal);
        expect([sum(nets), sum(Object.values(taxes_by_code))]).toEqual([subtotal, tax_total]);
      }
    }),
    { numRuns: 60, examples: [[twiceRounded]] },
  );
});
