import { expect, test } from 'vitest';
import type { ActiveTab } from '../api/bills/tabsView';
import { otherBillsNotice, tablePickChoice, tabsByTable } from './billsByTable';

const bill = (id: string, table_id: string | null, opened_at: string) =>
  ({ id, table_id, opened_at }) as ActiveTab;
const bills = [
  bill('late', 'shared', '2026-05-02T10:05:00Z'),
  bill('early', 'shared', '2026-05-02T09:50:00Z'),
  bill('alone', 'small', '2026-05-02T09:00:00Z'),
  bill('counter', null, '2026-05-02T08:00:00Z'),
];

test.each([
  ['empty', { kind: 'none' }],
  ['small', { kind: 'one', tab: { id: 'alone' } }],
  ['shared', { kind: 'several', bills: [{ id: 'early' }, { id: 'late' }] }],
])('a tap on the %s table', (table, choice) => {
  expect(tablePickChoice(bills, table)).toMatchObject(choice);
});

test('of several bills the last in the list decides what a table shows', () => {
  expect([...tabsByTable(bills)].map(([table, { id }]) => [table, id])).toEqual([
    ['shared', 'early'],
    ['small', 'alone'],
  ]);
});

const t = (_: string, params = {}) => Object.values(params).join(' ');
test.each([
  ['shared', 'late', 'T1 1'],
  ['shared', null, 'T1 2'],
  ['small', 'alone', null],
])('at the %s table, after %s was paid', (id, paid, notice) => {
  expect(otherBillsNotice(bills, { id, code: 'T1' }, paid, t)).toBe(notice);
});
