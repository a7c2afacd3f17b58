import { expect, test } from 'vitest';
import { movedMoney } from './movedMoney.ts';
import type { PaymentRow } from './rows.ts';

const row = (id: string, amount: number, carries?: string, method = 'cash') =>
  ({ id, amount, method, carries_payment_id: carries }) as PaymentRow;
const paid = row('paid', 100);
const back = row('back', -100);

test.each<[string, PaymentRow[], string[]]>([
  ['went back to a guest', [paid, back], ['paid', 'back']],
  ['pays for the order that stands anew', [paid, back, row('anew', 100, 'back')], ['paid']],
  [
    'pays for two, since that order was parted',
    [paid, back, row('anew', 60, 'back'), row('part', 40, 'anew')],
    ['paid'],
  ],
  ['is in parts', [row('paid', 60), row('part', 40, 'paid')], ['paid', 'part']],
  [
    'turned out to have come another way',
    [paid, back, row('anew', 100, 'back', 'qris')],
    ['paid', 'back', 'anew'],
  ],
])('of money that %s, what hands have moved is left', (_, rows, left) => {
  expect(movedMoney(rows).map(({ id }) => id)).toEqual(left);
});
