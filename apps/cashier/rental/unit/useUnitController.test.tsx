import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { users } from '../../../server/src/core/identity';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalEvents, rentalSessions } from '../../../server/src/rental/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { newClientEventId } from '../../api/write/clientEventId';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { startRental } from '../session/rentalWrites';
import { useRentalView } from '../session/useRentalBoard';
import { AddTimeConfirmSheet } from './AddTimeConfirmSheet';
import { type BillRoads, useUnitController } from './useUnitController';

const server = await startTillServer();
const roads: BillRoads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
const codeOf = () => 'M1';

function Unit({ outletId }: { outletId: string }) {
  const actions = useUnitController(codeOf, roads);
  const [session] = useRentalView(outletId).sessions;
  if (!session) return null;
  return (
    <>
      {[30, 60].map((minutes) => (
        <button key={minutes} type="button" onClick={() => actions.addTime(session, { minutes })}>
          {minutes}
        </button>
      ))}
      <button type="button" onClick={() => actions.stopLater(session)}>
        {session.status}
      </button>
      <button type="button" aria-label="Stop" onClick={() => actions.stopAndPay(session)} />
    </>
  );
}

async function openUnit(bookedInMin?: number, role: 'cashier' | 'waiter' = 'cashier') {
  const { shop, person } = await openShop(server);
  shop.db.update(users, person.id, { role });
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const aTable = (code: string) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' });
  const table = aTable('M1');
  rentOut(db, outlet.id, [table.id]);
  await reloadRentalConfig();
  await refreshRentalBoard(outlet.id);
  const now = rentalNow(outlet.id);
  if (bookedInMin) {
    await shop.owner.post('/v1/reservations', {
      client_event_id: newClientEventId(),
      outlet_id: outlet.id,
      table_id: table.id,
      contact_name: 'Budi',
      party_size: 2,
      reserved_for: new Date((now + bookedInMin * 60) * 1000).toISOString(),
    });
  }
  await startRental({ outletId: outlet.id, tableId: table.id, mode: 'open', packageId: null, nowSec: now });
  return { db, outlet };
}

test('one press adds time until the next guests come; who lets them play on any longer is asked first', async () => {
  const { db, outlet } = await openUnit(45);
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outlet.id);
  const extensions = () => db.list(rentalEvents, { type: 'extended' }).map(({ payload }) => payload.minutes);
  renderInTill(
    <>
      <Unit outletId={outlet.id} />
      <AddTimeConfirmSheet />
    </>,
  );

  fireEvent.click(screen.getByText('60'));
  await screen.findByText(/Budi sudah memesan/);
  fireEvent.click(screen.getByText('Batal'));
  fireEvent.click(screen.getByText('30'));
  await vi.waitFor(() => expect(extensions()).toEqual([30]));
});

test.each([
  ['who pay later', 'cashier', 'running'],
  ['whose waiter takes no money', 'waiter', 'Stop'],
] as const)('guests %s have stopped, and play on where that was a mistake', async (_, role, button) => {
  const { db, outlet } = await openUnit(undefined, role);
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outlet.id);
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Unit outletId={outlet.id} />
    </SessionContext>,
  );
  const statusOf = () => db.first(rentalSessions, {})?.status;
  fireEvent.click(screen.getByRole('button', { name: button }));
  await screen.findByText(/masih terbuka/);
  await vi.waitFor(() => expect(statusOf()).toBe('stopped'));
  expect(roads.pay).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('Urungkan'));
  await vi.waitFor(() => expect(statusOf()).toBe('running'));
});
