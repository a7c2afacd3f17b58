/*
 * Hands the hook a queued sale whose late answer is either null or a booked order, and counts the
 * warnings on the screen: one for null, none for a booking.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { act, renderHook, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { emptyCart } from '../../cart/cart';
import { aCartLine } from '../../order/cartLine.fixture';
import { TillRoot } from '../../testing/renderInTill';
import { useTellKitchenWaits } from './useTellKitchenWaits';

const restaurant = { vertical: 'fnb', uses_kds: true, pay_mode: 'pay_first' } as Outlet;

test.each([
  ['no answer comes', null, 1],
  ['the answer was only slow', { orderId: 'bill', orderNumber: '12' }, 0],
])('whoever has taken the money hears of the kitchen when %s', async (_, booked, times) => {
  const { result: tell } = renderHook(useTellKitchenWaits, { wrapper: TillRoot });
  const late = Promise.resolve(booked);
  const cart = { ...emptyCart, order: [aCartLine()] };
  // The hook shows its toast only in a continuation of `late`, so the promise is awaited inside
  // act; otherwise the count could be taken before the toast exists.
  await act(async () => {
    tell.current(cart, restaurant, { kind: 'queued', orderId: 'local', localReceiptNumber: 'A-1', late });
    await late;
  });
  expect(screen.queryAllByText('Dapur belum tahu. Beri tahu langsung')).toHaveLength(times);
});
