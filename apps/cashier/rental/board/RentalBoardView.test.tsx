/*
 * Runs the rental board against a test server and checks what the staff see and what ends up in
 * the database. Each test opens a shop, signs in, inserts tables, rents some of them out and
 * reloads the rental config before it renders. That order matters: the config has to know the
 * units, and the board is not drawn without a config. Sessions are started through the client's
 * own write functions, so the board's clocks and warnings come from the same path as in use.
 */
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { waitlistEntries } from '../../../server/src/booking/rows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { createWaitlistEntry } from '../../api/booking/waitlist';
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
import { useRentalConfig } from '../useRentalConfig';
import { RentalBoardView } from './RentalBoardView';

/**
 * One server serves the whole file, so every test opens a shop of its own.
 */
const server = await startTillServer();
/**
 * Stand in for the ways from a unit to its bill; no test here looks at their calls.
 */
const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };

/**
 * Draws nothing until the config is there, which is why the tests wait with `findBy` for the first
 * thing on the board.
 */
function Board({ outletId }: { outletId: string }) {
  const { config } = useRentalConfig();
  return config && <RentalBoardView outletId={outletId} config={config} roads={roads} />;
}

test('guests who wait are sent to a free unit, never to one that is broken or taken, and wait until they play', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  // Only M1 gets `maintenance_at`; for the others the spread of `false` adds no field.
  const units = ['M1', 'M2', 'M3', 'M4'].map((code) =>
    db.insert(floorTables, {
      outlet_id: outlet.id,
      code,
      cleaning_status: 'clean',
      ...(code === 'M1' && { maintenance_at: new Date().toISOString() }),
    }),
  );
  // M1 is skipped, so `free` is M2, `shared` is M3 and `paying` is M4.
  const [, free, shared, paying] = units.map(({ id }) => id);
  rentOut(
    db,
    outlet.id,
    units.map(({ id }) => id),
  );
  await reloadRentalConfig();
  const start = { outletId: outlet.id, mode: 'open' as const, packageId: null, nowSec: rentalNow(outlet.id) };
  const { localOrderId } = await startRental({ ...start, tableId: paying! });
  // M3 joins the order that M4 has just opened, so it is taken without a bill of its own. M4 has
  // to start first to give the order id.
  await startRental({ ...start, tableId: shared!, existingOrderId: localOrderId });
  // The starts are sent before the board is read again, so that M3 and M4 are taken on the server
  // too.
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outlet.id);
  await createWaitlistEntry({
    client_event_id: newClientEventId(),
    outlet_id: outlet.id,
    contact_name: 'Dodi',
    party_size: 2,
  });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Board outletId={outlet.id} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByTestId('open-guest-desk'));
  fireEvent.click(await screen.findByRole('tab', { name: /Antrean/ }));
  fireEvent.click(await screen.findByRole('button', { name: 'Duduk' }));
  // Reads the row anew at each call; a stored row could hide a later change of status.
  const dodi = () => db.first(waitlistEntries, {})!;
  fireEvent.click(await screen.findByTestId('unit-card-M1'));
  await screen.findByText('Meja M1 sedang rusak');
  fireEvent.click(screen.getByTestId('unit-card-M3'));
  await screen.findByText('Meja M3 masih dipakai');
  // Both refused units, the broken and the taken one, have left the entry as it was.
  expect(dodi().status).toBe('waiting');
  fireEvent.click(screen.getByTestId('unit-card-M2'));
  const begin = await screen.findByRole('button', { name: 'Mulai M2' });
  // Choosing the free unit only offers the start. The entry changes once that start is pressed.
  expect(dodi().status).toBe('waiting');
  fireEvent.click(begin);
  await vi.waitFor(() => expect(dodi()).toMatchObject({ status: 'seated', seated_table_id: free }));
});

test('whose time is up is named with the minute from which they pay more', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const tableId = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' }).id;
  rentOut(db, outlet.id, [tableId]);
  await reloadRentalConfig();
  // Begun 61 minutes ago with an alarm at 60, so the time has been up for one minute.
  const nowSec = rentalNow(outlet.id) - 61 * 60;
  const start = { outletId: outlet.id, mode: 'open' as const, packageId: null, tableId };
  await startRental({ ...start, alarmMinutes: 60, nowSec });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Board outletId={outlet.id} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByText('1 perlu tindakan'));
  // Five minutes of each quarter are free.
  const rises = new Date((nowSec + (65 + 7 * 60) * 60) * 1000).toISOString().slice(11, 16).replace(':', '.');
  // The 65 is the paid hour plus the five free minutes, and 7 * 60 shifts UTC to the outlet's wall
  // clock. A start at 03:00 UTC gives 04:05 UTC, shown as 11.05.
  await screen.findByText(`Waktu habis 1 menit lalu, biaya naik ${rises}`);
});

test('on a phone, a press that was meant for another unit opens none', async () => {
  // A window 390 wide puts the board into its phone layout, where urgent units are sorted to the
  // front.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const outletId = outlet.id;
  const units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outletId, code, cleaning_status: 'clean' }).id,
  );
  const { twoHours } = rentOut(db, outletId, units);
  await reloadRentalConfig();
  // The clock is held by hand, so the time between a reordering and a press is exact.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1_000);
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Board outletId={outletId} />
    </SessionContext>,
  );
  // Test ids in the order the cards stand on the page.
  const cards = () => screen.getAllByTestId(/^unit-card-/).map((card) => card.dataset.testid);
  await screen.findByTestId('unit-card-M1');
  expect(cards()).toEqual(['unit-card-M1', 'unit-card-M2']);
  clock.mockReturnValue(5_000);
  // Their two hours are over: they come first from now on.
  const began = { nowSec: rentalNow(outletId) - 3 * 3_600, packageId: twoHours.id };
  // Begun three hours ago on a two-hour package, M2 is an hour over and moves ahead of M1.
  await startRental({ outletId, mode: 'package', tableId: units[1]!, ...began });
  await vi.waitFor(() => expect(cards()).toEqual(['unit-card-M2', 'unit-card-M1']));
  fireEvent.click(screen.getByTestId('unit-card-M2'));
  // The clock still reads 5,000, as when the cards changed places, so this press is dropped. The
  // same press at 6,000 opens the unit.
  expect(screen.queryByRole('dialog')).toBeNull();
  clock.mockReturnValue(6_000);
  fireEvent.click(screen.getByTestId('unit-card-M2'));
  await screen.findByRole('dialog');
});

test('a party that has paid ahead sits down at the hall’s café, and is asked whose the bill at its other table is', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const outlet_id = outlet.id as string;
  // Only M1 is rented out below; C1 and C2 stay café tables.
  const [unit, first, second] = ['M1', 'C1', 'C2'].map(
    (code) => db.insert(floorTables, { outlet_id, code, cleaning_status: 'clean' }).id,
  );
  rentOut(db, outlet_id, [unit!]);
  await reloadRentalConfig();
  await openTill(shop);
  // One booking holds both C1 and C2, ten minutes from now, with 50,000 paid ahead in cash.
  await shop.owner.post('/v1/reservations', {
    client_event_id: newClientEventId(),
    outlet_id,
    contact_name: 'Bu Rina',
    party_size: 8,
    table_id: first,
    more_table_ids: [second],
    reserved_for: new Date(Date.now() + 600_000).toISOString(),
    payment: { method: 'cash', amount: 50_000 },
  });
  // C2 gets an order that does not come from the booking, and the open bills are fetched before
  // rendering so the board knows of it.
  await shop.owner.post('/v1/orders', anOrder(outlet_id, { table_id: second }));
  await fetchActiveTabs(outlet_id);
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Board outletId={outlet_id} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: /^C1 Reservasi/ }));
  fireEvent.click(await screen.findByRole('button', { name: 'Tamunya sudah datang' }));
  await screen.findByText('Meja C2 sudah punya bon');
});
