/*
 * Checks the arithmetic of purchase orders: reading quantities as millionths, turning packs into
 * pieces and back, pricing a pack, and sorting the orders that can be received. Quantities stay
 * texts on both sides, so a digit lost in the sixth decimal would show.
 */
import { expect, test } from 'vitest';
import {
  microsText,
  poLineEntryPrice,
  poLineNoPrice,
  qtyMicros,
  receivableOrder,
  receivedQuantity,
  remainingText,
} from './purchaseOrders.ts';

test.each([
  ['1.2345678', '1.234567'],
  ['.5', '0.5'],
  ['5.', '5'],
  [' 007.50 ', '7.5'],
  ['-2', '0'],
  ['1,5', '0'],
  ['', '0'],
])('%j is the quantity %s', (text, read) => {
  expect(microsText(qtyMicros(text))).toBe(read);
});

// Of 24 with 17 there, 7 are owed, which is 0.583333 dozens. Times 12 that is 6.999996, within 12
// millionths of 7, so it counts as 7. The 1.25 packs of 2 come to 2.5, near no whole piece, and
// stay as they are.
test.each([
  // Ordered, received, pieces in a pack; owed as the screen says it; entered, and what that is in pieces.
  ['24', '17', 12, '0.583333', '0.583333', '7'],
  ['24', '17', 12, '0.583333', '0.5', '6'],
  ['24', '17', 12, '0.583333', '1', null],
  ['24', '0', 12, '2', '1.416667', '17'],
  ['2.5', '0', 2, '1.25', '1.25', '2.5'],
  ['24', '23', 12, '0.083333', '0.083333', '1'],
  ['36', '0', 12, '3', '2', '24'],
  ['2.5', '0', undefined, '2.5', '2.5', '2.5'],
  ['2.5', '0', undefined, '2.5', '2.500001', null],
  ['5', '6', undefined, '0', '1', null],
])('of %s ordered and %s there, in packs of %s, %s are owed, and %s means %s', (...row) => {
  const [quantity_ordered, quantity_received, alt_unit_factor, owed, entered, pieces] = row;
  const line = { quantity_ordered, quantity_received, alt_unit_factor };
  expect([remainingText(line), receivedQuantity(line, entered)]).toEqual([owed, pieces]);
});

// The line's total wins over the rounded piece price: 100,000 × 12 / 36 is 33,333, whereas 2,778 ×
// 12 would give 33,336.
test.each([
  [{ quantity_ordered: '36', alt_unit_factor: 12, unit_cost: 2778, line_subtotal: 100_000 }, 33_333],
  [{ quantity_ordered: '36', alt_unit_factor: 12, unit_cost: 2778 }, 33_336],
  [{ quantity_ordered: '4', unit_cost: 9_000, line_subtotal: 36_000 }, 9_000],
  [{ quantity_ordered: '4', line_subtotal: 36_000 }, undefined],
])('%j costs %s for one in its unit', (line, price) => {
  expect(poLineEntryPrice(line)).toBe(price);
});

test('a hidden price and less than a rupiah are prices', () => {
  expect(
    [{}, { unit_cost: 0, unit_cost_micros: 400 }, { unit_cost: 0 }].map((price) =>
      poLineNoPrice({ quantity_ordered: '1', ...price }),
    ),
  ).toEqual([false, false, true]);
});

test('orders that have begun to arrive come first, those without a day last', () => {
  // The id doubles as the time of creation, so "3" comes before "4" where neither has a day.
  const order = (id: string, status: string, expected_at?: string) => ({
    id,
    status,
    expected_at,
    created_at: id,
  });
  const sorted = receivableOrder([
    order('4', 'sent'),
    order('3', 'sent'),
    order('2', 'sent', '2026-03-02'),
    order('1', 'partially_received', '2026-04-02'),
  ]);
  expect(sorted.map(({ id }) => id)).toEqual(['1', '2', '3', '4']);
});
