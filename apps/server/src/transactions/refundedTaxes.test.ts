/*
 * Runs refundedTaxes over one bill with two taxes, by lines and by plain amounts, with and without
 * earlier refunds.
 */
import { expect, test } from 'vitest';
import { refundedTaxes } from './refundedTaxes.ts';

const bill = { grand_total: 43_901, tip_amount: 1_000 };
/**
 * The line of nasi knows 2800 of PB1 and the bill 2801, so refunds by line alone would leave 1
 * behind.
 */
const order = { ...bill, taxes_by_code: { PB1: 2_801, PPN: 1_100 } };
const items: { id: string; line_taxes_by_code?: Record<string, number> }[] = [
  { id: 'nasi', line_taxes_by_code: { PB1: 2_800 } },
  { id: 'bir', line_taxes_by_code: { PPN: 1_100 } },
  { id: 'lama' },
];
/**
 * The amount stays 0, so that only the tax can make such a refund the last one.
 */
const back = (order_item_id: string, tax_refunded_minor: number) => ({
  amount: 0,
  lines: [{ order_item_id, quantity: '1', amount_minor: 0, tax_refunded_minor, service_refunded_minor: 0 }],
});

// For the plain amount, 3901 of tax times 10000 / 43901 is 889, split into 638 and 251. The last
// case reaches 42901, which is all but the tip.
test.each([
  ['a line gives back its own taxes', order, [], back('bir', 1_100), { PPN: 1_100 }],
  ['half of it', order, [], back('nasi', 1_400), { PB1: 1_400 }],
  [
    'one without taxes of its own gives back by those of the bill',
    order,
    [],
    back('lama', 390),
    { PB1: 280, PPN: 110 },
  ],
  [
    'the last refund leaves nothing of any tax',
    order,
    [{ ...back('bir', 1_100), taxes_by_code: { PPN: 1_099, PB1: 1 } }],
    back('nasi', 2_801),
    { PB1: 2_800, PPN: 1 },
  ],
  ['bills that only know the sum stay silent', bill, [], back('nasi', 100), undefined],
  ['an amount has its part of each tax', order, [], { amount: 10_000, lines: [] }, { PB1: 638, PPN: 251 }],
  [
    'all but the tip takes what is left of them',
    order,
    [{ amount: 10_000, lines: [], taxes_by_code: { PB1: 638, PPN: 251 } }],
    { amount: 32_901, lines: [] },
    { PB1: 2_163, PPN: 849 },
  ],
])('%s', (_, sold, earlier, given, taxes) => {
  expect(refundedTaxes(sold, items, earlier, given)).toEqual(taxes);
});
