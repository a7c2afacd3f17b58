/*
 * Checks the state of a certificate at a given moment, whether an order may count as halal, and
 * when an item shows the badge. The cases sit on the borders, where a millisecond or a single line
 * changes the answer.
 */
import { expect, test } from 'vitest';
import {
  type HalalLine,
  type HalalStatus,
  halalCertificateStatus,
  receiptHalalSafe,
  shouldShowHalalBadge,
} from './halal.ts';

// 07:00:00.001 at +07:00 is one millisecond after `now`, so the certificate still runs. Exactly 30
// days left is still 'expiring_soon'; one millisecond more makes it 'valid'.
test.each([
  [null, 'no_certificate'],
  ['2025-03-01T00:00:00.000Z', 'expired'],
  ['2025-03-01T07:00:00.001+07:00', 'expiring_soon'],
  ['2025-03-31T00:00:00.000Z', 'expiring_soon'],
  ['2025-03-31T00:00:00.001Z', 'valid'],
  ['soon', 'expired'],
])('a certificate until %s is %s', (expiresAt, status) => {
  expect(halalCertificateStatus(expiresAt, '2025-03-01T00:00:00.000Z')).toBe(status);
});

const satay: HalalLine = { known: true, containsPork: false, containsAlcohol: false, itemStatus: null };

// An item's own status goes before that of the business, in both directions. One bad line spoils
// the whole order, and an empty order isn't safe either.
test.each<[string, HalalLine[], HalalStatus, boolean]>([
  ['plain items', [satay], 'unspecified', true],
  ['an item the catalogue lost', [satay, { ...satay, known: false }], 'certified', false],
  ['pork', [satay, { ...satay, containsPork: true }], 'certified', false],
  ['alcohol', [{ ...satay, containsAlcohol: true }], 'certified', false],
  ['an item marked as not halal', [{ ...satay, itemStatus: 'contains_non_halal' }], 'certified', false],
  ['an item of a business that is not halal', [satay], 'contains_non_halal', false],
  ['a halal item of such a business', [{ ...satay, itemStatus: 'certified' }], 'contains_non_halal', true],
  ['nothing', [], 'certified', false],
])('an order of %s', (_, lines, businessDefault, safe) => {
  expect(receiptHalalSafe(lines, businessDefault)).toBe(safe);
});

test.each<[HalalStatus | null, HalalStatus, boolean]>([
  [null, 'certified', true],
  ['self_declared_halal', 'certified', false],
  ['certified', 'unspecified', true],
])('an item that is %s in a business that is %s shows the badge: %s', (item, business, shown) => {
  expect(shouldShowHalalBadge(item, business)).toBe(shown);
});
