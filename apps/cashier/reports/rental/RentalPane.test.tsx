/*
 * Drives the rental report through its chips, against one till server that both tests share. Each
 * test opens its own shop on that server and enters as its owner, so rows of one do not show in
 * the other. The second test writes its session and events straight into the shop's tables before
 * it renders, since the pane asks for its figures once it is on screen.
 */
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { type RentalSessionRow, rentalEvents, rentalSessions } from '../../../server/src/rental/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { outletDayTime } from '../../kit/format/days';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { RentalPane } from './RentalPane';

/**
 * Awaited at the top level, so the server is up before either test is registered.
 */
const server = await startTillServer();

test('a part with nothing to tell still leads to the others', async () => {
  const { shop } = await openShop(server);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <RentalPane />
    </SessionContext>,
  );
  // The chips sit inside the view that is shown, so this first wait proves that a view without
  // rows still draws them.
  await screen.findByText('Belum ada sewa yang dibayar.');
  fireEvent.click(screen.getByRole('button', { name: 'Booking' }));
  await screen.findByText('Tidak ada booking di hari-hari ini.');
  fireEvent.click(screen.getByRole('button', { name: 'Perlu dicek' }));
  expect(await screen.findByText('Tidak ada sewa yang diubah atau dibatalkan.')).toBeTruthy();
});

test('a phone says when the clock stood still, not only for how long', async () => {
  // Set before the pane renders, so that whatever asks for the window gets 390 points from the
  // first render on.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server);
  const table = { outlet_id: shop.outlet.id, code: 'Meja 1', cleaning_status: 'clean' } as const;
  const { id: table_id } = shop.db.insert(floorTables, table);
  const now = Math.floor(Date.now() / 1000);
  const game = { outlet_id: shop.outlet.id, table_id, status: 'running', started_at: now - 7_200 };
  const { id: session_id } = shop.db.insert(rentalSessions, game as RentalSessionRow);
  // In seconds, like started_at. The session began 7,200 seconds ago, the pause falls 3,600
  // seconds ago and the resumption 1,800 seconds later, so both lie within the running session.
  const at = now - 3_600;
  for (const [type, since] of [
    ['paused', 0],
    ['resumed', 1_800],
  ] as const) {
    const payload = { reason: 'Listrik padam', by_user_id: shop.owner.user.id };
    shop.db.insert(rentalEvents, {
      session_id,
      client_event_id: type,
      type,
      at: at + since,
      payload,
    } as never);
  }
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <RentalPane />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Perlu dicek' }));
  // The row must name the start of the pause, not its end. Date wants milliseconds, hence the
  // factor of 1,000, and 420 is the outlet's offset in minutes, seven hours ahead of UTC.
  const when = outletDayTime(new Date(at * 1000).toISOString(), 420, 'id-ID');
  await screen.findByText(`${when}, ${shop.owner.user.display_name}, Listrik padam`);
});
