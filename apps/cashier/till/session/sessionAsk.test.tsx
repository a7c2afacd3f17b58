/*
 * Plays out a sale at a service shop where the customer is named only after the payment has been
 * opened. Both tests begin with `askForMoney`, which sells a package on the server, loads the
 * till's caches, renders the sell view and opens the payment for a line without a customer. The
 * `sayWho` it returns then picks the customer from within the payment. What follows depends on
 * whether money has already been entered by then.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { refreshCustomersCache } from '../../api/customers/followCustomers';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SellView } from '../SellView';
import { closeSheet } from '../sheets';

const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  // The open sheet is kept outside the components, so one left by an earlier test would still lie
  // over the next render.
  closeSheet();
});

/**
 * Takes the last match, so that a button in a sheet wins over one of the same name rendered before
 * it.
 */
const press = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);

/** Rina has ten trainings, and is asked for the price of one before anybody knows who she is. */
async function askForMoney() {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['paket_sesi'] });
  const { training, thePackage } = aPackage(shop.db);
  const customer_id = aCustomer(shop.db);
  const till = await openTill(shop);
  const sold = aSale(shop.outlet.id, { vertical: 'service', customer_id, lines: [thePackage()] });
  // The package has to be sold before the caches are refreshed below, or the till would know of no
  // sessions to offer.
  expect((await till.post('/v1/sales', sold)).status).toBe(200);
  await Promise.all([refreshOutletsCache(), refreshCatalogCache(), refreshCustomersCache()]);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <SellView />
    </SessionContext>,
  );
  act(() => swapCart({ order: [aCartLine({ itemId: training, name: 'PT', price: 125_000 })] }));
  await press(/^Bayar/);
  await screen.findByText('Terima pembayaran');
  return {
    shop,
    sayWho: async () => {
      await press('Pelanggan');
      fireEvent.change(await screen.findByLabelText('Nama atau nomor HP'), { target: { value: 'rina' } });
      await press(/^Pilih Rina/);
    },
  };
}

test('whoever says only at the payment who they are is asked for their session, once', async () => {
  const { sayWho } = await askForMoney();
  await sayWho();
  await press('Bayar biasa');
  // The refusal is kept on the line itself, so the next press on "Bayar" reaches the payment
  // without a second question.
  expect(getCart().order).toMatchObject([{ paketDeclined: true }]);
  await press(/^Bayar/);
  await screen.findByText('Terima pembayaran');
});

test('a payment that has begun stays, and the session is asked for once it is left', async () => {
  const { sayWho } = await askForMoney();
  // Entering the exact sum counts as a payment that has begun, which is the one difference from
  // the test above.
  await press('Uang pas');
  await sayWho();
  // Waits for the customer to be in the cart first; otherwise finding the payment still open would
  // prove nothing.
  await waitFor(() => expect(getCart().customer).toBeTruthy());
  await screen.findByText('Terima pembayaran');
  await press('Tutup pembayaran');
  await press(/^Pakai/);
  expect(getCart().order).toMatchObject([{ paketUse: {} }]);
});
