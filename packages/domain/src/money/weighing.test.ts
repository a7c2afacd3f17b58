/*
 * Checks what a weighing pad opens with and offers for each unit, and how such amounts are then
 * worded.
 */
import { expect, test } from 'vitest';
import { formatLooseAmount } from './looseAmount.ts';
import { weighingIn } from './weighing.ts';

// A step replaces only the start, never the quick amounts; a step of 0 counts as none, so liter
// still opens at 1.
test.each([
  ['gram', undefined, 1_000, ['250 g', '500 g', '1 kg', '2 kg']],
  ['cm', undefined, 100, ['50 cm', '1 m', '2 m', '5 m']],
  [' Kg ', undefined, 1, ['0,25 Kg', '0,5 Kg', '1 Kg', '2 Kg']],
  ['ons', 0.5, 0.5, ['1 ons', '2 ons', '5 ons', '10 ons']],
  ['liter', 0, 1, ['1 liter', '2 liter', '5 liter', '10 liter']],
])('%s with the step %s opens at %s', (unit, step, start, chips) => {
  const weighing = weighingIn(unit, step);
  expect(weighing.start).toBe(start);
  const labels = weighing.quick.map((qty) => Object.values(formatLooseAmount(qty, unit.trim())).join(' '));
  expect(labels).toEqual(chips);
});

// 1_255 g turns into kilograms, while 1_250.5 g, which would take four decimals there, stays in
// grams.
test.each([
  [1_250.5, 'g', '1.250,5 g'],
  [1_000.5, 'gram', '1.000,5 g'],
  [1_255, 'g', '1,255 kg'],
  [99, 'cm', '99 cm'],
  [3, 'kg', '3 kg'],
])('%s %s is said as %s', (value, unit, text) => {
  expect(Object.values(formatLooseAmount(value, unit)).join(' ')).toBe(text);
});
