/*
 * Checks how enrolments and their payments become what a family owes, which month a new payment
 * goes to and which payment is one too many. No server takes part: one course and plain objects go
 * straight into the functions. Most cases share the facts of 12 January 2027, two days after the
 * fee fell due, and change only the payments, the tax or the day.
 */
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { monthToPay, payersOf, pendingMonths, wrongPayment } from './payerBills';

const painting = {
  id: 'painting',
  name_localized: { 'id-ID': 'Melukis' },
  unit_price_minor: 400_000,
  kind: 'member',
  member: { billing: 'monthly_due', due_day: 10, late_fee_minor: 25_000, late_fee_per: 'month' },
} as unknown as CatalogItem;
const items = new Map([[painting.id, painting]]);
const child = (id: string, payer: string): CourseEnrolment => ({
  id,
  outlet_id: 'kemang',
  course_item_id: 'painting',
  template_id: null,
  participant_customer_id: id,
  participant_name: id,
  payer_customer_id: payer,
  payer_name: payer,
  payer_phone: '',
  joined_on: '2027-01-02',
  first_month: '2027-01',
  stop_month: null,
  skipped_months: [],
  payments: [],
});
/**
 * A queued sale as the outbox holds it. It names no quantity, so pendingMonths takes it as one fee
 * and counts January as paid.
 */
const sold = (enrolment_id: string) =>
  ({
    kind: 'sale',
    body: {
      lines: [{ item_id: 'painting', kursus: { line: 'spp', enrolment_id, billing_month: '2027-01' } }],
    },
  }) as unknown as OutboxEntry;
const taxes = makeTaxContext(items, { ppn_rate: '0' });
const facts = { items, today: '2027-01-12', reminderDays: 3, locale: 'id-ID', taxes };

test('a parent owes for all children at once, with their late fees, but not for what this till has just sold', () => {
  const children = [child('Alya', 'Ibu Rina'), child('Bima', 'Ibu Rina'), child('Naya', 'Dewi')];
  const owed = (...entries: OutboxEntry[]) =>
    payersOf(children, { ...facts, pending: pendingMonths(entries, { items }) }).map(({ name, owed }) => [
      name,
      owed,
    ]);
  // Each child owes 400_000 and a late fee of 25_000, so two come to 850_000. Both payers are
  // equally late, which leaves the larger debt to decide the order.
  expect(owed()).toEqual([
    ['Ibu Rina', 850_000],
    ['Dewi', 425_000],
  ]);
  // With both sales pending Ibu Rina is no longer late and drops behind Dewi. She stays in the
  // list with 0, since payers come from enrolments and not from bills.
  expect(owed(sold('Alya'), sold('Bima'))).toEqual([
    ['Dewi', 425_000],
    ['Ibu Rina', 0],
  ]);
});

test('a family reads what the till will ask for, with the tax on top of the fee, but not on what being late costs', () => {
  const course = { ...painting, tax_inclusive: false } as CatalogItem;
  const known = new Map([[course.id, course]]);
  const taxed = {
    ...facts,
    items: known,
    taxes: makeTaxContext(known, { ppn_rate: '11' }),
    pending: new Map(),
  };
  // Tax of 11 percent makes 444_000 of the fee, while the late fee is added as it is.
  expect(payersOf([child('Alya', 'Ibu Rina')], taxed)[0]?.owed).toBe(444_000 + 25_000);
});

// The columns are the case, the months paid, what differs in the enrolment, the next month to pay
// and the kind of wrong payment. The stop month itself is no longer asked for: with January paid
// and a stop in February, nothing is left.
test.each<[string, string[], Partial<CourseEnrolment>, string | null, string | undefined]>([
  ['whoever owes pays that first', [], {}, '2027-01', undefined],
  [
    'then ahead, past a month off',
    ['2027-01', '2027-02'],
    { skipped_months: ['2027-03'] },
    '2027-04',
    undefined,
  ],
  ['not after the end', ['2027-01'], { stop_month: '2027-02' }, null, undefined],
  ['of two payments the later one is too many', ['2027-01', '2027-01'], {}, '2027-02', 'twice'],
  ['a month off needs none', ['2027-01', '2027-02'], { skipped_months: ['2027-02'] }, '2027-03', 'off'],
])('%s', (_, months, also, next, wrong) => {
  const payments = months.map((month, at) => ({ month, order_id: `${at}`, amount_minor: 1, paid_on: month }));
  const alya = { ...child('Alya', 'Ibu Rina'), payments, ...also };
  expect(monthToPay(alya, { ...facts, pending: new Map() })).toBe(next);
  // Where nothing is wrong the answer is null, and the optional chaining turns that into the
  // undefined of the table.
  expect(wrongPayment([alya])?.kind).toBe(wrong);
});

test('a month whose payment was settled in a pause is asked for again, and paid once', () => {
  const paid = (order_id: string) => ({
    month: '2027-01',
    order_id,
    amount_minor: 1,
    paid_on: '2027-01-03',
    is_settled: order_id === 'settled',
  });
  const alya = { ...child('Alya', 'Ibu Rina'), payments: [paid('settled')] };
  expect(monthToPay(alya, { ...facts, pending: new Map() })).toBe('2027-01');
  // Settled payments are left out before looking for doubles, so the new one for January stands
  // alone and isn't one too many.
  expect(wrongPayment([{ ...alya, payments: [paid('settled'), paid('new')] }])).toBeNull();
});

// Something was paid in every case, so the rule for families who never paid doesn't apply.
// February is then shown once it has begun, but not on 20 January, when its due date is still
// three weeks away.
test.each([
  ['on the first day of a month that is open', '2027-02-01', ['2027-01'], '2027-02-10'],
  ['once that is paid, too', '2027-02-01', ['2027-01', '2027-02'], null],
  ['before it has begun', '2027-01-20', ['2027-01'], null],
])('a family reads until when it pays: %s', (_, today, months, dueSoon) => {
  const payments = months.map((month) => ({ month, order_id: month, amount_minor: 1, paid_on: month }));
  const alya = { ...child('Alya', 'Ibu Rina'), payments };
  expect(payersOf([alya], { ...facts, today, pending: new Map() })[0]?.dueSoon).toBe(dueSoon);
});
