/*
 * Checks which rate or default decides what a person earns, and which dated settings are in force.
 * The rates carry small, distinct values, so the value that comes back shows which one was chosen,
 * next to the reported source. Everything is asked for 10 June 2025, except where the dates of
 * settings are tested.
 */
import { expect, test } from 'vitest';
import { type CommissionRate, commissionResolve, commissionSettingsAt } from './commissionRules.ts';
import { theSettings } from './testSettings.ts';

const rate = (
  who: string | null,
  what: string | null,
  value: number,
  rest: Partial<CommissionRate> = {},
): CommissionRate => ({
  staff_id: who,
  item_id: what,
  kind: 'fixed',
  value,
  effective_from: '2025-01-01',
  seq: 1,
  ...rest,
});

/**
 * Starts after the January rates and before the day asked about, so it replaces the earlier rate
 * for the same staff member and item. The search then goes on to the next wider rate.
 */
const ended = (who: string | null, what: string | null) =>
  rate(who, what, 0, { kind: 'none', effective_from: '2025-06-01' });

const PAIR = rate('ani', 'potong', 1);
const ITEM = rate(null, 'potong', 2);
const STAFF = rate('ani', null, 3);

test.each<[string, CommissionRate[], boolean, string, number]>([
  ['the staff member on this item', [STAFF, ITEM, PAIR], false, 'pair', 1],
  ['everyone on this item', [STAFF, ITEM, rate('bima', 'potong', 9)], false, 'item', 2],
  ['the staff member on anything', [STAFF, rate(null, 'cat', 9)], false, 'staff', 3],
  ['everyone again after an own rate ended', [PAIR, ended('ani', 'potong'), ITEM], false, 'item', 2],
  ['nobody: the outlet default', [ended('ani', null)], false, 'outlet', 1_000],
  ['goods: never the general rate of a staff member', [STAFF], true, 'goods', 500],
  ['goods: their own rate', [STAFF, PAIR], true, 'pair', 1],
  ['a later day', [PAIR, rate('ani', 'potong', 9, { effective_from: '2025-06-11' })], false, 'pair', 1],
  ['the same day, entered later', [rate('ani', 'potong', 9, { seq: 2 }), PAIR], false, 'pair', 9],
])('a rate for %s', (_, rates, isGoods, source, value) => {
  // The goods value differs from the service default of 1,000, so a mix-up of the two would show.
  const settings = theSettings({ goods_kind: 'fixed', goods_value: 500 });
  expect(commissionResolve(rates, settings, 'ani', 'potong', isGoods, '2025-06-10')).toMatchObject({
    source,
    value,
  });
});

test('nobody earns without a rate or a default', () => {
  const nothing = { kind: null, value: 0, source: 'none' };
  const settings = theSettings({ default_kind: 'none' });
  expect(commissionResolve([], settings, 'ani', null, false, '2025-06-10')).toEqual(nothing);
  expect(commissionResolve([], null, 'ani', null, true, '2025-06-10')).toEqual(nothing);
});

test('settings count from their date on', () => {
  // The higher `seq` stands first, so simply taking the last row that fits would fail.
  const rows = [
    theSettings({ seq: 2 }),
    theSettings({ seq: 1 }),
    theSettings({ effective_from: '2025-07-01' }),
  ];
  expect(commissionSettingsAt(rows, '2025-06-10')).toBe(rows[0]);
  expect(commissionSettingsAt(rows, '2025-07-01')).toBe(rows[2]);
  // A day before the first settings gives null, not the earliest row.
  expect(commissionSettingsAt(rows, '2024-12-31')).toBeNull();
});
