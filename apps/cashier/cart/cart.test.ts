import { expect, test } from 'vitest';
import type { NewCartLine } from '../order/cartLine';
import { addLine, applyQtyDelta, type Cart, draftsOf, emptyCart, removeLines, roundSent } from './cart';

const latte: NewCartLine = { itemId: 'latte', name: 'Kafe Latte', qty: 1, price: 32_000 };
const donut: NewCartLine = { itemId: 'donut', name: 'Donat', qty: 1, price: 12_000 };

const cartOf = (...lines: NewCartLine[]): Cart =>
  lines.reduce((cart, line, at) => addLine(cart, line, `line${at}`).cart, emptyCart);
const shown = (cart: Cart) => cart.order.map((line) => `${line.qty} ${line.itemId}${line.note ?? ''}`);

test.each([
  ['the same again counts up', [latte, latte, latte], ['3 latte']],
  ['a noted line stays by itself', [{ ...latte, note: 'panas' }, latte], ['1 lattepanas', '1 latte']],
  ['other options are another line', [latte, { ...latte, modifierIds: ['oat'] }], ['1 latte', '1 latte']],
  ['so does a line with its own discount', [{ ...latte, lineDiscount: 500 }, latte], ['1 latte', '1 latte']],
])('%s', (_, lines, expected) => {
  expect(shown(cartOf(...lines))).toEqual(expected);
});

test('nothing joins a line that is at the kitchen or on its way there', () => {
  const sent = roundSent(cartOf(latte), ['line0'], { orderId: 'bill', orderNumber: '12' });
  expect(shown(addLine(sent, latte, 'next').cart)).toEqual(['1 latte', '1 latte']);
  const sending = { ...cartOf(latte), sending: ['line0'] };
  expect(shown(addLine(sending, latte, 'next').cart)).toEqual(['1 latte', '1 latte']);
  expect(shown(applyQtyDelta(sending, 'line0', 1))).toEqual(['1 latte']);
});

test('a round that was sent while drafts came and went marks just its own lines', () => {
  const cart = removeLines(cartOf(latte, donut, { ...latte, note: 'dingin' }), ['line0']);
  const after = roundSent(cart, ['line0', 'line2'], { orderId: 'bill', orderNumber: '12' });
  expect(after.baseline).toBe(1);
  expect(draftsOf(after).map((line) => line.itemId)).toEqual(['donut']);
});

test('a package takes its parts along', () => {
  const cart = cartOf(
    { ...latte, itemId: 'paket', localId: 'p', qty: 2 },
    { ...donut, parentLocalId: 'p', qty: 4, price: 0 },
    donut,
  );
  expect(shown(applyQtyDelta(cart, 'line0', 1))).toEqual(['3 paket', '6 donut', '1 donut']);
  expect(shown(applyQtyDelta(cart, 'line1', 1))).toEqual(shown(cart));
  expect(shown(applyQtyDelta(cart, 'line0', -2))).toEqual(['1 donut']);
});
