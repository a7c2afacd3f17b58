/*
 * Checks the two steps behind the pay button with 50,000 due: first what voucher, parts and the
 * member's own money leave open, then what the next press would take and whether it may. The
 * second table feeds the result of `leftToPay` into `payingNow`, so its rows depend on both.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { expect, test } from 'vitest';
import { leftToPay, payingNow } from './payingNow';

/**
 * The ceiling is 100,000. Owing 50,000 already, another 50,000 lands exactly on it and is still
 * allowed; owing 60,000 would make 110,000, which is refused unless the till is offline.
 */
const debt = (open_total_amount_minor: number) => ({
  customerName: 'Sari',
  owed: { open_total_amount_minor, open_count: 1, ceiling_minor: 100_000 },
  notes: '',
  onNotes: () => undefined,
});
/**
 * One point is worth 100, so 300 points pay 30,000 at most. Picking 100 pays 10,000, and a part of
 * 10,000 already added leaves 200.
 */
const points = { name: 'Sari', balance: 300, minimum: 0, rate: { discount_amount: 100, points: 1 } };

type Sum = Parameters<typeof leftToPay>[0];
const part = (method: string, amount: number): Tender => ({ method, amount });

// A voucher is capped at what the parts leave: with 15,000 paid in cash, one of 80,000 counts for
// 35,000.
test.each<[string, Partial<Sum>, object]>([
  ['nothing paid yet', {}, { credit: 0, open: 50_000 }],
  ['a voucher for a part', { voucher: 20_000 }, { credit: 20_000, open: 30_000 }],
  ['a voucher for more', { voucher: 80_000 }, { credit: 50_000, open: 0 }],
  [
    'a voucher beside a part',
    { voucher: 80_000, parts: [part('cash', 15_000)] },
    { credit: 35_000, open: 0 },
  ],
  [
    'a part of the member’s balance',
    { saldo: 30_000, parts: [part('stored_value', 30_000)] },
    { open: 20_000, balance: 0 },
  ],
  ['a part in points', { points, parts: [part('loyalty_points', 10_000)] }, { offer: { balance: 200 } }],
])('%s leaves of 50.000', (_case, given, left) => {
  expect(leftToPay({ due: 50_000, parts: [], ...given })).toMatchObject(left);
});

type Entered = Parameters<typeof payingNow>[2];
const waits = { isReady: false };

// A row names only the fields that matter to it. Too little cash waits unless the payment is
// split, whereas a balance or points may fall short without that, as long as they pay something. A
// tick doesn't make up for a code that nobody has paid.
test.each<[string, string, Partial<Sum>, Entered, object]>([
  ['cash', 'nothing typed', {}, {}, { handedOver: 0, ...waits }],
  ['cash', 'too little', {}, { typed: '20000' }, { isCovered: false, ...waits }],
  ['cash', 'a part', {}, { typed: '20000', isSplit: true }, { isCovered: false, isReady: true }],
  ['cash', 'more than is due', {}, { typed: '70000' }, { handedOver: 70_000, isReady: true }],
  ['cash', 'three zeros too many', {}, { typed: '50000000' }, { bigChange: 49_950_000 }],
  ['edc_card', 'no slip seen', {}, {}, { handedOver: 50_000, ...waits }],
  ['edc_card', 'the slip seen', {}, { ticked: true }, { handedOver: 50_000, isReady: true }],
  ['edc_card', 'a part', {}, { typed: '20000', isSplit: true }, { handedOver: 20_000, isReady: true }],
  ['qris_dynamic', 'a code that nobody has paid', {}, { ticked: true }, waits],
  ['qris_dynamic', 'a code that is paid', {}, { arrived: 50_000 }, { isReady: true }],
  ['voucher', 'no code typed', {}, { voucherCode: ' ' }, waits],
  ['voucher', 'a code to look up', {}, { voucherCode: 'HADIAH' }, { isReady: true }],
  ['stored_value', 'enough', { saldo: 90_000 }, {}, { handedOver: 50_000, isCovered: true, isReady: true }],
  [
    'stored_value',
    'too little',
    { saldo: 20_000 },
    {},
    { handedOver: 20_000, isCovered: false, isReady: true },
  ],
  ['stored_value', 'nothing left', {}, {}, waits],
  ['loyalty_points', 'all of them', { points }, {}, { handedOver: 30_000, isCovered: false, isReady: true }],
  ['loyalty_points', 'some', { points, picked: 100 }, {}, { handedOver: 10_000, isReady: true }],
  ['tab', 'nobody who owes it', {}, { account: { ...debt(0), customerName: undefined } }, waits],
  ['tab', 'within their limit', {}, { account: debt(50_000) }, { isReady: true }],
  ['tab', 'beyond their limit', {}, { account: debt(60_000) }, waits],
  [
    'tab',
    'beyond it without a connection',
    {},
    { account: debt(60_000), isOnline: false },
    { isReady: true },
  ],
])('50.000 by %s: %s', (method, _case, sum, entered, expected) => {
  const left = leftToPay({ due: 50_000, parts: [], ...sum });
  expect(payingNow({ method }, left, entered)).toMatchObject(expected);
});
