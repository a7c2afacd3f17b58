import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { noteKey } from '@meradin/domain/shift/payOuts';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { expenseCategories } from '../../../server/src/shift/expenseCategories';
import { expenseDayChoices, paidAtFor } from './expenseRules';
import { payOutNeedsPin } from './payOutNeedsPin';
import { mergeAdvancePeople } from './people/useAdvancePeople';
import { saveBlockedBy } from './purposes';
import { reasonChoices } from './reasons';
import { suggestFor } from './review/suggest';

const cashier = { thresholdMinor: 50_000, holdsPayOut: false, holdsExpenseCreate: true, offline: false };
const manager = { ...cashier, holdsPayOut: true };

test.each([
  ['a small cost', { ...cashier, amount: 49_999 }, false],
  ['a small cost without a connection', { ...cashier, amount: 49_999, offline: true }, false],
  ['a larger one', { ...cashier, amount: 50_000 }, true],
  ['a larger one by a manager', { ...manager, amount: 50_000 }, false],
  ['a larger one by a manager without a connection', { ...manager, amount: 50_000, offline: true }, true],
  ['a small cost where there is no limit', { ...cashier, amount: 1, thresholdMinor: 0 }, true],
  ['a small advance', { ...cashier, amount: 1, purposeKind: 'staff_advance' }, true],
])('asks for a PIN or not: %s', (_what, payOut, needsPin) => {
  expect(payOutNeedsPin({ purposeKind: 'expense', ...payOut })).toBe(needsPin);
});

const strict = {
  type: 'pay_out',
  purpose: undefined,
  categoryRequired: true,
  categoriesAvailable: true,
} as const;

test.each([
  [strict, 'purpose'],
  [{ ...strict, categoryRequired: false }, null],
  [{ ...strict, type: 'drop' as const }, null],
  [{ ...strict, purpose: { kind: 'expense' as const } }, 'category'],
  [{ ...strict, purpose: { kind: 'expense' as const }, categoriesAvailable: false }, null],
  [{ ...strict, purpose: { kind: 'staff_advance' as const, person_name: ' ' } }, 'person'],
  [{ ...strict, purpose: { kind: 'transfer' as const } }, null],
])('%o is held up by %s', (movement, blocked) => {
  expect(saveBlockedBy(movement)).toBe(blocked);
});

test.each([
  ['galon_gas', 'bahan'],
  ['warung_kelontong', 'gas_air'],
])('what a %s pays out for gas and gallons is %s', (business_type, key) => {
  const outlet = { business_type, vertical: 'retail' } as Outlet;
  const categories = expenseCategories;
  const reasons = reasonChoices('pay_out', [], categories, (text) => text, outlet);
  const known = { session: new Map(), reasons, categories, outlet };
  const meant = ['till.r.gas', 'Galon 20', 'Listrik'].map((note) => {
    const { source, purpose } = suggestFor({ noteKey: noteKey(note), rows: [] }, known)!;
    return [source, categories.find(({ id }) => id === purpose.category_id)!.key];
  });
  expect(meant).toEqual([
    ['reason', key],
    ['word', key],
    ['word', 'listrik'],
  ]);
});

test('an expense can be dated back a month, by the days of the outlet', () => {
  const clock = outletClock({ day_end_cutoff_time: '04:00', utc_offset_min: 420 });
  const firstOfMarch = Date.parse('2026-03-01T09:00+07:00');
  const days = expenseDayChoices(clock, firstOfMarch);
  expect([days.length, days.at(-1)!.date.getDate()]).toEqual([31, 30]);
  expect(paidAtFor(0, clock, firstOfMarch)).toBeUndefined();
  expect(paidAtFor(45, clock, firstOfMarch)).toBe(paidAtFor(30, clock, firstOfMarch));

  // Long after midnight it is still the fifth.
  const lateAtNight = Date.parse('2026-05-06T01:30+07:00');
  expect(expenseDayChoices(clock, lateAtNight)[1]!.date.getDate()).toBe(4);
  expect(businessToday(Date.parse(paidAtFor(1, clock, lateAtNight)!), clock)).toBe('2026-05-04');
});

test('those who owe most lead the list of those who pay back, also after they have left; owners aren’t in it', () => {
  const person = (id: string, role = 'cashier', archivedAt: string | null = null) => ({
    id,
    displayName: id,
    role,
    archivedAt,
    outletId: null,
    createdAt: '',
    lastLoginAt: null,
  });
  const staff = [
    person('Ani'),
    person('Budi'),
    person('Ibu', 'owner'),
    person('Eko', 'waiter', '2026-01-01'),
  ];
  const serving = [
    { id: 'Citra', name: 'Citra', user_id: null },
    { id: 'ani too', name: 'Ani', user_id: 'Ani' },
    { id: 'serves on', name: 'Fajar', user_id: 'has no PIN any more' },
    { id: 'ibu too', name: 'Ibu', user_id: 'Ibu', linked_owner: true },
  ].map((each) => ({ linked_owner: false, archived_at: null, ...each }));
  const owed = [
    { staff_user_id: 'Budi', name: 'Budi', balance_minor: 5_000 },
    { staff_user_id: 'Eko', name: 'Eko', balance_minor: 3_000 },
    { staff_user_id: 'has no PIN any more', name: 'Fajar', balance_minor: 2_000 },
    { person_name: 'Tukang Joko', balance_minor: 1_000 },
  ];
  const names = (owingFirst: boolean) =>
    mergeAdvancePeople({ staff, serving }, owed, owingFirst).map(({ name }) => name);
  expect([names(false), names(true)]).toEqual([
    ['Ani', 'Budi', 'Citra', 'Fajar', 'Tukang Joko'],
    ['Budi', 'Eko', 'Fajar', 'Tukang Joko', 'Ani', 'Citra'],
  ]);
});
