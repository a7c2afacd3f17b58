import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { stepLine } from './addItem';
import type { Cart } from './cart';
import { swapCart, useCart, useCartAtOnce } from './cartStore';
import type { DropOff } from './serviceCart';

const picture = vi.hoisted(() => ({ isMade: () => {} }));
vi.mock('../platform/afterPaint', () => ({
  afterPaint: (work: () => void) => {
    picture.isMade = work;
  },
}));
afterEach(() => act(() => swapCart({})));

const pieces = ({ order }: Cart) => order[0]?.qty;

test.each([
  ['the sums follow', null, 1],
  ['the button of a drop-off books the sum that it shows', {} as DropOff, 2],
])('one more shows its number at once; %s', (_why, dropOff, summed) => {
  const line = aCartLine();
  act(() => swapCart({ order: [line], dropOff }));
  const lines = renderHook(() => useCartAtOnce(pieces));
  const sums = renderHook(() => useCart(pieces));
  act(() => stepLine(line, 1));
  expect([lines.result.current, sums.result.current]).toEqual([2, summed]);
  act(picture.isMade);
  expect(sums.result.current).toBe(2);
});
