/*
 * Plays the desk for reservations and the waiting list against a till server, with a second till
 * imitated by direct requests. openDesk makes a shop with two tables and hands back helpers; a
 * test prepares its data, calls show and then works the screen by its Indonesian labels. Outcomes
 * are read from the cart, the current view and the server. Cart, view and desk live in modules and
 * outlast a test, so they are set again before use.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { reservations as reserved } from '../../server/src/booking/rows';
import { rentOut } from '../../server/src/rental/hall.fixture';
import { anOrder, openTill } from '../../server/src/testing/bills';
import { fetchActiveTabs } from '../api/bills/tabsCache';
import { armBootGetReuse } from '../api/http/readSharing';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { changeDesk } from '../booking/desk';
import { getCart, swapCart } from '../cart/cartStore';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { getView, openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { GuestTables } from './GuestTables';

const server = await startTillServer();
// A wide screen, an empty cart and the tables view for each test. The view matters: tests tell by
// it whether seating somebody has led on to the till.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  swapCart({});
  openView('meja');
});

/**
 * Negative minutes give a time in the past.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const press = async (name: RegExp | string) => fireEvent.click(await screen.findByRole('button', { name }));

/**
 * Nothing is rendered until show is called, so what a test writes before that belongs to the first
 * load.
 */
async function openDesk() {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  await saveCachedOutlets([shop.outlet]);
  const outlet_id = shop.outlet.id as string;
  const add = async (code: string) =>
    (await shop.owner.post('/v1/tables', { outlet_id, code, seats: 4 })).body.id as string;
  // Made one after the other, so table 1 exists before table 2.
  const [one, two] = [await add('1'), await add('2')];
  // The extra fields are spread first, so they can add a payment but can't replace a name, a table
  // or a time given as an argument.
  const reserve = (contact_name: string, minutes: number, table_id: string | null, more = {}) =>
    shop.owner.post('/v1/reservations', {
      ...more,
      client_event_id: crypto.randomUUID(),
      outlet_id,
      contact_name,
      party_size: 3,
      table_id,
      reserved_for: inMinutes(minutes),
    });
  const reservations = async () =>
    (await shop.owner.get(`/v1/reservations?outlet_id=${outlet_id}`)).body.reservations;
  const show = async () => {
    // The open bills are fetched before rendering, so the tables know from the start which of them
    // are in use. The desk is then put back to its reservation tab, with no draft and nobody being
    // placed.
    await fetchActiveTabs(outlet_id);
    changeDesk({ isOpen: true, tab: 'reservation', draft: null, placing: null });
    renderInTill(
      <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
        <GuestTables outletId={outlet_id} />
      </SessionContext>,
    );
  };
  return { shop, outlet_id, one, two, reserve, reservations, show };
}

test('who had reserved sits down with one press, and their order bears their name', async () => {
  const { one, reserve, reservations, show } = await openDesk();
  await reserve('Bu Rina', 10, one);
  await show();
  // Waits until the table shows as reserved, so the press comes after the reservation has loaded.
  await screen.findByRole('button', { name: /^1 Reservasi/ });
  await press('Duduk');
  await waitFor(() => expect(getView()).toBe('kasir'));
  // The party of 3 from the reservation becomes the cart's number of guests.
  expect(getCart()).toMatchObject({ table: { id: one }, customerName: 'Bu Rina', guests: 3 });
  expect(await reservations()).toMatchObject([{ status: 'seated', seated_table_id: one }]);
});

test('whoever hasn’t come since yesterday isn’t taken for tonight’s guest, though their table is in use', async () => {
  const { shop, outlet_id, two, reserve, show } = await openDesk();
  await openTill(shop);
  const { id } = (await reserve('Bu Rina', 10, two, { payment: { method: 'cash', amount: 50_000 } })).body;
  // Booked for ten minutes ahead and then moved to a day ago in the database itself. With the
  // order below, table 2 is in use while its reservation is long overdue.
  shop.db.update(reserved, id, { reserved_for: inMinutes(-24 * 60) });
  await shop.owner.post('/v1/orders', anOrder(outlet_id, { table_id: two, customer_name: 'Budi' }));
  await show();
  await screen.findByText(/^Terlambat /);
  // Checked after the late mark has appeared. Before that the warning could be missing just
  // because nothing had loaded.
  expect(screen.queryByText('Meja 2 masih dipakai')).toBeNull();
});

test('guests at the door get a table that others have reserved only when somebody insists', async () => {
  const { shop, outlet_id, one, two, reserve, show } = await openDesk();
  await reserve('Bu Rina', 60, one);
  await shop.owner.post('/v1/orders', anOrder(outlet_id, { table_id: two, customer_name: 'Budi' }));
  await shop.owner.post('/v1/waitlist', {
    client_event_id: crypto.randomUUID(),
    outlet_id,
    contact_name: 'Kevin',
    party_size: 2,
  });
  await show();
  fireEvent.click(await screen.findByRole('tab', { name: /^Antrean/ }));
  await press('Duduk');
  await screen.findByText('Ketuk meja untuk Kevin');
  // Table 2 has an open bill and is refused, but Kevin is still being placed, so another table can
  // be pressed straight away.
  await press(/^2 Terisi/);
  await screen.findByText('Meja 2 masih dipakai');
  // Table 1 is free now but promised in an hour, so the press brings up who reserved it and the
  // view stays where it is. It takes a second press to seat Kevin.
  await press(/^1 Kosong/);
  await screen.findByText(/^Bu Rina · /);
  expect(getView()).toBe('meja');
  await press('Tetap di sini');
  await waitFor(() => expect(getCart()).toMatchObject({ table: { id: one }, customerName: 'Kevin' }));
  const { body } = await shop.owner.get(`/v1/waitlist?outlet_id=${outlet_id}`);
  // Seating him also takes him off the waiting list on the server.
  expect(body.waitlist).toEqual([]);
});

test('guests whom another till has seated meanwhile need no table any more', async () => {
  const { shop, outlet_id, two, show } = await openDesk();
  const waiting = { client_event_id: crypto.randomUUID(), outlet_id, contact_name: 'Kevin', party_size: 2 };
  const { body } = await shop.owner.post('/v1/waitlist', waiting);
  await show();
  fireEvent.click(await screen.findByRole('tab', { name: /^Antrean/ }));
  await press('Duduk');
  await screen.findByText('Ketuk meja untuk Kevin');
  const seated = { client_event_id: crypto.randomUUID(), status: 'seated', seated_table_id: two };
  // The other till seats Kevin after this one has begun to place him. The press on table 1 then
  // has to find out that he already sits at table 2.
  await shop.owner.patch(`/v1/waitlist/${body.id}/status`, seated);
  await press(/^1 Kosong/);
  await screen.findByText('Kevin sudah duduk di meja 2.');
  expect(screen.queryByText('Ketuk meja untuk Kevin')).toBeNull();
});

test('a table that another till was quicker to promise is replaced with one press, nothing typed again', async () => {
  const { one, two, reserve, reservations, show } = await openDesk();
  await show();
  await press('Reservasi baru');
  fireEvent.change(await screen.findByLabelText('Nama'), { target: { value: 'Pak Joko' } });
  await press('Besok');
  await press('19.00');
  await press('Meja 1');
  // Finds tomorrow's date at UTC+7: seven hours are added for the zone and 24 for the day. At
  // 18:30 UTC on 1 March it is already 2 March there, and the result is 3 March. Noon UTC on that
  // date is 19.00 on the shop's wall.
  const wall = new Date(Date.now() + 7 * 3_600_000 + 86_400_000).toISOString().slice(0, 10);
  const minutes = (Date.parse(`${wall}T12:00:00.000Z`) - Date.now()) / 60_000;
  // Comes between choosing table 1 and saving, so the clash is met when saving.
  await reserve('Bu Rina', minutes, one);
  await press('Simpan untuk 19.00');
  await screen.findByText('Meja 1 sudah untuk Bu Rina, jam 19.00.');
  // Whoever presses the same button again is told what they give up.
  await screen.findByText('Simpan tanpa meja');
  await press('Pakai meja 2');
  await screen.findByText('Reservasi Pak Joko tersimpan');
  // Sorted on both sides, as it matters that the two bookings have one table each and not in which
  // order they are listed.
  expect((await reservations()).map((row: { table_id: string }) => row.table_id).sort()).toEqual(
    [one, two].sort(),
  );
});

test('a bill gets the name of guests who have paid ahead once they sit down, and not when that is refused', async () => {
  const { shop, outlet_id, one, two, show } = await openDesk();
  await openTill(shop);
  const event = () => ({ client_event_id: crypto.randomUUID() });
  // Eight guests take both tables, so the bill on table 2 may be theirs. That bill has no name,
  // which is why the till asks.
  const { body } = await shop.owner.post('/v1/reservations', {
    ...event(),
    outlet_id,
    contact_name: 'Ratna',
    party_size: 8,
    table_id: one,
    more_table_ids: [two],
    reserved_for: inMinutes(5),
    payment: { method: 'cash', amount: 50_000 },
  });
  await shop.owner.post('/v1/orders', anOrder(outlet_id, { table_id: two }));
  const bill = async () => (await fetchActiveTabs(outlet_id))[0];
  await show();
  await screen.findByRole('button', { name: /^2 Terisi/ });
  await press('Duduk');
  await screen.findByText('Ini tamunya Ratna?');
  // Cancelled while the question is on screen, so the answer "yes" comes too late and seating is
  // refused.
  const cancelled = { ...event(), status: 'cancelled', deposit: 'return' };
  await shop.owner.post(`/v1/reservations/${body.id}/status`, cancelled);
  await press('Ya, ini tamunya');
  // Looks inside the live region, where messages are announced, because the word also appears
  // elsewhere at the desk.
  await screen.findByText(/reservasi/i, { selector: '[aria-live] *' });
  // Read anew from the server: a name written before the refusal would show up here.
  expect((await bill())?.customer_name).toBeUndefined();
});

test('guests who were called off by a slip are brought back with the money that was kept, and not without what went back', async () => {
  const { shop, outlet_id, one, reservations, show } = await openDesk();
  rentOut(shop.db, outlet_id, [one]);
  await openTill(shop);
  const { user } = await shop.staff('manager');
  // Signs in again as a manager, in place of the person openDesk signed in.
  await signInWith({ id: user.id, userId: user.id, name: user.display_name, outletId: outlet_id }, '1234');
  const book = (contact_name: string, minutes: number, more: object) =>
    shop.owner.post('/v1/reservations', {
      client_event_id: crypto.randomUUID(),
      outlet_id,
      contact_name,
      party_size: 2,
      ...more,
      reserved_for: inMinutes(minutes),
      table_id: one,
      hold_minutes: 60,
    });
  // The three share table 1 without overlapping. Held for 60 minutes each, Ratna has minutes 300
  // to 360, Yuli 450 to 510 and Citra 600 to 660.
  await book('Citra', 600, {});
  await book('Ratna', 300, { payment: { method: 'cash', amount: 50_000 } });
  await book('Yuli', 450, { payment: { method: 'cash', amount: 50_000 } });
  await show();
  const cancel = async (name: string) => {
    fireEvent.click(await screen.findByText(name));
    await press('Batalkan');
  };
  await cancel('Ratna');
  fireEvent.click(await screen.findByTestId('deposit-keep'));
  await press(/^Urungkan/);
  // Undoing has to restore the money along with the booking, so the kept 50,000 is checked
  // together with the status.
  const ratna = { contact_name: 'Ratna', status: 'booked', dp_paid: 50_000 };
  await waitFor(async () => expect(await reservations()).toContainEqual(expect.objectContaining(ratna)));
  await cancel('Yuli');
  fireEvent.click(await screen.findByTestId('deposit-return'));
  await screen.findByText('Reservasi Yuli dibatalkan');
  // Checked after the message about Yuli, so the missing button is no matter of timing. Her
  // deposit went back, and with it the way to undo.
  expect(screen.queryByRole('button', { name: /^Urungkan/ })).toBeNull();
  // Citra paid nothing, so no choice about a deposit comes up and undoing is offered.
  await cancel('Citra');
  await screen.findByRole('button', { name: /^Urungkan/ });
});

test('guests whom another till writes down are seen at once, also by a till that has just been started', async () => {
  const { shop, outlet_id, show } = await openDesk();
  // Armed before rendering, so the first reads happen as they do on a till that has just started.
  // The empty list seen first must not be served again after the signal.
  armBootGetReuse(15_000);
  await show();
  fireEvent.click(await screen.findByRole('tab', { name: /^Antrean/ }));
  await screen.findByText('Tidak ada yang menunggu');
  await shop.owner.post('/v1/waitlist', {
    client_event_id: crypto.randomUUID(),
    outlet_id,
    contact_name: 'Citra',
    party_size: 2,
  });
  // The signal is given by hand and inside act, since it changes React state from outside an
  // event.
  act(() => emitStreamSignal(outlet_id, { kind: 'tables_changed' }));
  await screen.findByText('Citra');
  // Switched off again because the setting lives in a module and would reach into the next test.
  armBootGetReuse(0);
});

test('who was seated by mistake is expected again, and who leaves without an order has gone', async () => {
  const { shop, one, two, reserve, reservations, show } = await openDesk();
  const { id } = (await reserve('Bu Rina', 10, one)).body;
  // Seated at table 2 though table 1 was reserved, so undoing has something to put right.
  const sit = { client_event_id: crypto.randomUUID(), status: 'seated', seated_table_id: two };
  await shop.owner.post(`/v1/reservations/${id}/status`, sit);
  await show();
  await press('Belum datang');
  // The booking goes back to table 1 and forgets where the guests sat.
  await waitFor(async () =>
    expect(await reservations()).toMatchObject([{ status: 'booked', table_id: one, seated_table_id: null }]),
  );
  await press('Duduk');
  await screen.findByText(/^Bu Rina duduk/);
  expect(await reservations()).toMatchObject([{ status: 'seated' }]);
  // Opens the desk again after the seating, so the guests can be pressed there.
  act(() => changeDesk({ isOpen: true }));
  await press(/Bu Rina, 3 orang/);
  await press('Sudah pergi');
  // No order was ever made for them, so leaving completes the reservation without a bill.
  await waitFor(async () => expect(await reservations()).toMatchObject([{ status: 'completed' }]));
});
