/*
 * Drives the guest form in a till against a server that is started once and shared, while each
 * test opens a shop of its own and signs in. Rows are put on the server first, then the till's
 * caches are read where a test depends on them, then a draft goes into the desk, and the form is
 * drawn last. Results are read from the screen, from the desk's draft or from the server's rows.
 * The desk is one store for all the tests, so each of them starts with a draft of its own.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { rentalOutlets } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { createReservation, refreshReservationsCache } from '../../api/booking/reservations';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { newClientEventId } from '../../api/write/clientEventId';
import { refreshRentalBoard, rentalNow } from '../../rental/session/rentalStore';
import { startRental } from '../../rental/session/rentalWrites';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { restVetoed } from '../../shell/update/restPoints';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { desk, editReservation, newGuest, useDesk } from '../desk';
import { GuestForm, type GuestFormProps } from './GuestForm';

const server = await startTillServer();

/**
 * Feeds the form from the desk, as changes go there and have to come back as a new draft; with a
 * fixed draft no chip would ever light up after a tap. It draws nothing once the draft is null.
 */
function Form(props: Omit<GuestFormProps, 'draft'>) {
  const { draft } = useDesk();
  return draft && <GuestForm draft={draft} {...props} />;
}

test('guests who take the next unit, since theirs was just promised to others, have it for as long as they wanted', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const tables = ['M1', 'M2'].map((code) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
  );
  const [first, second] = tables.map(({ id }) => id);
  rentOut(db, outlet.id, [first!, second!]);
  // 26 hours ahead, so that the booking lies in the future by more than a day, which the draft's
  // day of 1 goes with.
  const at = Date.now() + 26 * 3_600_000;
  await createReservation({
    client_event_id: newClientEventId(),
    outlet_id: outlet.id,
    contact_name: 'Budi',
    party_size: 2,
    reserved_for: new Date(at).toISOString(),
    table_id: first!,
    hold_minutes: 60,
  });
  // Same table and same hour as Budi's, so saving runs into that booking and the form has to offer
  // M2.
  newGuest('reservation', { name: 'Andi', day: 1, at, tableId: first!, minutes: 90 });
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <Form tables={tables} kindOf={() => 'biliar'} UnitPart={() => null} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByTestId('guest-save'));
  await screen.findByRole('button', { name: 'Pakai meja M2' });
  // There is no other place where they could play.
  expect(screen.queryByText('Simpan tanpa meja')).toBeNull();
  // One tap both changes the table and saves again; the save button isn't pressed a second time.
  fireEvent.click(screen.getByRole('button', { name: 'Pakai meja M2' }));
  // The end proves that the 90 minutes went along to the other unit: it is 90 minutes after the
  // start, not the 60 that Budi booked.
  await vi.waitFor(() =>
    expect(db.first(reservations, { contact_name: 'Andi' })).toMatchObject({
      table_id: second,
      ends_at: new Date(at + 90 * 60_000).toISOString(),
    }),
  );
});

/** Units where others have booked in 27 hours, and the form for guests who want one of them an hour before. */
async function openHall(codes: readonly string[]) {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const tables = codes.map((code) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
  );
  const ids = tables.map(({ id }) => id);
  // The units are put up for rent before the config and the board are read, or the till would go
  // on with what it knew before.
  const hall = rentOut(db, outlet.id, ids);
  await reloadRentalConfig();
  await refreshRentalBoard(outlet.id);
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  // Left to the test to call, once its draft is in the desk. It can be called again after a
  // cleanup to show the same draft under another config.
  const draw = () =>
    renderInTill(
      <SessionContext value={session}>
        <Form tables={tables} kindOf={() => 'biliar'} UnitPart={() => null} />
      </SessionContext>,
    );
  return { db, outletId: outlet.id, ids, hall, draw };
}

test('a court that others have booked for an hour later is offered for this hour, unless it is cleaned by then', async () => {
  const { db, outletId, ids, draw } = await openHall(['M1']);
  // Andi wants this hour and Budi has the next one, which leaves exactly 60 minutes between the
  // two starts.
  const at = Date.now() + 26 * 3_600_000;
  await createReservation({
    client_event_id: newClientEventId(),
    outlet_id: outletId,
    contact_name: 'Budi',
    party_size: 2,
    reserved_for: new Date(at + 3_600_000).toISOString(),
    table_id: ids[0]!,
    hold_minutes: 60,
  });
  await refreshReservationsCache(outletId);
  newGuest('reservation', { name: 'Andi', day: 1, at });
  const outlet = db.get(rentalOutlets, outletId);
  // An hour of play and ten minutes of cleaning make 70 minutes, which no longer fit into the 60
  // before Budi comes, so M1 must not be offered.
  db.update(rentalOutlets, outletId, { settings: { ...outlet.settings, cleaning_buffer_min: 10 } });
  await reloadRentalConfig();
  draw();
  await screen.findByTestId('guest-save');
  expect(screen.queryByRole('button', { name: 'Meja M1' })).toBeNull();
  // Takes the first form off the screen, so that the second one is drawn afresh with the restored
  // settings. The draft outlives this, since it is kept in the desk.
  cleanup();
  db.update(rentalOutlets, outletId, { settings: outlet.settings });
  await reloadRentalConfig();
  draw();
  fireEvent.click(await screen.findByRole('button', { name: 'Meja M1' }));
  fireEvent.click(screen.getByTestId('guest-save'));
  // No length was chosen, yet the booking ends after one hour: the longest that still fits before
  // Budi.
  await vi.waitFor(() =>
    expect(db.first(reservations, { contact_name: 'Andi' })).toMatchObject({
      table_id: ids[0],
      ends_at: new Date(at + 3_600_000).toISOString(),
    }),
  );
});

test('the only court can be chosen for a later hour while others have it', async () => {
  const { outletId, ids, draw } = await openHall(['M1']);
  await createReservation({
    client_event_id: newClientEventId(),
    outlet_id: outletId,
    contact_name: 'Budi',
    party_size: 2,
    reserved_for: new Date().toISOString(),
    table_id: ids[0]!,
    hold_minutes: 60,
  });
  await refreshReservationsCache(outletId);
  // Without a time there is nothing yet that Budi's booking could clash with, though it begins
  // right now.
  newGuest('reservation', { name: 'Andi' });
  draw();
  fireEvent.click(await screen.findByRole('button', { name: 'Meja M1' }));
  // Choosing the table must not choose a time as well: it stays null until somebody picks one.
  expect(desk.get().draft).toMatchObject({ tableId: ids[0], at: null });
});

test('a unit says until when others have paid to play there, and comes after those that are free', async () => {
  const { outletId, ids, hall, draw } = await openHall(['M1', 'M2', 'M3', 'M4']);
  const nowSec = rentalNow(outletId);
  // It is spread first in each call, so a packageId that follows replaces the null. M2 keeps the
  // null: it is played on with no end that is paid for, and its label names none.
  const play = { outletId, packageId: null, nowSec };
  await startRental({ ...play, tableId: ids[3]!, mode: 'package', packageId: hall.twoHours.id });
  await startRental({ ...play, tableId: ids[2]!, mode: 'open_table', packageId: hall.ticket.id });
  await startRental({ ...play, tableId: ids[1]!, mode: 'open' });
  // Empties the outbox before the board is read again, so that the board comes back with the three
  // rentals just started.
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outletId);
  const offered = async (minutes: number) => {
    // The clock of the rentals counts seconds and the draft milliseconds: for 30 minutes, 1,800
    // seconds are added before the sum is multiplied by 1,000.
    newGuest('reservation', { name: 'Andi', day: 0, at: (nowSec + minutes * 60) * 1000 });
    draw();
    await screen.findByTestId('guest-save');
    const names = screen.getAllByRole('button', { name: /^Meja M/ }).map(({ textContent }) => textContent);
    cleanup();
    // Cuts off the time, which differs with each run: "M3 · main s.d. 14.30" becomes "M3 · main
    // s.d. ". A plain "M1" has no space before its digit and stays as it is.
    return names.map((name) => name.replace(/ [\d.]+$/, ' '));
  };
  // After 30 minutes both paid rentals still run; after 90 the one on M3 is over and its label is
  // plain again, while M4 is still paid for.
  expect(await offered(30)).toEqual(['M1', 'M2', 'M3 · main s.d. ', 'M4 · main s.d. ']);
  expect(await offered(90)).toEqual(['M1', 'M2', 'M3', 'M4 · main s.d. ']);
});

test('a party that no table is large enough for finds the largest ones first, and courts in their order', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  // The two courts have no seats given, so size can't rank them; they have to keep the order of
  // their codes.
  const tables = [{ code: 'K1', seats: 4 }, { code: 'K2', seats: 6 }, { code: 'L1' }, { code: 'L2' }].map(
    (table) => shop.db.insert(floorTables, { outlet_id: shop.outlet.id, cleaning_status: 'clean', ...table }),
  );
  const courts = tables.slice(2).map(({ id }) => id);
  newGuest('reservation', { name: 'Andi', size: 10 });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Form tables={tables} kindOf={(id) => (courts.includes(id) ? 'futsal' : '')} />
    </SessionContext>,
  );
  const places = await screen.findAllByRole('button', { name: /^Meja [KL]/ });
  // Ten guests fit neither table, so six seats come before four, and the courts follow.
  expect(places.map(({ textContent }) => textContent)).toEqual(['K2', 'K1', 'L1', 'L2']);
});

test.each([
  ['says so', true],
  ['isn’t heard of', false],
])(
  'guests whom another till has moved stay where they are when one more comes, also where that %s',
  async (_, isHeard) => {
    const { person, shop } = await openShop(server);
    await signInWith(person, '1234');
    const { db, outlet } = shop;
    const [five, six] = ['5', '6'].map((code) =>
      db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
    );
    // Rounds up to a full hour that is at least so many hours ahead: at 14.20, 25 hours lead to
    // 16.00 on the next day, not to 15.20.
    const at = (hours: number) =>
      new Date(Math.ceil(Date.now() / 3_600_000 + hours) * 3_600_000).toISOString();
    const row = await createReservation({
      client_event_id: newClientEventId(),
      outlet_id: outlet.id,
      contact_name: 'Dodi',
      party_size: 2,
      reserved_for: at(25),
      table_id: five!.id,
    });
    editReservation(row, 1);
    renderInTill(<Form tables={[five!, six!]} />);
    // The size is all that is changed here; the time and the table are left as they were when the
    // reservation was opened.
    fireEvent.click(await screen.findByRole('button', { name: '4' }));
    const moved = { reserved_for: at(27), table_id: six!.id };
    expect((await shop.owner.patch(`/v1/reservations/${row.id}`, moved)).status).toBe(200);
    // In the other case the draft still holds the old time and table when it is saved, and these
    // must not overwrite what the other till has set.
    if (isHeard) {
      await refreshReservationsCache(outlet.id);
      await vi.waitFor(() => expect(desk.get().draft).toMatchObject({ size: 4, tableId: six!.id }));
    }
    fireEvent.click(screen.getByTestId('guest-save'));
    await vi.waitFor(() => expect(db.get(reservations, row.id)).toMatchObject({ ...moved, party_size: 4 }));
  },
);

test('a new version of the program waits while a booking is typed, not while its form is empty', async () => {
  // Without tables there is no outlet for the form to go by, so the day, the time and the places
  // aren't drawn; the phone field is there all the same.
  const { draw } = await openHall([]);
  newGuest('reservation');
  draw();
  const phone = await screen.findByLabelText('Nomor HP (boleh kosong)');
  expect(restVetoed()).toBe(false);
  fireEvent.change(phone, { target: { value: '0812' } });
  expect(restVetoed()).toBe(true);
  // The veto goes with the form, even though the typed number is still in the desk's draft.
  cleanup();
  expect(restVetoed()).toBe(false);
});
