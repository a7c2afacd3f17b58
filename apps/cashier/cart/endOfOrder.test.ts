import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { emptyCart } from './cart';
import { afterLastLine, endsWithout } from './endOfOrder';

const latte = aCartLine({ id: 'latte' });
const theirs = { tip: 10_000, discount: { amount: 5_000, reason: 'Teman' }, customerName: 'Rina' };
const cart = { ...emptyCart, ...theirs, order: [latte] };

test.each([
  ['the last line of an order', {}, true],
  ['one of two lines', { order: [latte, aCartLine({ id: 'bun' })] }, false],
  ['the last line of a bill', { orderId: 'bill', baseline: 0 }, false],
  ['a line on its way to the kitchen', { sending: ['latte'] }, false],
])('%s ends it: %o', (_, more, ends) => {
  expect(endsWithout({ ...cart, ...more }, ['latte'])).toBe(ends);
});

test('the next guest has nothing of the one before, but whoever sits there keeps their place', () => {
  expect({ ...emptyCart, ...afterLastLine(cart) }).toEqual(emptyCart);
  const table = { id: 'a1', code: 'A1' } as never;
  expect({ ...emptyCart, ...afterLastLine({ ...cart, table }) }).toMatchObject({
    table,
    customerName: 'Rina',
    order: [],
    tip: 0,
    discount: null,
  });
});

test('an order of a platform is still one after its first, wrong dish', () => {
  const platform = { platform: 'gofood', platformOrder: { digits: '123', appTotal: null } } as const;
  expect({ ...emptyCart, ...afterLastLine({ ...cart, ...platform }) }).toEqual({ ...emptyCart, ...platform });
});
