import type { RentalConfig } from '@meradin/domain/rental/config';
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { saveCachedRentalConfig } from '../../api/rental/rentalConfig';
import { emptyCart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { aCartLine } from '../../order/cartLine.fixture';
import type { PaidSale } from '../../payment/paidSale';
import { emptyStores } from '../../platform/createStore';
import { openShop } from '../../session/shop.fixture';
import { getView, openView } from '../../shell/currentView';
import { startTillServer } from '../../testing/startTillServer';
import { beginInTill } from '../order/wayBack';
import type { DueBill } from './dueBill';
import { endSale, numberSale, showSale, useShownSale } from './lastSale';

const server = await startTillServer();

test('where only time is sold, button and Enter lead back to the units, or to where the cashier came from', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const units = [{ outlet_id: shop.outlet.id }];
  await saveCachedRentalConfig({ feature_enabled: true, units } as Partial<RentalConfig> as RentalConfig);
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps([], []), 'id-ID') });
  swapCart(emptyCart);
  const pay = (epoch: number) =>
    showSale({ cart: { ...emptyCart, epoch } } as DueBill, { tenders: [] } as unknown as PaidSale, String);
  for (const [at, byKeyboard] of [false, true].entries()) {
    openView('kasir');
    pay(at + 1);
    endSale(byKeyboard);
    expect(getView()).toBe('meja');
  }
  openView('booking');
  beginInTill(3);
  pay(3);
  endSale();
  expect(getView()).toBe('booking');
});

test('a sale gets its number while it is shown, and never comes back with it', () => {
  const bill = { cart: emptyCart } as DueBill;
  const numbered = (orderNumber: string) => ({ tenders: [], orderNumber }) as unknown as PaidSale;
  const shown = () => renderHook(useShownSale).result.current?.sale;
  showSale(bill, numbered('OFFLINE-1'), String);
  numberSale(bill, numbered('0001'));
  expect(shown()).toEqual(numbered('0001'));
  // Somebody else has taken over before the connection is back.
  emptyStores('person');
  numberSale(bill, numbered('0002'));
  expect(shown()).toBeUndefined();
});

test('the next order begins at once while the paid one still stands there, and draws nothing once it is over', () => {
  let draws = 0;
  const { result } = renderHook(() => {
    draws++;
    return useShownSale();
  });
  const pay = () =>
    act(() => showSale({ cart: getCart() } as DueBill, { tenders: [] } as unknown as PaidSale, String));
  const addLine = () => act(() => changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine()] })));
  pay();
  expect(result.current).not.toBeNull();
  addLine();
  expect(result.current).toBeNull();

  pay();
  act(() => endSale());
  expect(result.current).toBeNull();
  draws = 0;
  addLine();
  expect(draws).toBe(0);
});
