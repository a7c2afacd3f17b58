/*
 * Runs the guest form with its unit part against a real till server, and follows what becomes of a
 * chosen package when the hour or the room changes. Both tests prepare rows in the database,
 * reload the config cache that the form reads, open a draft on the desk and then act through the
 * screen or the desk. What they check is the draft's package and, after saving, the reservation
 * row. Packages are dropped and given back in an effect after rendering, hence the many waits.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { rentalKelas, rentalPackages, rentalUnits } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { refreshReservationsCache } from '../../api/booking/reservations';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { changeDesk, desk, editReservation, newGuest, useDesk } from '../../booking/desk';
import { GuestForm, type GuestFormProps } from '../../booking/guestForm/GuestForm';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { UnitPart } from './UnitPart';

/**
 * One server for both tests; each opens a shop of its own on it, so their tables and packages
 * don't mix.
 */
const server = await startTillServer();

/**
 * Takes the draft from the desk at each render, as changes made with changeDesk must reach the
 * form. Without a draft it renders nothing.
 */
function Form({ tables }: Pick<GuestFormProps, 'tables'>) {
  const { draft } = useDesk();
  return draft && <GuestForm draft={draft} tables={tables} kindOf={() => 'biliar'} UnitPart={UnitPart} />;
}

// Two stages: a new booking loses its package in the evening and regains it in the afternoon; a
// saved booking that was moved to the evening keeps it there.
test('the afternoon’s package isn’t booked for the evening, unless it was', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const table = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
  const { twoHours } = rentOut(db, outlet.id, [table.id]);
  const name = 'Paket siang';
  // The package sells from minute 600 to minute 1,020 of the day, 10:00 to 17:00. So 15:00, minute
  // 900, falls inside and 19:00, minute 1,140, outside.
  db.update(rentalPackages, twoHours.id, {
    name,
    sales_days: 127,
    sales_start_min: 600,
    sales_end_min: 1_020,
  });
  // The form reads the cached config, which wouldn't have the renamed package and its hours
  // without this.
  await reloadRentalConfig();
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  // The offset is written out, so that both hours are the same whatever the time zone of the
  // machine running the test.
  const [afternoon, evening] = ['15:00', '19:00'].map((at) => Date.parse(`${tomorrow}T${at}+07:00`));
  // A function, since the desk must be read anew at each check and each retry.
  const chosen = () => desk.get().draft?.packageId;
  newGuest('reservation', { name: 'Andi', day: 1, at: afternoon!, tableId: table.id });
  renderInTill(<Form tables={[table]} />);
  fireEvent.click(await screen.findByText(name));
  // Spreads the draft as it is at that moment, so that a package dropped or restored meanwhile
  // isn't overwritten by an older copy.
  const move = (at?: number) => changeDesk({ draft: { ...desk.get().draft!, at: at! } });
  move(evening);
  await screen.findByText(`${name}: Tidak dijual jam ini`);
  expect(chosen()).toBeNull();
  // Nobody taps the package again: the form has remembered it and puts it back once the hour
  // suits.
  move(afternoon);
  await vi.waitFor(() => expect(chosen()).toBe(twoHours.id));

  fireEvent.click(screen.getByTestId('guest-save'));
  const saved = () => db.first(reservations, { contact_name: 'Andi' });
  await vi.waitFor(() => expect(saved()?.rental_package_id).toBe(twoHours.id));
  const reserved_for = new Date(evening!).toISOString();
  // Moves the row in the database, past the form, to get a booking that has its package at an hour
  // when it isn't sold. The cache is refreshed next, before the booking is opened, so that the
  // form finds it with its new hour.
  const moved = db.update(reservations, saved()!.id, { reserved_for });
  await refreshReservationsCache(outlet.id);
  editReservation(moved, 1);
  await screen.findByText(name);
  expect(chosen()).toBe(twoHours.id);
  // They ask for another hour, and stay with theirs.
  move(evening! + 3_600_000);
  // An hour later, at 20:00, is no longer the hour they booked, so the exception for their own
  // hour ends and the package goes.
  await vi.waitFor(() => expect(chosen()).toBeNull());
  move(evening);
  await vi.waitFor(() => expect(chosen()).toBe(twoHours.id));
});

// The same remembering, set off by the room instead of the hour.
test('guests who would rather have a room of another class book it by the hour, and have their package back in the first one', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const tables = ['Lapangan 3', 'Ruang 2'].map((code) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
  );
  const [court, room] = tables.map(({ id }) => id);
  const { kelas, twoHours } = rentOut(db, outlet.id, [court!, room!]);
  // A copy of the first class under a new id. Moving the room to it leaves the package with the
  // court's class alone.
  const other = db.insert(rentalKelas, { ...kelas, id: crypto.randomUUID(), name: 'VIP' });
  db.update(rentalUnits, room!, { kelas_id: other.id });
  db.update(rentalPackages, twoHours.id, { name: 'Paket 2 jam' });
  await reloadRentalConfig();
  const at = Date.now() + 26 * 3_600_000;
  newGuest('reservation', { name: 'Rudi', day: 1, at, tableId: court });
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <Form tables={tables} />
    </SessionContext>,
  );
  const choose = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
  const booked = () => desk.get().draft?.packageId;
  await choose('Paket 2 jam');
  await choose('Ruang 2');
  // Must be waited for before the next tap: the package is remembered in the same effect that
  // clears it.
  await vi.waitFor(() => expect(booked()).toBeNull());
  await choose('Lapangan 3');
  await vi.waitFor(() => expect(booked()).toBe(twoHours.id));
  await choose('Ruang 2');
  await vi.waitFor(() => expect(booked()).toBeNull());
  // Saved while the package is dropped. Choosing it had set the draft to 120 minutes, and dropping
  // it clears just the package, so the room is booked for those same two hours.
  fireEvent.click(screen.getByTestId('guest-save'));
  await vi.waitFor(() =>
    expect(db.first(reservations, { contact_name: 'Rudi' })).toMatchObject({
      table_id: room,
      ends_at: new Date(at + 120 * 60_000).toISOString(),
    }),
  );
});
