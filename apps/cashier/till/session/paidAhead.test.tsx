/*
 * Presses the button for a full stamp card twice against a test server, with the drop-off in the
 * cart first set to pay now and then set back to its default. Each press is checked by the message
 * it leaves: a hint to choose payment at pickup first, then word that the stamps are used at
 * pickup.
 */
import { fireEvent, screen } from '@testing-library/react';
import { test } from 'vitest';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { stampMoves } from '../../../server/src/packs/stamps';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { changeCart, swapCart } from '../../cart/cartStore';
import { ToastHost } from '../../kit/toast/ToastHost';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { newDropOff } from '../../titipan/intake/dropOff';
import { PaidAheadSheet } from './PaidAheadSheet';

const server = await startTillServer();

test('whoever would pay for it all now hears how their full card can pay at pickup', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['titipan', 'kartu_stempel'] });
  await saveCachedOutlets([shop.outlet]);
  const customer = { id: aCustomer(shop.db), name: 'Rina Sari' };
  const visits = { kind: 'visit', stamps: 10, order_id: null, payment_id: null } as const;
  // The ten stamps go straight into the server's table, tied to no order or payment, and before
  // the sheet is rendered.
  shop.db.insert(stampMoves, { ...visits, customer_id: customer.id, at: new Date().toISOString() });
  swapCart({ customer, dropOff: { ...newDropOff(), pay: 'now' } });
  renderInTill(
    <>
      <PaidAheadSheet customer={customer} outlet={shop.outlet} onClose={() => undefined} />
      <ToastHost />
    </>,
  );
  const use = async () => fireEvent.click(await screen.findByRole('button', { name: 'Pakai' }));
  await use();
  await screen.findByText(/pilih “Saat ambil” dulu/);
  // Replaces just the drop-off, so the customer stays in the cart and the timing is what differs
  // between the two presses.
  changeCart((cart) => ({ ...cart, dropOff: newDropOff() }));
  await use();
  await screen.findByText('Stempelnya dipakai saat barang diambil.');
});
