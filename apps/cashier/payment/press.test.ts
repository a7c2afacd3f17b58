/*
 * Checks `press` in three ways: a table of single keys on a bill of 50.000, a table of payments
 * that no longer change, and random runs of keys while the sum rises. `press` takes what is open
 * as an argument, so `nowOf` works it out afresh from the payment and the sum before each key.
 * Nothing is kept between keys but the payment that the last one returned.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { byCode, leftToPay, payingNow } from './payingNow';
import type { PaymentChoice } from './paymentChoice';
import { type BegunPayment, type Key, press, type ShownPayment } from './press';
import { amountOf } from './tenders';
import { wayToPay } from './wayToPay';

/**
 * Nothing entered yet. Cases spread it and name what differs; they can share it because `press`
 * returns copies and leaves its argument as it was.
 */
const begun: ShownPayment = {
  at: 'open',
  parts: [],
  typed: '',
  isSplit: false,
  arrived: 0,
  points: 0,
  voucherCode: '',
  doubted: 0,
};
/**
 * A group for each method. With no way picked the choice falls to cash, which the first case below
 * relies on.
 */
const groups = ['cash', 'edc_card', 'stored_value'].map((method) => ({
  key: method,
  label: '',
  methods: [method],
}));

/** As the sheet has it for a member with 30.000 of their own. */
function nowOf(payment: ShownPayment, due: number) {
  // With 50.000 due, paying by `stored_value` takes these 30.000 as a part and leaves 20.000 for
  // another way.
  const left = leftToPay({ due, parts: payment.parts, voucher: payment.voucher?.value_minor, saldo: 30_000 });
  // Parts or a voucher may cover the sum alone; `press` then sends no last tender. A voucher of
  // 90.000 on 50.000 goes out as one tender of 50.000.
  const isSettled = left.isPaid || left.isCredited;
  const { choice } = wayToPay(groups, { picked: payment.way, askedFor: undefined, isSettled, isSent: false });
  // What was seen counts as ticked only for exactly what is open: 40.000 seen is no tick once
  // 50.000 is open.
  return payingNow(choice, left, { ...payment, ticked: payment.seen?.amount === left.open });
}
const pressed = (payment: ShownPayment, key: Key, due = 50_000): BegunPayment =>
  press(payment, key, nowOf(payment, due));

/**
 * Change follows from the two sums: 50.000 paid with 70.000 gives 20.000 back, and without a
 * second sum there is none.
 */
const inCash = (amount: number, tendered_amount = amount): Tender => ({
  method: 'cash',
  amount,
  tendered_amount,
  change_amount: tendered_amount - amount,
});
const byCard = (amount: number): Tender => ({ method: 'edc_card', amount });
const card: PaymentChoice = { method: 'edc_card' };
const voucher = (value_minor: number) => ({
  code: 'KOPI',
  value_minor,
  status: 'unused' as const,
  valid_from: null,
  valid_to: null,
  isUnchecked: false,
});
const pay: Key = { kind: 'pay' };

// Each row has what was entered on top of `begun`, one key, and the fields to expect. In the
// doubted case 50.000.000 typed less 50.000 due is 49.950.000 of change: the first press only
// notes it, and a second with the same change sends. With a voucher of 10.000 and 15.000 by card,
// 25.000 is left for cash, and the tenders go out in that order.
test.each<[string, Partial<ShownPayment>, Key, object]>([
  ['cash', { typed: '70000' }, pay, { at: 'sent', tenders: [inCash(50_000, 70_000)] }],
  [
    'a part in cash, and the next one alike',
    { typed: '20000', isSplit: true, way: { method: 'cash' } },
    pay,
    { at: 'open', parts: [inCash(20_000)], typed: '', way: { method: 'cash' } },
  ],
  [
    'what a member has, and the rest in another way',
    { way: { method: 'stored_value' } },
    pay,
    { at: 'open', parts: [{ method: 'stored_value', amount: 30_000 }], isSplit: true, way: undefined },
  ],
  [
    'three zeros too many, asked about',
    { typed: '50000000' },
    pay,
    { at: 'open', doubted: 49_950_000, typed: '50000000' },
  ],
  ['three zeros too many, meant so', { typed: '50000000', doubted: 49_950_000 }, pay, { at: 'sent' }],
  [
    'a voucher first, then a part and the rest',
    { voucher: voucher(10_000), parts: [byCard(15_000)], typed: '25000' },
    pay,
    { tenders: [{ method: 'voucher', amount: 10_000 }, byCard(15_000), inCash(25_000)] },
  ],
  [
    'a voucher for all',
    { voucher: voucher(90_000) },
    pay,
    { tenders: [{ method: 'voucher', amount: 50_000 }] },
  ],
  ['more than a bill that has shrunk', { parts: [byCard(60_000)] }, pay, { tenders: [byCard(60_000)] }],
  [
    'a code',
    { way: byCode },
    { kind: 'codePaid', amount: 50_000 },
    { at: 'sent', from: { arrived: 50_000 }, tenders: [{ method: 'qris_dynamic', amount: 50_000 }] },
  ],
  [
    'a code of a bill that has grown',
    { way: byCode },
    { kind: 'codePaid', amount: 30_000 },
    {
      at: 'open',
      came: { amount: 30_000 },
      parts: [{ method: 'qris_dynamic', amount: 30_000 }],
      isSplit: true,
    },
  ],
  [
    'a card that was charged before the sum changed',
    { way: card, seen: byCard(40_000) },
    { kind: 'sumChanged' },
    { came: byCard(40_000), parts: [byCard(40_000)], seen: undefined, way: undefined },
  ],
  [
    'another way, for which nothing was seen yet',
    { way: card, seen: byCard(50_000), openCode: { id: 'code', amount: 50_000 }, typed: '70000' },
    { kind: 'way', way: { method: 'cash' } },
    { way: { method: 'cash' }, seen: undefined, openCode: undefined, typed: '70000' },
  ],
  [
    'by card, more than is open',
    { way: card, isSplit: true },
    { kind: 'digits', digits: '70000' },
    { typed: '50000' },
  ],
])('50.000 by %s', (_case, entered, key, expected) => {
  // Compares just the fields a row names, so a row says nothing about the others.
  expect(pressed({ ...begun, ...entered } as ShownPayment, key)).toMatchObject(expected);
});

test.each<[string, ShownPayment]>([
  ['that nobody knows the end of', { ...begun, at: 'unsure', tenders: [byCard(50_000)] }],
  ['that is over', { ...begun, at: 'paid', sale: { orderId: 'o', orderNumber: '0147', tenders: [] } }],
])('nothing changes a payment %s', (_case, payment) => {
  const keys: Key[] = [
    { kind: 'way', way: card },
    { kind: 'digits', digits: '5' },
    { kind: 'split', isSplit: true },
    { kind: 'tick', isThere: true },
  ];
  // The very same object has to come back, not an equal copy.
  for (const key of keys) expect(pressed(payment, key)).toBe(payment);
  // An unsure payment is sent again with the same tenders and remembers itself in `from`; a paid
  // one stays as it is.
  const again = payment.at === 'unsure' ? { at: 'sent', from: payment, tenders: payment.tenders } : payment;
  expect(pressed(payment, pay)).toEqual(again);
});

/**
 * `pay` has weight 4 beside six others of 1, so it is drawn four times in ten. `removePart` is
 * left out, as it would lower what was handed over, which the test below says never falls.
 */
const anyKey = fc.oneof(
  { weight: 4, arbitrary: fc.constant(pay) },
  fc.boolean().map((isThere): Key => ({ kind: 'tick', isThere })),
  fc
    .constantFrom('cash', 'edc_card', 'stored_value')
    .map((method): Key => ({ kind: 'way', way: { method } })),
  fc.boolean().map((isSplit): Key => ({ kind: 'split', isSplit })),
  fc.integer({ min: 1, max: 80 }).map((thousands): Key => ({ kind: 'digits', digits: `${thousands}000` })),
  fc.integer({ min: 1, max: 90 }).map((each): Key => ({ kind: 'voucher', voucher: voucher(each * 1_000) })),
  fc.constant<Key>({ kind: 'removeVoucher' }),
);

test('however a guest pays and the sum changes meanwhile, what was handed over counts, and all is paid', () => {
  // One step in four adds 5.000, so 25 steps can raise the sum from 50.000 to 175.000 at most.
  const steps = fc.array(fc.record({ key: anyKey, tip: fc.constantFrom(0, 0, 0, 5_000) }), { maxLength: 25 });
  fc.assert(
    fc.property(steps, (presses) => {
      let payment: ShownPayment = begun;
      let due = 50_000;
      for (const { key, tip } of presses) {
        due += tip;
        // After the tip, so that the key meets the new sum.
        const now = nowOf(payment, due);
        // As the sheet does by itself.
        const isOff = payment.seen && !payment.isSplit && payment.seen.amount !== now.open;
        // `pay` is passed over while the payment isn't ready. A changed sum comes before that, and
        // takes the place of whatever key was drawn.
        if (!isOff && key.kind === 'pay' && !now.isReady) continue;
        const next = press(payment, isOff ? { kind: 'sumChanged' } : key, now);
        const before = amountOf(payment.parts);
        if (next.at === 'sent') {
          // The tenders come to the whole sum, or to the parts alone where these were already
          // more. The run ends here, since a sent payment takes no more keys.
          expect(amountOf(next.tenders)).toBe(Math.max(due, before));
          return;
        }
        // Parts never shrink, and after a changed sum they also hold what was seen: with no parts
        // and 50.000 seen, at least 50.000.
        expect(amountOf(next.parts)).toBeGreaterThanOrEqual(before + (isOff ? payment.seen!.amount : 0));
        payment = next;
      }
    }),
  );
});
