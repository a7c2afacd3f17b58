/*
 * Sends each stored kind through the helpers that choose screens, setup steps and receipt fields.
 */
import { expect, test } from 'vitest';
import {
  asVertical,
  isShopVertical,
  retailReceiptVertical,
  screenVertical,
  setupProgressVertical,
  type Vertical,
} from './vertical.ts';

// A service shares the screens of retail but adds nothing to the receipt. A missing kind counts as
// 'fnb', while an unknown text, even 'Retail' with its capital, has no family.
test.each([
  ['fnb', 'fnb', 'fnb', {}],
  ['retail', 'retail', 'retail', { vertical: 'retail' }],
  ['service', 'service', 'retail', {}],
  [undefined, undefined, 'fnb', {}],
  ['Retail', undefined, undefined, {}],
  ['hiburan', undefined, undefined, {}],
])('an outlet of kind %s', (kind, vertical, family, onReceipt) => {
  // A record may hold any text, whatever its type says.
  const stored = kind as Vertical | undefined;
  expect(asVertical(kind)).toBe(vertical);
  expect([screenVertical(stored), setupProgressVertical(stored)]).toEqual([family, family]);
  expect(isShopVertical(stored)).toBe(family === 'retail');
  expect(retailReceiptVertical(stored)).toEqual(onReceipt);
});
