/*
 * Runs the part for a platform's booking number against a started till server, and follows its
 * notice that the number is taken as the other booking is cancelled.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { refreshReservationsCache } from '../../api/booking/reservations';
import { desk, newGuest } from '../../booking/desk';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PlatformPart } from './PlatformPart';

const server = await startTillServer();

test('the platform’s number of a booking that was cancelled may be typed again', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const outletId = shop.outlet.id;
  const { body } = await shop.owner.post('/v1/reservations', {
    client_event_id: crypto.randomUUID(),
    outlet_id: outletId,
    contact_name: 'Doni',
    party_size: 2,
    reserved_for: new Date(Date.now() + 3_600_000).toISOString(),
    booking_platform_ref: 'AYO-1',
  });
  // Brings the booking just posted into the till's cache before the part is drawn.
  await refreshReservationsCache(outletId);
  newGuest('reservation', { name: 'Andi', day: 1, at: Date.now() });
  // The new guest's draft carries the number that the posted booking already has.
  const draft = { ...desk.get().draft!, platformRef: 'AYO-1' };
  renderInTill(<PlatformPart outletId={outletId} draft={draft} full={null} onChange={() => {}} />);
  const taken = () => screen.queryByText(/sudah dipakai Doni/);
  // The notice may come some renders later, so it is polled for. Seeing it first also gives its
  // absence at the end a meaning.
  await expect.poll(taken).not.toBeNull();
  // This changes the row in the server's database directly; the refresh after it fetches the new
  // status for the till.
  shop.db.update(reservations, body.id, { status: 'cancelled' });
  await refreshReservationsCache(outletId);
  await expect.poll(taken).toBeNull();
});
