/*
 * Picks the same customer twice in PackageOwnerSheet, to show that it goes on only when the change
 * costs no deposit.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { refreshCustomersCache } from '../../api/customers/followCustomers';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PackageOwnerSheet } from './PackageOwnerSheet';

const server = await startTillServer();

test('whoever gets a package doesn’t pay for it with the deposit of whoever had booked, and reads that first', async () => {
  const { shop } = await openShop(server);
  const member = { phone: '+628120000101', tier: 'reguler', loyalty_points: 0, notes: '' };
  shop.db.insert(customers, { ...member, name: 'Budi' });
  await refreshCustomersCache();
  const goOn = vi.fn();
  // A line of 1,000,000 with 65,000 already paid, on a visit that belongs to another guest.
  swapCart({
    order: [aCartLine({ price: 1_000_000 })],
    bookingId: 'visit of Rina',
    visitFor: ['rina', null],
    paidToDate: 65_000,
  });
  renderInTill(<PackageOwnerSheet goOn={goOn} />);
  const pick = () => {
    fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: 'budi' } });
    fireEvent.click(screen.getByRole('button', { name: 'Pilih Budi' }));
  };
  pick();
  // The deposit stayed with the booking, so the full 1,000,000 is due again, and going on has to
  // wait.
  expect(getCart()).toMatchObject({ customer: { name: 'Budi' }, bookingId: null, paidToDate: 0 });
  expect(goOn).not.toHaveBeenCalled();
  // The cart now starts with this customer and nothing paid, so nothing more is lost and goOn is
  // called.
  pick();
  expect(goOn).toHaveBeenCalledOnce();
});
