/*
 * Checks which price windows count for a package, given its days and time of sale, and what
 * follows from them: a suggested price, a range and the first moment of sale. The windows share
 * one set of regular prices with a dearer holiday price, which shows up only when no regular
 * window fits.
 */
import { expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import {
  rentalFirstSale,
  rentalPackagePriceRange,
  rentalPackageReferencePrice,
  rentalSuggestedPackagePrice,
} from './packagePrice.ts';

const windows = [
  at('10:00-17:00', { days: 31, price_per_hour: 25_000 }),
  at('17:00-02:00', { days: 31, price_per_hour: 40_000 }),
  at('00:00-00:00', { days: 127, price_per_hour: 90_000, is_holiday: true }),
];
const anyTime = { durationMin: 120, salesDays: null, salesStartMin: 0 };
const byDay = { durationMin: 60, salesDays: 31, salesStartMin: 600 };

// A tenth comes off, rounded down to a step of 500: 95 minutes at 40,000 are 63,333, less a tenth
// 56,999.7, so 56,500. Days 96 share no bit with 31, so all prices count, the holiday's 90,000
// too. With paid minutes there is no further discount.
test.each([
  ['two hours at the dearest', anyTime, 80_000, 72_000],
  ['down to a step of 500', { ...anyTime, durationMin: 95 }, 63_333, 56_500],
  ['only the hours it sells in', byDay, 25_000, 22_500],
  ['no window at its hours: all count', { ...byDay, salesDays: 96 }, 90_000, 81_000],
  ['two hours for the price of one', { ...anyTime, paidMin: 60 }, 80_000, 40_000],
])('%s', (_, sold, normal, price) => {
  expect(rentalSuggestedPackagePrice(sold, windows)).toEqual({ normal, price });
});

// The end of sale is exclusive: until 1,020 (17:00) the evening window isn't touched, until 1,080
// it is. The range uses the 120 minutes passed in, not the package's own duration.
test.each([
  ['whenever it begins', anyTime, [50_000, 80_000]],
  ['only by day', { ...byDay, salesEndMin: 1_020 }, [50_000, 50_000]],
  ['into the evening', { ...byDay, salesEndMin: 1_080 }, [50_000, 80_000]],
])('two hours are sold by what the hour costs, %s', (_, sold, range) => {
  expect(rentalPackagePriceRange(windows, sold, 120)).toEqual(range);
});

// The reference price tells "no price" apart as null, while the suggestion turns it into 0.
test('without a price there is nothing to go by', () => {
  const closed = [at('10:00-17:00', { kind: 'closed' })];
  expect(rentalSuggestedPackagePrice(anyTime, closed)).toEqual({ normal: 0, price: 0 });
  expect(rentalPackageReferencePrice(closed, null, 0, 60)).toBeNull();
});

test('what sells from ten in a hall that opens at three costs as its first hours do, and sells from three', () => {
  const evenings = [
    at('15:00-17:00', { days: 31, price_per_hour: 35_000 }),
    at('17:00-03:00', { days: 31, price_per_hour: 45_000 }),
    at('15:00-03:00', { days: 96, price_per_hour: 50_000 }),
  ];
  // No window covers 600, so those starting between 600 and 1,020 count. That is 900 alone, at
  // 35,000 an hour; 1,020 is already outside.
  const sold = { durationMin: 120, salesDays: 31, salesStartMin: 600, salesEndMin: 1_020 };
  expect(rentalSuggestedPackagePrice(sold, evenings)).toEqual({ normal: 70_000, price: 63_000 });
  expect(rentalFirstSale(evenings, sold)).toBe(900);
  // Here a window covers the start of sale, so that time is kept.
  expect(rentalFirstSale(windows, byDay)).toBe(600);
});
