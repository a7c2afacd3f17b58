/*
 * Checks which months of a course are open, when they fall due and what they cost, then what is
 * taken at the counter and which month can be paid ahead. Cases start from one place and one set
 * of terms, and pass the current day in as text, so the results don't depend on the clock. Later
 * cases change the terms over time, to check that a month keeps the billing under which it fell
 * due.
 */
import { expect, test } from 'vitest';
import {
  type CoursePlace,
  type CourseTerms,
  courseBills,
  firstMonthOf,
  nextUnpaidMonth,
  usualBills,
} from './courseBills.ts';

const terms: CourseTerms = {
  price: 400_000,
  months: 1,
  dueDay: 10,
  graceDays: 0,
  reminderDays: 3,
  lateFee: 25_000,
  lateFeePer: 'month',
  lateFeeCap: 0,
};
const since = { firstMonth: '2027-01', joinedOn: '2026-12-01' };
const place: CoursePlace = { ...since, stopMonth: null, skipped: [], paid: [] };
/**
 * One line per bill, as month, state, days late and fee, with overrides for the place first and
 * the terms second.
 */
const shown = (on: string, also: Partial<CoursePlace> = {}, other: Partial<CourseTerms> = {}) =>
  courseBills({ ...place, ...also }, { ...terms, ...other }, on).map(
    ({ month, state, daysLate, lateFee }) => `${month} ${state} ${daysLate} ${lateFee}`,
  );

// With the 10th as due day, "upcoming" starts on the 4th, "due" on the 7th and "overdue" on the
// 11th. Whoever joined on 12 January has until 10 February, so 11 February is one day late. By the
// day, 10 × 5,000 = 50,000 is cut to the cap of 30,000. A term of three moves on from January to
// April, past the last month looked at.
test.each<[string, string[], string[]]>([
  ['well before the day', shown('2027-01-02'), ['2027-01 later 0 0', '2027-02 later 0 0']],
  ['six days before', shown('2027-01-04'), ['2027-01 upcoming 0 0', '2027-02 later 0 0']],
  ['from the reminder on', shown('2027-01-07'), ['2027-01 due 0 0', '2027-02 later 0 0']],
  ['late', shown('2027-01-12'), ['2027-01 overdue 2 25000', '2027-02 later 0 0']],
  [
    'new since yesterday',
    shown('2027-01-13', { joinedOn: '2027-01-12' }),
    ['2027-01 due 0 0', '2027-02 later 0 0'],
  ],
  [
    'in the first month, which is late after the next usual day',
    shown('2027-02-11', { joinedOn: '2027-01-12', stopMonth: '2027-02' }),
    ['2027-01 overdue 1 25000'],
  ],
  ['within the grace', shown('2027-01-12', {}, { graceDays: 2 }), ['2027-01 due 0 0', '2027-02 later 0 0']],
  [
    'by the day, with a cap',
    shown('2027-01-20', { stopMonth: '2027-02' }, { lateFeePer: 'day', lateFee: 5_000, lateFeeCap: 30_000 }),
    ['2027-01 overdue 10 30000'],
  ],
  ['paid and skipped', shown('2027-01-12', { paid: ['2027-01'], skipped: ['2027-02'] }), []],
  ['a term of three', shown('2027-01-12', {}, { months: 3 }), ['2027-01 overdue 2 25000']],
])('what is to be paid: %s', (_, found, expected) => {
  expect(found).toEqual(expected);
});

test('what has fallen due costs what it cost then', () => {
  // Each entry names only what differed; the rest comes from the current terms. December fell due
  // on the 10th, before 20 December, and January on the 10th, before 12 January.
  const earlier = [
    { until: '2026-12-20', price: 300_000 },
    { until: '2027-01-12', price: 350_000 },
  ];
  const bills = courseBills({ ...place, firstMonth: '2026-12' }, { ...terms, earlier }, '2027-01-12');
  expect(bills.map(({ price }) => price)).toEqual([300_000, 350_000, 400_000]);
});

test.each<[string, Partial<CourseTerms>, string[]]>([
  ['one payment covers more months', { months: 3 }, ['2026-12 1 0', '2027-01 1 0', '2027-02 3 0']],
  ['it is due earlier', { dueDay: 5 }, ['2026-12 1 0', '2027-01 1 0', '2027-02 1 0']],
  ['being late costs something', { lateFee: 50_000 }, ['2026-12 1 0', '2027-01 1 0', '2027-02 1 0']],
])('what a family had to pay before stays as it was when %s since', (_, change, expected) => {
  const before = { dueDay: 10, months: 1, lateFee: 0 };
  // January was due on the 10th, the day before `until`, so it keeps the old billing and February
  // is the first month under the new one.
  const now = { ...terms, ...before, ...change, earlier: [{ ...before, until: '2027-01-11' }] };
  const bills = courseBills({ ...place, firstMonth: '2026-12' }, now, '2027-01-31');
  expect(bills.map(({ month, months, lateFee }) => `${month} ${months} ${lateFee}`)).toEqual(expected);
});

test('a month without the day is due on its last', () => {
  // February is the second bill, as January is still open.
  const [, february] = courseBills(place, { ...terms, dueDay: 31 }, '2027-01-12');
  expect(february?.dueDate).toBe('2027-02-28');
});

test('at the counter all that is owed is paid, or else the next month', () => {
  // December and January are overdue; February is "later" and not taken.
  expect(usualBills(courseBills({ ...place, firstMonth: '2026-12' }, terms, '2027-01-12')).length).toBe(2);
  expect(usualBills(courseBills(place, terms, '2027-01-02')).map(({ month }) => month)).toEqual(['2027-01']);
});

// The cut-off day itself still counts for the current month, and a wish for a later month is left
// alone.
test.each([
  ['2027-01', '2027-01-15', 15, '2027-01'],
  ['2027-01', '2027-01-16', 15, '2027-02'],
  ['2027-03', '2027-01-16', 15, '2027-03'],
  ['2027-01', '2027-01-31', null, '2027-01'],
])(
  'who wants to begin in %s and joins on %s, with a cut-off on %s, pays from %s',
  (wanted, today, cutoff, first) => {
    expect(firstMonthOf(wanted, today, cutoff)).toBe(first);
  },
);

// `stopMonth` is itself no longer billed, so with January paid and a stop in February nothing is
// left.
test.each<[string, Partial<CoursePlace>, string | null]>([
  ['what begins later', { firstMonth: '2027-04' }, '2027-04'],
  ['what is paid or skipped', { paid: ['2027-01', '2027-02'], skipped: ['2027-03'] }, '2027-04'],
  ['the end', { paid: ['2027-01'], stopMonth: '2027-02' }, null],
])('the next month to pay ahead for minds %s', (_, also, month) => {
  expect(nextUnpaidMonth({ ...place, ...also }, '2027-01')).toBe(month);
});
