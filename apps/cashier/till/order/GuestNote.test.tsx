/*
 * Checks what GuestNote shows for a guest by changing the cart beneath the rendered component.
 * Bookings, members and debts are first set up on a till server, and the caches that the note
 * reads are filled where a test needs them. Each test ends with a cart for which the note must
 * stay silent.
 */
import { randomUUID } from 'node:crypto';
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { debts } from '../../../server/src/customers/debts';
import { createReservation, refreshReservationsCache } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { createWaitlistEntry, seatWaitlistGuests } from '../../api/booking/waitlist';
import { refreshCustomersCache } from '../../api/customers/followCustomers';
import { swapCart } from '../../cart/cartStore';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { GuestNote } from './GuestNote';

/**
 * One server serves all tests of the file; each test opens a shop of its own and signs in there.
 */
const server = await startTillServer();

test('the allergy that guests named when they reserved or waited stands by their order, and not by that of the next', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const outlet_id = shop.outlet.id;
  const { body: table } = await shop.owner.post('/v1/tables', { outlet_id, code: 'T8' });
  const { id } = await createReservation({
    client_event_id: randomUUID(),
    outlet_id,
    table_id: table.id,
    contact_name: 'Anna',
    party_size: 2,
    reserved_for: new Date().toISOString(),
    note: 'alergi kacang',
  });
  await seatReservation(id, table.id);
  // The cache is refreshed after the seating because the note heeds only rows whose status is
  // seated.
  await refreshReservationsCache(outlet_id);
  const party = { outlet_id, contact_name: 'Joko', party_size: 2, note: 'tanpa seafood' };
  // Joko is seated at the same table as Anna, so the table alone can't tell whose note to show.
  const joko = await createWaitlistEntry({ client_event_id: randomUUID(), ...party });
  await seatWaitlistGuests(joko, table.id);
  renderInTill(<GuestNote />);
  // Only the name changes between the guests. The act call lets the component render the new cart
  // before the next check.
  const sit = (customerName: string) => act(() => swapCart({ table, customerName }));
  sit('Anna');
  await screen.findByText('alergi kacang');
  sit('Joko');
  screen.getByText('tanpa seafood');
  // Budi sits at that table too but matches neither guest, so neither note may appear.
  sit('Budi');
  expect(screen.queryByText(/kacang|seafood/)).toBeNull();
});

test('an allergy that is noted about a member stands by their order, and nothing else about them', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const add = async (name: string, notes: string) => {
    const { body } = await shop.owner.post('/v1/customers', { client_event_id: randomUUID(), name });
    await shop.owner.patch(`/v1/customers/${body.id}`, { notes });
    return { id: body.id, name };
  };
  // Ayu's note speaks of an allergy, while Budi's says that he often haggles and must not be
  // shown.
  const [ayu, budi] = [await add('Ayu', 'Alergi udang'), await add('Budi', 'Sering menawar')];
  // The notes were changed on the server, and the component reads them from the cache.
  await refreshCustomersCache();
  renderInTill(<GuestNote />);
  act(() => swapCart({ customer: ayu }));
  await screen.findByText('Alergi udang');
  act(() => swapCart({ customer: budi }));
  expect(screen.queryByText(/Alergi|menawar/)).toBeNull();
});

test('what somebody who had booked still owes stands by their order, and by no other', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { body } = await shop.owner.post('/v1/customers', { client_event_id: randomUUID(), name: 'Ayu' });
  // Of 900.000 owed 450.000 is paid, which leaves the 450.000 expected below.
  shop.db.insert(debts, {
    created_at: new Date().toISOString(),
    source_order_id: body.id,
    customer_id: body.id,
    outlet_id: shop.outlet.id,
    amount_minor: 900_000,
    paid_minor: 450_000,
    notes: '',
    actor_user_id: shop.owner.user.id,
    over_ceiling: false,
  });
  const customer = { id: body.id, name: 'Ayu' };
  renderInTill(<GuestNote />);
  // The till doesn't keep everybody.
  act(() => swapCart({ customer, bookingId: body.id }));
  await screen.findByText('Utang Rp 450.000');
  // The member is the same, but without a bookingId the component doesn't ask for the debt.
  act(() => swapCart({ customer }));
  expect(screen.queryByText(/Utang/)).toBeNull();
});
