import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { useSendDrafts } from '../../bills/useSendDrafts';
import { addLine } from '../../cart/cart';
import { changeCart, swapCart } from '../../cart/cartStore';
import { ToastHost } from '../../kit/toast/ToastHost';
import { aCartLine } from '../../order/cartLine.fixture';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SellView } from '../SellView';
import { KitchenStatusLine } from './KitchenStatusLine';

const server = await startTillServer();
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const order = (name: string) =>
  act(() =>
    changeCart((cart) => addLine(cart, { name, price: 28_000, qty: 1, isOpenItem: true }, name).cart),
  );

test('nobody hears that the kitchen has an order before its display is connected', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server, { uses_kds: true });
  await refreshOutletsCache();
  await signInWith(person, '1234');
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <SellView />
      <ToastHost />
    </SessionContext>,
  );
  order('Kopi');
  await press(/^Layar dapur belum tersambung/);
  await screen.findByText('Minta pemilik atau manajer menyambungkan layarnya.');
  await press('Tutup');
  await screen.findByRole('button', { name: 'Bagi bon' });
  await press('Bayar nanti');
  await screen.findByText(/^1 item dicatat/);

  shop.device('kds');
  await act(() => refreshOutletsCache());
  order('Teh');
  await waitFor(() => expect(screen.queryByText('Layar dapur belum tersambung')).toBeNull());
  // To split a bill sends it first.
  await screen.findByRole('button', { name: 'Kirim & bagi' });
  await press(/^Kirim ke dapur/);
  await screen.findByText(/^1 item dikirim ke dapur/);
});

test('a delivery that goes to the kitchen without an address says so', async () => {
  const { shop, person } = await openShop(server, { uses_kds: true });
  shop.device('kds');
  await refreshOutletsCache();
  await signInWith(person, '1234');
  renderInTill(<SendAndTell />);
  for (const [recipient, said] of [
    ['Bu Sinta', /^1 item dikirim ke dapur[^.]*$/],
    ['', /^1 item dikirim ke dapur.*\. Belum ada alamat$/],
  ] as const) {
    act(() => swapCart({ orderType: 'delivery', delivery: { ...EMPTY_DELIVERY, recipient } }));
    order('Kopi');
    await press('send');
    await screen.findByText(said);
  }
});

function SendAndTell() {
  const send = useSendDrafts();
  return (
    <>
      <button type="button" aria-label="send" onClick={() => void send()} />
      <ToastHost />
    </>
  );
}

test('a fine alone asks for no printer in the kitchen', async () => {
  const { person } = await openShop(server);
  await refreshOutletsCache();
  await signInWith(person, '1234');
  act(() => swapCart({ order: [aCartLine({ name: 'Denda: stik patah', rentalFine: true })] }));
  renderInTill(<KitchenStatusLine />);
  expect(screen.queryByText('Dapur belum punya printer')).toBeNull();
  order('Kopi');
  await screen.findByText('Dapur belum punya printer');
});
