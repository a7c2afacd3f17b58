/*
 * Pins down which opening float a drawer is given, first when a shift starts and then in hindsight
 * after a count. The first two tables keep the money left at 1_039_000 and the earlier start at
 * 944_000, and differ in whether the figure is known to come from the keys. The third goes
 * backwards, from a count's difference to the float that would explain it.
 */
import { expect, test } from 'vitest';
import { floatStillThere, rightFloat } from './openingFloat.ts';

// Without `isTyped` the limit is five times what was left, 5_195_000: 10_390_000 falls back to
// 1_039_000, while 1_539_000 holds.
test.each([
  ['a tap on the last float', 944_000, 1_039_000],
  ['nothing typed', 0, 1_039_000],
  ['a zero too many', 10_390_000, 1_039_000],
  ['counted, and some of it is missing', 935_000, 935_000],
  ['small money was put in', 1_539_000, 1_539_000],
])('with yesterday’s 95.000 still there: %s', (_, typed, float) => {
  expect(floatStillThere({ typed, left: 1_039_000, began: 944_000 })).toBe(float);
});

// With `isTyped` a figure gives way only near ten times what was left: 10_400_000 is 10_000 off
// 10_390_000, but 6_000_000 is far from it and holds.
test.each([
  ['the same float as the day before', 944_000, 944_000],
  ['much more, since the owner has brought change', 6_000_000, 6_000_000],
  ['a zero too many', 10_400_000, 1_039_000],
])('what somebody has typed is in the drawer: %s', (_, typed, float) => {
  expect(floatStillThere({ typed, left: 1_039_000, began: 944_000, isTyped: true })).toBe(float);
});

// With 535_000 before, both that and 500_000 lie within the tenth allowed, and 500_000 wins
// because it leaves nothing unexplained. With 950_000 before, 450_000 stays unexplained against a
// shortfall of 4_050_000, so that candidate drops out.
test.each([
  ['what the shift before had left', { opening: 944_000, before: 1_039_000, difference: 94_000 }, 1_039_000],
  ['not where it is just as short', { opening: 944_000, before: 944_000, difference: -849_600 }, null],
  [
    'a zero too many, after the owner had taken some of what lay there',
    { opening: 5_000_000, before: 535_000, difference: -4_500_000 },
    500_000,
  ],
  [
    'a zero too many, after they had taken most of it',
    { opening: 5_000_000, before: 950_000, difference: -4_500_000 },
    500_000,
  ],
  [
    'what lay there, less what is missing by now',
    { opening: 0, before: 500_000, difference: 490_000 },
    500_000,
  ],
  ['a zero too many on the first day', { opening: 5_000_000, before: null, difference: -4_510_000 }, 500_000],
  ['one too few', { opening: 50_000, before: null, difference: 450_000 }, 500_000],
  ['nothing typed', { opening: 0, before: null, difference: 500_000 }, 500_000],
  ['nothing', { opening: 500_000, before: null, difference: -20_000 }, null],
])('a count is off because of the float: %s', (_, shift, float) => {
  expect(rightFloat(shift)).toBe(float);
});
