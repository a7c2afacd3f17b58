import { expect, test } from 'vitest';
import { refundLinesBackMinor } from './refundLinesBack.ts';

test.each([
  ['as they are when they come to it', 330, [100, 200], [110, 220]],
  ['as they are when more went back', 500, [100], [110]],
  ['less in proportion, the larger fraction first', 220, [100, 200], [73, 147]],
  ['less in proportion, the earlier of equals first', 220, [100, 100, 100], [73, 73, 74]],
])('the lines of a refund are shown %s', (_how, amount, net, shown) => {
  const lines = net.map((amount_minor) => ({
    amount_minor,
    tax_refunded_minor: amount_minor / 10,
    service_refunded_minor: 0,
  }));
  expect(refundLinesBackMinor({ amount, lines })).toEqual(shown);
});
