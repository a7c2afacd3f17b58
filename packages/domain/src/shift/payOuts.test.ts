/*
 * Checks how notes about cash are reduced to a comparable key, and which movements still need
 * somebody to say what the money was for.
 */
import { expect, test } from 'vitest';
import { isUnclearPayOut, noteKey } from './payOuts.ts';

// Digits go as punctuation does, so "2kg" leaves "kg" and a bare amount leaves an empty key.
// Letters of any script stay.
test.each([
  ['Es batu 2kg', 'es batu kg'],
  ['  es-batu,  KG. ', 'es batu kg'],
  ['冰块 3 包', '冰块 包'],
  ['12.500', ''],
])('%j is about %j', (note, key) => {
  expect(noteKey(note)).toBe(key);
});

// A voided movement is settled even without a purpose, and a category is asked of expenses alone.
test.each([
  ['without a purpose', { type: 'pay_out' }, true],
  ['an expense of no kind', { type: 'pay_out', purpose: { kind: 'expense' } }, true],
  ['an expense of a kind', { type: 'pay_out', purpose: { kind: 'expense', category_id: 'a' } }, false],
  ['an advance', { type: 'pay_out', purpose: { kind: 'staff_advance' } }, false],
  ['what never happened', { type: 'pay_out', voided_at: '2026-01-01' }, false],
  ['cash for the safe', { type: 'drop' }, false],
])('%s: unclear or not', (_what, movement, isUnclear) => {
  expect(isUnclearPayOut(movement)).toBe(isUnclear);
});
