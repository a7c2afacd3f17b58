/*
 * Pins down how missing tables are numbered and capped, how a repeated try skips ids already used,
 * and which tables go when the count drops.
 */
import { expect, test } from 'vitest';
import { tablesToAdd, tablesTooMany } from './tablesToAdd';

const ids = Array.from({ length: 200 }, (_, at) => `id-${at}`);
const named = (...codes: string[]) => codes.map((code) => ({ id: code, code }));

// A rented table fills no place but its number still counts: of T1, T2 and T7 two seat guests, so
// five need three more, from T8 on.
test.each([
  ['none yet', [], [], 3, ['T1', 'T2', 'T3']],
  ['some', ['T1', 'T2', 'T9', 'Bar'], [], 6, ['T10', 'T11']],
  ['one that is rented', ['T1', 'T2', 'T7'], ['T7'], 5, ['T8', 'T9', 'T10']],
  ['enough', ['T1', 'T2'], [], 2, []],
] as const)('%s', (_, codes, rented, count, added) => {
  const made = tablesToAdd(named(...codes), new Set(rented), count, ids);
  expect(made.map(({ code }) => code)).toEqual(added);
});

test('never more than a hundred at once, and none again that an earlier try has made', () => {
  expect(tablesToAdd([], new Set(), 200, ids)).toHaveLength(100);
  const made = tablesToAdd([], new Set(), 2, ids.slice(0, 2));
  expect(tablesToAdd(made.slice(0, 1), new Set(), 2, ids.slice(0, 2))).toEqual([{ id: 'id-1', code: 'T2' }]);
});

test.each([
  ['the highest go', 2, ['T10', 'T9']],
  ['what was there before stays', 1, ['T10', 'T9', 'T3']],
  ['none too many', 4, []],
])('%s', (_, count, gone) => {
  // They reach the server in any order.
  const tables = named('T10', 'T1', 'T3', 'T9', 'T7');
  // T7 is rented, so it is neither counted nor removed, and T1 stays because its id isn't listed.
  // Sorted as text, T9 would come before T10.
  const made = tablesTooMany(tables, new Set(['T7']), count, ['T3', 'T7', 'T9', 'T10']);
  expect(made.map(({ code }) => code)).toEqual(gone);
});
