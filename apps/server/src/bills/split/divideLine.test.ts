import { expect, test } from 'vitest';
import { aLine } from '../../testing/bills.ts';
import type { OrderItemRow } from '../rows.ts';
import { takeUnits } from './divideLine.ts';

test.each([
  [1, 3],
  [2, 3],
  [5, 7],
])(
  '%i of %i discounted and taxed coffees: both lines add up, and together they are the old one',
  (units, quantity) => {
    const amounts = {
      line_subtotal: 49_091,
      line_discount: 4_546,
      line_tax_total: 4_455,
      line_total: 49_000,
    };
    const line = { ...aLine({ quantity, ...amounts }), id: 'coffee' } as OrderItemRow;
    const parts = takeUnits(line, units);
    for (const { line_subtotal, line_discount, line_tax_total, line_total } of parts)
      expect(line_subtotal - line_discount! + line_tax_total!).toBe(line_total);
    expect(parts.reduce((sum, part) => sum + part.line_total, 0)).toBe(49_000);
  },
);
