/*
 * Checks how the switch between direct sale ("Langsung") and taking things in ("Titipan") works
 * with the cart of a service shop. A small till of switch, order pane and notices is rendered
 * before each test, and the cart's dropOff tells whether the till is taking things in. Tests press
 * the tabs, put lines into the cart store and look at what the pane and the store make of them.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { ToastHost } from '../../kit/toast/ToastHost';
import { aCartLine } from '../../order/cartLine.fixture';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { IntakeSwitch } from '../../titipan/intake/IntakeSwitch';
import { useIntakeFollowsCart } from '../../titipan/intake/intakeMode';
import type { DueBill } from '../pay/dueBill';
import { showSale } from '../pay/lastSale';
import { TicketPane } from './TicketPane';

const server = await startTillServer();

/**
 * The hook has to be mounted along with the pane, since it ties the intake mode to the cart.
 */
function Till() {
  useIntakeFollowsCart();
  return (
    <>
      <IntakeSwitch />
      <TicketPane width={400} />
      <ToastHost />
    </>
  );
}

beforeEach(async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['titipan'] });
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  swapCart({});
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: vi.fn() }}>
      <Till />
    </SessionContext>,
  );
  // The tests may start only once the cart has its dropOff, which shows that the till has settled
  // into intake mode.
  await waitFor(() => expect(getCart().dropOff).not.toBeNull());
});

test('whoever has sold soap takes in the next wash with one press', async () => {
  const press = async (name: string) => fireEvent.click(await screen.findByRole('tab', { name }));
  await press('Langsung');
  act(() => {
    // Just the cart of the bill is filled in, hence the cast. It stands for a finished soap sale,
    // whose closing view the next press has to leave behind.
    const soap = aCartLine({ name: 'Sabun', cls: 'goods' });
    const bill = { cart: { ...getCart(), order: [soap] } } as unknown as DueBill;
    const tenders = [{ method: 'cash', amount: 15_000 }] as const;
    showSale(bill, { orderId: 'soap', orderNumber: '0023', isNoSale: true, tenders }, String);
  });
  await screen.findByRole('button', { name: 'Pelanggan berikutnya' });
  await press('Titipan');
  await screen.findByLabelText('Nama pelanggan');
});

test('a wash on hold reads as one that nobody has taken in', async () => {
  fireEvent.click(await screen.findByRole('tab', { name: 'Langsung' }));
  act(() => changeCart((cart) => ({ ...cart, order: [aCartLine({ name: 'Cuci', cls: 'service' })] })));
  fireEvent.click(await screen.findByRole('button', { name: 'Simpan' }));
  await screen.findByText('Tersimpan dengan nomor 1, belum jadi titipan');
});

// In "Titipan" the package pushes the shoes out as soon as it is added. In "Langsung" both may
// stay in the order until the tab is switched.
test.each([
  ['among what is left here', 'Titipan'],
  ['while the till sold soap, until somebody noticed', 'Langsung'],
])('a package is sold by itself, and the shoes wait for that: taken %s', async (_, mode) => {
  fireEvent.click(await screen.findByRole('tab', { name: mode }));
  const add = (cls: 'service' | 'paket', name: string) =>
    act(() =>
      changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ id: name, name, cls })] })),
    );
  add('service', 'Sepatu');
  add('paket', '5 Cuci Sepatu');
  if (mode === 'Langsung') fireEvent.click(await screen.findByRole('tab', { name: 'Titipan' }));
  await waitFor(() => expect(getCart().order).toMatchObject([{ name: '5 Cuci Sepatu' }]));
  // Nobody wants it after all.
  fireEvent.click(await screen.findByRole('button', { name: 'Kosongkan pesanan' }));
  // Emptying the order drops the package alone; the shoes that waited for it come back, and the
  // cart is still an intake.
  await waitFor(() => expect(getCart().order).toMatchObject([{ name: 'Sepatu' }]));
  expect(getCart().dropOff).not.toBeNull();
});
