/*
 * Runs ExpectedVisit against a started till server with one booking, made for the first of two
 * staff members. The cart is then switched between them to see for whom the question appears, and
 * at last the question is accepted. The order of the setup matters: sample rows go into the
 * database before the catalog is read, and the booking is made and read back before anything is
 * rendered.
 */
import { randomUUID } from 'node:crypto';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { addPeople } from '../../../server/src/sample/barber/people';
import { addServices } from '../../../server/src/sample/barber/services';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { bookingWrite, createBookingOnline, peekBooking, refreshBookings } from '../../api/booking/bookings';
import { outletDayAt, saveCachedOutlets } from '../../api/outlet/outlets';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ExpectedVisit } from './ExpectedVisit';

/**
 * Awaited at the top level, so the server is up before the test below is registered.
 */
const server = await startTillServer();

test('a chair that waits for somebody asks whether this is them, and nobody else’s chair does', async () => {
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['booking'] });
  const { db, outlet } = shop;
  await saveCachedOutlets([outlet]);
  await signInWith(person, '1234');
  const sample = { db, outlet, owner: shop.owner.user, now: new Date() };
  addServices(sample);
  addPeople(sample);
  // The names must match those in the sample people; a missing one fails here and not later in a
  // confusing place.
  const [andi, candra] = ['Andi', 'Candra'].map((name) => db.first(serviceStaff, { name })!.id);
  const item_id = db
    .list(items)
    .find(({ name_localized }) => name_localized['id-ID'] === 'Potong dewasa')!.id;
  // The services were written straight into the database, so the till has to read its catalog
  // after that.
  await refreshCatalogCache();
  const id = randomUUID();
  // The visit starts now, and the same moment serves below as the time since when the cart has
  // stayed.
  const starts_at = new Date().toISOString();
  await createBookingOnline(
    bookingWrite({
      id,
      client_event_id: randomUUID(),
      outlet_id: outlet.id,
      contact_name: 'Farhan',
      contact_phone_e164: '+6281234567890',
      authored_offline: false,
      lines: [{ id: randomUUID(), item_id, staff_id: andi!, guest_no: 1, starts_at, duration_min: 30 }],
    }),
  );
  // The chairs have read them.
  const today = outletDayAt(outlet.id, Date.now());
  // Both ends of the range are the same day, which is enough for a visit that starts now.
  await refreshBookings(outlet.id, today, today);
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <ExpectedVisit />
    </SessionContext>,
  );
  // Puts in a cart that names only who serves. Wrapped in act, so the screen has caught up before
  // the next check.
  const sitAt = (staffId: string) => act(() => swapCart({ servedBy: { staffId, name: '', kind: 'utama' } }));
  sitAt(andi!);
  await screen.findByText(/^Farhan yang booking jam/);
  sitAt(candra!);
  // An absence has to be asked for with queryByText, as the find and get forms fail when nothing
  // matches.
  expect(screen.queryByText(/^Farhan/)).toBeNull();
  sitAt(andi!);
  await screen.findByText(/^Farhan yang booking jam/);
  // Another customer has paid, and he stays chosen for whoever comes next.
  act(() => changeCart((cart) => ({ ...cart, stayedSince: starts_at })));
  expect(screen.queryByText(/^Farhan/)).toBeNull();
  // The new cart carries no stayedSince, so the question comes back for the same chair.
  sitAt(andi!);
  fireEvent.click(await screen.findByRole('button', { name: 'Pakai' }));
  // The cart is filled some time after the click, hence the wait. The booking's status is checked
  // only once that has happened.
  await waitFor(() => expect(getCart()).toMatchObject({ bookingId: id, customerName: 'Farhan' }));
  expect(peekBooking(outlet.id, id)?.status).toBe('arrived');
});
