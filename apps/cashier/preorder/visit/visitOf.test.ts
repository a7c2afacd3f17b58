/*
 * Checks how a visit is worked out from the cart: when a proposed deposit still counts, and how a
 * part is titled.
 */
import { afterEach, expect, test } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { visitOf } from './visitOf';

// The cart store is shared by the tests, so each leaves it empty.
afterEach(() => swapCart({}));

test.each([
  ['what was proposed for one shirt isn’t asked for three', 65_000, 0],
  ['what somebody has said stands', undefined, 32_500],
])('%s', (_, proposedFor, deposit) => {
  // Three shirts come to 195.000. A proposal made for 65.000 is dropped, and without settings the
  // new one is 0; with no proposedFor the 32.500 stays.
  const preorderMark = { readyDate: '2027-01-08', payTiming: 'deposit' } as const;
  const line = aCartLine({ id: 'shirt', name: 'Kaos', price: 65_000, qty: 3, preorderMark });
  swapCart({ order: [line], ahead: { name: 'Ani', phone: '', deposit: 32_500, proposedFor } });
  expect(visitOf(getCart(), null)!.figures.deposit).toBe(deposit);
});

test('beef that is ordered by weight has a comma, not a thousand pieces', () => {
  const preorderMark = { readyDate: '2027-01-08', payTiming: 'pickup' } as const;
  swapCart({ order: [aCartLine({ name: 'Daging Sapi', qty: 12.345, preorderMark })] });
  expect(visitOf(getCart(), null)!.ahead[0]!.title).toBe('Daging Sapi ×12,345');
});
