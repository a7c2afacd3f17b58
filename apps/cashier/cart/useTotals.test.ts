/*
 * Puts a line of 28,000 in the cart and 40,000 of played time beside it, then reads the totals
 * through three hooks in one render.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addLine } from './cart';
import { changeCart } from './cartStore';
import { playedTime } from './playedTime';
import { useTotals } from './useTotals';

test('while somebody plays on a bill, its sum is worked out once for all who show it', () => {
  const line = { name: 'Latte', price: 28_000, qty: 1, isOpenItem: true };
  changeCart((cart) => addLine(cart, line, 'latte').cart);
  const playing = [{ ...line, id: 'time', name: 'Meja 1', price: 40_000 }];
  vi.spyOn(playedTime, 'linesOf').mockReturnValue(playing);
  const { result } = renderHook(() => [useTotals(), useTotals('ordered'), useTotals()]);
  const [whole, ordered, again] = result.current;
  expect([whole!.total, ordered!.total]).toEqual([68_000, 28_000]);
  // toBe compares identity: the 'ordered' sum worked out in between must not push the first record
  // out of the two that are kept.
  expect(again).toBe(whole);
});
