/*
 * Checks that the business is left out where the place already contains it, in whatever case, or
 * where it is empty.
 */
import { expect, test } from 'vitest';
import { shopName } from './shopName.ts';

test.each([
  ['Barber Uji', 'Tebet', 'Barber Uji (Tebet)'],
  ['Barber Uji', 'Barber Uji', 'Barber Uji'],
  ['Barber Uji', 'barber uji Depok ', 'barber uji Depok'],
  ['', 'Tebet', 'Tebet'],
  ['Barber Uji', '', 'Barber Uji'],
])('%s at %s is %s', (business, outlet, name) => {
  expect(shopName(business, outlet)).toBe(name);
});
