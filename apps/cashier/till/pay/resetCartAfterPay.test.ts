import { expect, test } from 'vitest';
import { emptyCart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { resetCartAfterPay } from './resetCartAfterPay';

const latte = aCartLine({ id: 'latte' });
const cake = aCartLine({ id: 'cake', name: 'Bolu' });
const onBill = { orderId: 'bill', baseline: 1, orderNumber: '0012' };

test.each([
  ['the next guest begins with nothing', { order: [latte, cake] }, []],
  ['another piece and another line stay', { order: [{ ...latte, qty: 3 }, cake] }, ['2 Latte', '1 Bolu']],
  ['of a bill only what it doesn’t have', { ...onBill, order: [latte, cake] }, ['1 Bolu']],
])('after the payment of a latte: %s', (_, now, left) => {
  const isAllPaid = left.length === 0;
  swapCart({ orderType: 'takeaway', ...now });
  resetCartAfterPay({ ...emptyCart, orderType: 'takeaway', order: isAllPaid ? [latte, cake] : [latte] });
  expect(getCart()).toMatchObject({ orderId: null, baseline: 0, orderType: 'takeaway' });
  expect(getCart().order.map(({ qty, name }) => `${qty} ${name}`)).toEqual(left);
});
