/*
 * Checks that a sales window running past midnight belongs to the day it began on, or to the
 * calendar day, depending on midnightMode.
 */
import { expect, test } from 'vitest';
import { aSnapshot, wib } from '../session.fixture.ts';
import { rentalPackageOnSale } from './dayWindow.ts';

/**
 * Bit 4 is Friday, and 1320 to 120 runs from 22:00 to 02:00, when the sale is already over.
 */
const fridayNight = { salesDays: 1 << 4, salesStartMin: 1320, salesEndMin: 120 };

test.each([
  ['2026-03-06 23:00', fridayNight, 'start_day', true],
  ['2026-03-07 01:00', fridayNight, 'start_day', true],
  ['2026-03-07 01:00', fridayNight, 'calendar_day', false],
  ['2026-03-07 02:00', fridayNight, 'start_day', false],
  ['2026-03-07 12:00', { ...fridayNight, salesDays: null }, 'start_day', true],
])('at %s a package sold by %j (%s) is on sale: %s', (at, sales, midnightMode, expected) => {
  const snapshot = aSnapshot({ rules: { ...aSnapshot().rules, midnightMode } });
  expect(rentalPackageOnSale(sales, snapshot, wib(at))).toBe(expected);
});
