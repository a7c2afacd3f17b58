/*
 * Plays a cashier's day in short on a phone-sized screen with fake timers: sales with change are
 * shown, orders begun and sent, and the words about the last guest's change looked for in between.
 * The helpers share one cart store, so each step builds on the one before.
 */
import { act, renderHook, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { aCartLine } from '../../order/cartLine.fixture';
import type { PaidSale } from '../../payment/paidSale';
import { renderInTill } from '../../testing/renderInTill';
import { SellView } from '../SellView';
import type { DueBill } from './dueBill';
import { showSale, useEndedSale } from './lastSale';

test('on a phone, a change is counted once, however many orders are sent meanwhile', () => {
  vi.useFakeTimers();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps([], []), 'id-ID') });
  swapCart({});
  renderInTill(<SellView />);
  const { result: ended } = renderHook(useEndedSale);

  const wait = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000));
  const pay = (change: number) => {
    const tenders = [{ method: 'cash', amount: 20_000, change_amount: change }];
    const sale = { orderId: 'paid', orderNumber: '0023', tenders } as unknown as PaidSale;
    act(() => showSale({ cart: getCart(), due: 20_000 } as DueBill, sale, String));
  };
  // Replaces all lines instead of adding to them, so leaving one out takes it off the order. Each
  // call also lets a second pass.
  const order = (...lines: ReturnType<typeof aCartLine>[]) => {
    act(() => changeCart((cart) => ({ ...cart, order: lines })));
    wait(1);
  };
  const send = () => act(() => swapCart({}));
  const isTold = () => screen.queryByText('Kembalian pelanggan tadi') !== null;

  pay(30_000);
  order(aCartLine());
  expect(isTold()).toBe(true);
  send();
  wait(10);
  order(aCartLine());
  expect(isTold()).toBe(true);
  send();
  wait(10);
  // Nobody has led on from it.
  expect(ended.current).toBeNull();
  // 22 seconds have gone by since the payment (1 + 10 + 1 + 10). The change was told during two
  // orders, and a third doesn't bring it back.
  order(aCartLine());
  expect(isTold()).toBe(false);
  send();

  // Somebody has tapped it while the money was counted.
  const tea = aCartLine({ id: 'tea' });
  // This line is in the cart before the sale is shown, so it alone doesn't count as the next
  // order.
  order(tea);
  pay(5_000);
  order(tea, aCartLine({ id: 'slip' }));
  expect(isTold()).toBe(true);
  wait(15);
  order(tea);
  // With the slip gone, only what was there at the payment is left, and the sale is shown again.
  // `getByTestId` throws if it isn't.
  screen.getByTestId('paid-sale');
  order(tea, aCartLine({ id: 'cake' }));
  wait(15);
  expect(isTold()).toBe(true);
});
