/*
 * Puts payments before `judge` without a server or a store. A `Meeting` tells what a till had seen
 * and what it meets; `judged` builds the till's body from the first and the worked-out totals from
 * the second, then asks for two verdicts. The same facts may be refused at the counter, yet have
 * to be booked when they come out of a queue.
 */
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import { expect, test } from 'vitest';
import { aClose, aLine } from '../testing/bills.ts';
import { figuresFault } from './figures.ts';
import { judge } from './judge.ts';
import type { OrderItemRow } from './rows.ts';

interface Meeting {
  /** The prices on the bill as its till had it, and as it stands by now. */
  seen: number[];
  /**
   * Left out, the bill hasn't changed since the till saw it; in the same way, `before` falls back
   * to `counted`.
   */
  stands?: number[];
  /** Paid ahead as the till had it, and as it is by now. */
  counted?: number;
  before?: number;
  /**
   * Goes over the body last, so it can replace the payment that is worked out from `seen`.
   */
  more?: Partial<CloseOrder>;
  /** What a guest's part comes to, which another till had changed. */
  part?: number;
}

/** As it is judged while the guest stands there, and when a queue brings it. */
function judged({ seen, stands = seen, counted = 0, before = counted, more, part }: Meeting) {
  const bill = stands.map((price, at) => ({ id: `${at}`, price, qty: 1 }));
  const lines = stands.map(
    (price) => ({ unit_price_minor: price, quantity: 1, line_subtotal: price }) as OrderItemRow,
  );
  const totals = {
    ...computeCartTotals(bill, {
      // No line has a tax here, so any `tax_total` that a till tells of is a difference.
      rulesForLine: () => undefined,
      inclusiveForLine: () => false,
      stackingMode: 'parallel',
    }),
    roundingStep: 500,
  };
  // The sum has no starting value, so `seen` needs at least one price. A deposit beyond this
  // amount leaves a payment of zero.
  const due = seen.reduce((sum, price) => sum + price) + (more?.tax_total ?? 0);
  const body = aClose(
    seen.map((unit_price_minor) => aLine({ unit_price_minor })),
    {
      lines_gross_minor: seen.reduce((sum, price) => sum + price),
      payment: { method: 'cash', amount: Math.max(0, due - counted) },
      ...more,
    },
  );
  // The order matters: the verdict at the counter comes first, the one out of the queue second.
  return [false, true].map((queued) =>
    judge({
      body: { ...body, queued },
      isPaid: queued,
      order: {},
      lines,
      before,
      total: part ?? totals.totalRounded,
      totals,
      differs: figuresFault(body, lines, totals),
      isOther: queued && part !== undefined,
      countsAhead: false,
    }),
  );
}

const sold = (grand_total: number, fault: string | null = null, over = 0) => ({
  is: 'sold',
  fault,
  figures: { grand_total },
  over,
});
const part = (fault: string | null, changeGiven = 0) => ({ is: 'part', fault, changeGiven });
const card = { payment: { method: 'edc_card', amount: 50_000 } };

// Each row gives the fault at the counter, or null where it sells, and then the verdict out of the
// queue. Change of 30.500 on a surplus of 30.300 is 200 too much, less than a step of 500, so the
// bill is still sold. Where the deposit has shrunk to 50.000 there is no surplus, and change of
// 30.000 leaves a part due. A guest's 50.000 against a part of 49.500 lies within one step and is
// booked at 49.500.
test.each<[string, Meeting, string | null, object]>([
  ['the bill that its till had', { seen: [50_000] }, null, sold(50_000)],
  [
    'guests who have ordered more',
    { seen: [50_000], stands: [50_000, 20_000] },
    'line_totals_mismatch',
    part('line_totals_mismatch'),
  ],
  [
    'more, which they had paid elsewhere',
    { seen: [50_000], stands: [50_000, 20_000], before: 20_000 },
    'line_totals_mismatch',
    sold(70_000),
  ],
  [
    'a dish that was cancelled',
    { seen: [50_000, 20_000], stands: [50_000] },
    'line_totals_mismatch',
    sold(50_000),
  ],
  [
    'a bill that was paid twice',
    { seen: [50_000], before: 50_000, more: card },
    'tab_overpaid_non_cash',
    sold(50_000, 'tab_overpaid_non_cash'),
  ],
  [
    'a deposit that went back',
    { seen: [50_000], counted: 20_000, before: 0 },
    'payment_sum_mismatch',
    part('payment_sum_mismatch'),
  ],
  [
    'a deposit beyond the bill',
    { seen: [50_000], counted: 80_000, more: { dp_change_method: 'cash', hand_back_cash_minor: 30_000 } },
    null,
    sold(50_000, null, 30_000),
  ],
  [
    'change that was rounded up',
    { seen: [50_000], counted: 80_300, more: { dp_change_method: 'cash', hand_back_cash_minor: 30_500 } },
    null,
    sold(50_000, null, 30_300),
  ],
  [
    'one that went back at two tills',
    {
      seen: [50_000],
      counted: 80_000,
      before: 50_000,
      more: { dp_change_method: 'cash', hand_back_cash_minor: 30_000 },
    },
    null,
    part(null, 30_000),
  ],
  [
    'other taxes',
    { seen: [50_000], more: { tax_total: 5_500 } },
    'bill_charges_differ',
    sold(55_500, 'bill_charges_differ'),
  ],
  ['a part that two tills have rounded', { seen: [50_000], part: 49_500 }, null, sold(49_500)],
])('judges %s', (_, meeting, refusal, booked) => {
  const [now, late] = judged(meeting);
  // At the counter only the kind of verdict and its fault are checked; figures and change are
  // compared for the queue alone.
  expect(now).toMatchObject(refusal ? { is: 'refused', fault: refusal } : { is: 'sold' });
  expect(late).toMatchObject(booked);
});
