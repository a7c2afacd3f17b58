import { expect, test } from 'vitest';
import { aLine } from '../../testing/bills.ts';
import type { OrderItemRow } from '../rows.ts';
import { splitLine, totalOf } from './splitLine.ts';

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
    const [kept, taken] = splitLine(line, units);
    expect([kept, taken].map((part) => part.line_total - totalOf(part))).toEqual([0, 0]);
    expect(kept.line_total + taken.line_total).toBe(49_000);
  },
);
