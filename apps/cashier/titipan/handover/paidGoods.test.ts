/*
 * Checks that the receipt of an order adds up whether its tax lies within the prices or comes on
 * top.
 */
import { expect, test } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { receiptOfGoods } from './paidGoods';

test.each([
  ['within the price', 30_070, { amount: 2_980, isWithin: true }],
  ['on top of it', 33_378, { amount: 3_308 }],
])('the receipt adds up with a tax %s', (_where, grand_total_minor, tax) => {
  const { lines, bill } = aDropOff();
  const [first, second] = lines;
  const goods = aDropOff({
    lines: [
      { ...first!, price_minor: 10_050 },
      { ...second!, price_minor: 20_020 },
    ],
    bill: { ...bill, discount_total: 0, tax_total: tax.amount, rounding_adjustment: 0 },
    grand_total_minor,
  });
  const receipt = receiptOfGoods(goods, [], { t: (key) => key, locale: 'id-ID' });
  expect(receipt).toMatchObject({ subtotal: 30_070, total: grand_total_minor });
  expect(receipt.taxLines).toEqual([{ label: 'PPN', ...tax }]);
});
