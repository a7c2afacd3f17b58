/*
 * Checks how much of a bill's discounts counts as typed by hand, given the ready-made presets that
 * lines and bill name.
 */
import { expect, test } from 'vitest';
import type { BillLineFacts } from '../bill/billLine.ts';
import { discountByHand } from './discountByHand.ts';

const presets = [
  { id: 'staff', kind: 'percent', value: '30' },
  { id: 'late', kind: 'amount', value: '4000' },
];
/**
 * The id comes from the discount, so two lines with equal discounts share one id.
 */
const line = (lineDiscount: number, lineDiscountPresetId?: string): BillLineFacts => ({
  id: `${lineDiscount}`,
  qty: 1,
  price: 10_000,
  lineDiscount,
  ...(lineDiscountPresetId && { lineDiscountPresetId }),
});
const none = { amount: 0, of: 0 };

// Staff explains 3_000 of a line at 10_000, so 5_000 leaves 2_000. With several presets only the
// largest sum is explained: 6_000 for staff beats 4_000 for late, and the 4_000 remains.
test.each([
  ['nothing explains a typed amount', [line(3_000)], none, 3_000],
  ['one that is ready-made, on each line', [line(3_000, 'staff'), line(3_000, 'staff')], none, 0],
  ['what it doesn’t explain', [line(5_000, 'staff')], none, 2_000],
  ['a share that was rounded up', [line(3_001, 'staff')], none, 0],
  ['one that is gone', [line(3_000, 'gone')], none, 3_000],
  [
    'several: all but the largest',
    [line(3_000, 'staff'), line(3_000, 'staff'), line(4_000, 'late')],
    none,
    4_000,
  ],
  [
    'on a line and on the bill',
    [line(4_000, 'late')],
    { amount: 1_800, of: 6_000, presetId: 'staff' },
    1_800,
  ],
])('%s', (_, lines, bill, byHand) => {
  expect(discountByHand(lines, bill, presets)).toBe(byHand);
});
