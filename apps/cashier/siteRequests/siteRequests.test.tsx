/*
 * Checks how a till lists, announces, accepts and declines what guests send from an outlet's web
 * page, from the store through sheet and banner to the reply a guest gets. Tests that need a
 * server call `open`, which signs a till in, serves its outlet and hands back `order` to place a
 * web order and `look` to read the requests. The store knows an order after a `look` that follows
 * it. `showSheet` relies on the sign-in of `open`. Sorting, reply links and reason checks run as
 * plain functions on made-up requests, without a server.
 */
import { randomUUID } from 'node:crypto';
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { act, fireEvent, renderHook, screen, waitFor, within } from '@testing-library/react';
import { useContext } from 'react';
import { expect, test, vi } from 'vitest';
import { siteRequests } from '../../server/src/guests/siteRows';
import { rentalFeatures, rentalOutlets } from '../../server/src/rental/configRows';
import { rentOut } from '../../server/src/rental/hall.fixture';
import { serviceStaff } from '../../server/src/service/serviceStaff';
import { openTill } from '../../server/src/testing/bills';
import { refreshReservationsCache } from '../api/booking/reservations';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { fetchRentalConfigFull, saveCachedRentalConfig } from '../api/rental/rentalConfig';
import { refreshServiceStaffCache } from '../api/service/serviceStaff';
import { desk, siteRequestBooked } from '../booking/desk';
import { getBookingDraft, linesOf } from '../booking/newBooking/bookingDraft';
import { refreshCatalog } from '../catalog/catalogStore';
import { I18nContext } from '../i18n/I18nProvider';
import { ECHO_MS } from '../kit/modal/useIsSeen';
import { allOf } from '../platform/allOf';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { siteRequestWhatsApp } from './replies';
import { sortFoodByExpiry } from './requestOrder';
import { reserveFor } from './reserveFor';
import { SiteRequestNews } from './SiteRequestNews';
import { SiteRequestsBanner } from './SiteRequestsBanner';
import { SiteRequestsSheet } from './SiteRequestsSheet';
import { reasonFault } from './settings/reasonFault';
import { openSiteRequestsSheet } from './sheet';
import {
  acceptFoodSiteRequest,
  declineManySiteRequests,
  getSiteRequests,
  onNewSiteRequests,
  onRecoveredSiteOrder,
  refreshSiteRequests,
  serveSiteRequests,
} from './siteRequestStore';
import { useOrderedName } from './useOrderedName';

const server = await startTillServer();

/** A till with its shift open, and guests who order teas on the web. */
async function open() {
  const { shop, person } = await openShop(server);
  // A second till in the same shop, for what happens behind the back of the one under test.
  const other = await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const tea = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 9_000 };
  const { item } = (await shop.owner.post('/v1/items', tea)).body;
  const lines = [{ item_id: item.id, size_id: item.variants[0].id, option_ids: [], quantity: 2 }];
  const order = (name: string, phone: string) =>
    server.nobody.post(`/pesan/${shop.outlet.id}`, { client_event_id: randomUUID(), lines, name, phone });
  // Has to come before the first `look`: a read for an outlet that isn't being served is thrown
  // away. Serving another outlet than before also empties the store.
  serveSiteRequests(shop.outlet.id);
  const look = () => refreshSiteRequests(shop.outlet.id);
  // Asks the server through the other till, so it counts the bills that exist, not those this till
  // believes in.
  const bills = async () =>
    (await other.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`)).body.orders.map(
      ({ customer_name }: { customer_name: string }) => customer_name,
    );
  return { shop, other, item, order, look, bills };
}

/**
 * Needs `open` to have run, as the session is read from the staff who signed in there.
 */
function showSheet() {
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <SiteRequestsSheet />
    </SessionContext>,
  );
  openSiteRequestsSheet();
}

/**
 * Finds open requests only, so it has to be called before the request is answered, and after a
 * `look`.
 */
const named = (name: string) => getSiteRequests().open.find(({ contact_name }) => contact_name === name)!;
const names = (list: readonly SiteRequest[]) => list.map(({ contact_name }) => contact_name);

test('an accept whose answer got lost makes one bill, and the till hears of it with its next look', async () => {
  const { order, look, bills } = await open();
  const heard: string[][] = [];
  const ends = [onNewSiteRequests((fresh) => heard.push(names(fresh)))];
  await order('Sari', '081211110001');
  await order('Budi', '081211110002');
  await look();
  // The second look lists the same two orders, but their ids were saved as announced by the first,
  // so nothing is emitted again.
  await look();
  expect(heard).toEqual([['Sari', 'Budi']]);

  // The server carries out the accept and its answer is dropped on the way. The till sees a failed
  // call and keeps the id as unsure.
  server.fail(/accept-order/, { dropAnswer: true }, { times: 1 });
  await expect(acceptFoodSiteRequest(named('Sari'))).rejects.toThrow();
  // Subscribed before the look, and awaited apart from it: `refreshSiteRequests` starts the
  // recovery without waiting for it, so `look` may be done before the news is out.
  const recovered = new Promise((resolve) => ends.push(onRecoveredSiteOrder(resolve)));
  await look();
  // The recovery sends the accept again under the same tap, and the server recognises it as a
  // repeat instead of writing a second bill.
  expect(await recovered).toMatchObject({ idempotent: true, same_tap: true });
  expect(await bills()).toEqual(['Sari']);
  expect(names(getSiteRequests().waiting)).toEqual(['Sari']);
  allOf(ends)();
});

test('only what can still be answered is told, once, and to those who may answer', async () => {
  const { shop, order, look } = await open();
  const heard: string[][] = [];
  const end = onNewSiteRequests((fresh) => heard.push(names(fresh)));
  for (const [at, name] of ['Sari', 'Budi'].entries()) await order(name, `08121111000${at}`);
  const late = shop.db.list(siteRequests).find(({ contact_name }) => contact_name === 'Budi')!;
  // Moves Budi's deadline one second into the past. He may still be listed, but `hasLapsed` keeps
  // him out of the news.
  shop.db.update(siteRequests, late.id, { expires_at: new Date(Date.now() - 1000).toISOString() });
  // A silent look must not mark Sari as announced either, or the next look would have nothing to
  // tell.
  await refreshSiteRequests(shop.outlet.id, { tells: false });
  expect(heard).toEqual([]);
  await look();
  await look();
  expect(heard).toEqual([['Sari']]);
  end();
});

test('what the band above the views says already isn’t said again over it', async () => {
  const { order, look } = await open();
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  const drawn = (hasBand: boolean) => (
    <SessionContext value={session}>
      {hasBand && <SiteRequestsBanner />}
      <SiteRequestNews />
    </SessionContext>
  );
  // Without the band the news comes as a toast. The same tree is drawn again with the band further
  // down, so the toast that is already up has to go as well.
  const till = renderInTill(drawn(false));
  await order('Sari', '081211110001');
  await act(look);
  expect((await screen.findByTestId('toast-message')).textContent).toContain('Sari');
  till.rerender(drawn(true));
  await screen.findByTestId('site-requests-banner');
  expect(screen.queryByTestId('toast-message')).toBeNull();
  await order('Budi', '081211110002');
  // A new order that arrives while the band is there changes its count to two and raises no toast.
  await act(look);
  await screen.findByText(/2 pesanan web/);
  expect(screen.queryByTestId('toast-message')).toBeNull();
});

test('a look that began before an answer doesn’t bring the answered one back', async () => {
  const { order, look, other } = await open();
  for (const [at, name] of ['Sari', 'Budi', 'Ani'].entries()) await order(name, `08121111000${at}`);
  await look();
  const requests = ['Sari', 'Budi'].map(named);
  // The other till answers Budi first, so this till still lists him as open when it declines.
  await other.post('/v1/site-requests/decline', { ids: [requests[1]!.id], reason: 'Habis' });
  // Not awaited, so that this read is under way while the decline runs.
  const slow = look();
  // Two are sent and one is declined here: Sari. Budi was answered elsewhere, so he leaves the
  // list without being counted.
  expect(await declineManySiteRequests(requests, ' Penuh ')).toBe(1);
  await slow;
  // Both ids are settled by now, so the slow read can't put them back even if its answer still
  // names them. Ani is untouched.
  expect(names(getSiteRequests().open)).toEqual(['Ani']);
  // Budi gets no entry, as his answer wasn't given at this till. The reason is kept without the
  // spaces around it.
  expect(getSiteRequests().answers).toMatchObject([{ outcome: 'declined', reason: 'Penuh' }]);
});

test('the cashier reads what has sold out, and declines with a word that the guest reads', async () => {
  const { shop, item, order, look, bills } = await open();
  await order('Sari', '081211110001');
  await look();
  // Marked as sold out after the look, so the till learns of it from the refused accept.
  await shop.owner.post(`/v1/items/${item.id}/temp-out`, { client_event_id: randomUUID() });
  showSheet();
  const card = within(await screen.findByTestId(`site-request-${named('Sari').id}`));
  fireEvent.click(card.getByRole('button', { name: 'Terima, Sari' }));
  await screen.findByText(/Sudah habis: Teh/);
  // The refusal must leave no bill behind, and the card stays so that the order can be declined
  // from it.
  expect(await bills()).toEqual([]);
  fireEvent.click(await card.findByRole('button', { name: 'Tolak, Sari' }));
  fireEvent.click(card.getByRole('button', { name: 'Bahannya habis' }));
  fireEvent.click(card.getByRole('button', { name: 'Tolak pesanan' }));
  await screen.findByRole('button', { name: 'Kirim balasan' });
  expect(screen.getByText('Belum ada pesanan baru dari web.')).toBeTruthy();
});

test('the second of two quick taps accepts no order that has just moved up', async () => {
  const { order, look, bills } = await open();
  for (const [at, name] of ['Sari', 'Budi'].entries()) await order(name, `08121111000${at}`);
  await look();
  showSheet();
  const accept = async (name: string) =>
    fireEvent.click(await screen.findByRole('button', { name: `Terima, ${name}` }));
  // Freezes the clock at the present moment, so both taps fall on the same instant however slow
  // the test runs.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  await accept('Sari');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Terima, Sari' })).toBeNull());
  // Budi's button may now be where Sari's was. This tap comes zero milliseconds after the first
  // and must be ignored.
  await accept('Budi');
  // `performance.now()` still gives the frozen time here, so exactly `ECHO_MS` has passed when
  // Budi is tapped again, and that tap counts.
  clock.mockReturnValue(performance.now() + ECHO_MS);
  expect(await bills()).toEqual(['Sari']);
  await accept('Budi');
  await waitFor(async () => expect(await bills()).toHaveLength(2));
  clock.mockRestore();
});

test('guests who want a table are written down with what they have typed, and then get their answer', async () => {
  const { shop, look } = await open();
  await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '1' });
  // Tomorrow's date on a clock seven hours ahead of UTC: 1440 minutes for the day and 420 for the
  // offset. At 18:00 UTC on the 1st it is the 2nd there, and the sum gives the 3rd.
  const day = new Date(Date.now() + (1440 + 420) * 60_000).toISOString().slice(0, 10);
  await server.nobody.post(`/pesan/${shop.outlet.id}/reserve`, {
    client_event_id: randomUUID(),
    name: 'Bu Lestari',
    phone: '081211110009',
    day,
    clock: '19:00',
    party_size: 6,
    note: 'Di teras',
  });
  await look();
  const { id, wanted_at } = named('Bu Lestari');
  showSheet();
  fireEvent.click(await screen.findByRole('button', { name: 'Cek dulu, Bu Lestari' }));
  // `day` is 1 for tomorrow, and `at` is the very instant the server made of the guest's day and
  // clock.
  expect(desk.get().draft).toMatchObject({
    name: 'Bu Lestari',
    size: 6,
    day: 1,
    at: Date.parse(wanted_at),
    note: 'Di teras',
    siteRequestId: id,
  });
  // They were called, and come an hour later.
  siteRequestBooked({ siteRequestId: id, reservedFor: `${day}T13:00:00.000Z` });
  await screen.findByRole('button', { name: 'Kirim balasan' });
  // 13:00 UTC is 20.00 at the outlet. The sheet has to show the hour that was booked, not the
  // 19:00 that was wished for.
  screen.getByText(/pukul 20\.00$/);
  // Nobody has written to them.
  screen.getByRole('heading', { name: 'Sudah dijawab di halaman tamu' });
  expect(getSiteRequests().open).toEqual([]);
});

test('who booked by the hour gets a unit of their class that is free then, and cleaned before the next guests', async () => {
  const { shop, other, look } = await open();
  const outlet_id = shop.outlet.id;
  const tableOf = async (code: string) => (await shop.owner.post('/v1/tables', { outlet_id, code })).body.id;
  const [one, two] = [await tableOf('1'), await tableOf('2')];
  // Both tables belong to the same class, so either would suit Kevin if time didn't matter.
  const { kelas } = rentOut(shop.db, outlet_id, [one, two]);
  shop.db.insert(rentalFeatures, { id: shop.tenantId, enabled: true });
  shop.db.update(rentalOutlets, outlet_id, { settings: { cleaning_buffer_min: 10 } });
  await saveCachedRentalConfig(await fetchRentalConfigFull());
  const day = new Date(Date.now() + (1440 + 420) * 60_000).toISOString().slice(0, 10);
  // Budi has table one from 14:00 UTC, which is 21:00 at the outlet, for an hour.
  await other.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id,
    contact_name: 'Budi',
    party_size: 2,
    reserved_for: `${day}T14:00:00.000Z`,
    table_id: one,
    hold_minutes: 60,
  });
  // The till picks the table from its own copies of the reservations and the rental settings, so
  // both are filled before the request is opened.
  await refreshReservationsCache(outlet_id);
  await server.nobody.post(`/pesan/${outlet_id}/reserve`, {
    client_event_id: randomUUID(),
    name: 'Kevin',
    phone: '081211110008',
    day,
    clock: '19:00',
    party_size: 4,
    unit: { kelas_id: kelas.id, minutes: 120 },
  });
  await look();
  showSheet();
  fireEvent.click(await screen.findByRole('button', { name: 'Cek dulu, Kevin' }));
  // Kevin's 120 minutes from 19:00 end at 21:00, just as Budi begins. The ten minutes of cleaning
  // reach 21:10, so table one is taken and table two is chosen.
  expect(desk.get().draft).toMatchObject({ tableId: two, minutes: 120, size: 4 });
});

test('who is named in the note of a visit is chosen for it, as long as only one can be meant', async () => {
  const { shop, item } = await open();
  await refreshCatalog();
  const outlet_id = shop.outlet.id;
  const day = { serves: true, color: '1', regular_days_off: [], days: [] };
  for (const name of ['Mas Andi Saputra', 'Budi Hartono', 'Budi Setiawan', 'Candra', 'Putri'])
    shop.db.insert(serviceStaff, { ...day, outlet_id, name, client_updated_at: new Date().toISOString() });
  await refreshServiceStaffCache(outlet_id);
  const wish = { outlet_id, contact_name: 'Rina', contact_phone: '+6281211110009', kind: 'service_booking' };
  const wanted_at = new Date(Date.now() + 86_400_000).toISOString();
  // Opens a booking draft from a request with this note and reads back the name of the staff
  // member on its first line, or undefined when nobody was chosen.
  const chosen = (note: string) => {
    const lines = [{ item_id: item.id }];
    reserveFor({ ...wish, id: randomUUID(), wanted_at, note, lines } as SiteRequest);
    const [line] = linesOf(getBookingDraft()!);
    return shop.db.find(serviceStaff, line!.staffId ?? '')?.name;
  };
  // A bare name counts as a wish, but the same name after a thank-you or inside a sentence about
  // someone else doesn't. Two staff share the name Budi, "atau" leaves a choice between two, and
  // "Gak mau" turns the person down. Comparing the note along with the name shows which case
  // failed.
  for (const [note, name] of [
    ['Sama mas andi ya', 'Mas Andi Saputra'],
    ['Tolong request Mas Andi, boleh? Makasih', 'Mas Andi Saputra'],
    ['Candra', 'Candra'],
    ['Putri', 'Putri'],
    ['Makasih, Candra', undefined],
    ['Potong rambut putri saya', undefined],
    ['Sama Budi', undefined],
    ['Andi atau Candra', undefined],
    ['Gak mau sama Andi', undefined],
    ['', undefined],
  ])
    expect([note, chosen(note!)]).toEqual([note, name]);
});

test('whoever has the least time left is answered first, and who has none left last', () => {
  const now = Date.now();
  const waits = (contact_name: string, minutes?: number) =>
    ({
      contact_name,
      kind: 'food_order',
      ...(minutes !== undefined && { expires_at: new Date(now + minutes * 60_000).toISOString() }),
    }) as SiteRequest;
  // Given in an order that is wrong throughout. A request without a deadline goes behind those
  // that are running out, but before the one that lapsed a minute ago.
  const sorted = sortFoodByExpiry([waits('late', -1), waits('any'), waits('10', 10), waits('3', 3)], now);
  expect(names(sorted)).toEqual(['3', '10', 'any', 'late']);
});

test.each([
  [
    'food_order',
    { outcome: 'accepted', orderNumber: '0042' },
    /sudah kami terima \(no. 0042\)\. Siap diambil sekitar Jumat, 25 Desember pukul 19\.00, /,
  ],
  [
    'food_order',
    { outcome: 'declined', reason: 'Habis' },
    /maaf pesanan .* belum bisa kami terima: Habis\. /,
  ],
  ['table_reservation', { outcome: 'accepted' }, /reservasi .* untuk Jumat, 25 Desember pukul 19\.00 sudah/],
  ['table_reservation', { outcome: 'declined' }, /maaf reservasi .* belum bisa kami terima\. /],
] as const)('a guest with a %s is written to by the clock of the outlet', (kind, reply, message) => {
  const wish = { contact_name: 'Sari & Budi', contact_phone: '+6281211110001', outlet_id: '' };
  // 12:00 UTC must be written as 19.00, the hour at the outlet.
  const request = { ...wish, kind, wanted_at: '2026-12-25T12:00:00.000Z' } as SiteRequest;
  const link = new URL(siteRequestWhatsApp(request, reply)!);
  // The plus sign of the stored number must not be in the path.
  expect(link.pathname).toBe('/6281211110001');
  expect(link.searchParams.get('text')).toMatch(message);
  // The ampersand has to be encoded in the link, or the text would end after "Halo Sari".
  expect(link.searchParams.get('text')).toMatch(/^Halo Sari & Budi, /);
});

test('for an order of today the hour is enough', () => {
  const wish = { contact_name: 'Sari', contact_phone: '+6281211110001', outlet_id: '', kind: 'food_order' };
  const request = { ...wish, wanted_at: new Date().toISOString() } as SiteRequest;
  const link = new URL(siteRequestWhatsApp(request, { outcome: 'accepted' })!);
  // The hour follows "sekitar" directly, so a weekday or date in between would fail the match.
  expect(link.searchParams.get('text')).toMatch(/Siap diambil sekitar \d\d\.\d\d, /);
});

// The emoji takes two UTF-16 units, so 60 of them have a `length` of 120. They pass because
// characters are counted by code point. " ab " is too short once trimmed, and a duplicate is found
// whatever its case.
test.each([
  [' ab ', 'tooShort'],
  ['😀'.repeat(61), 'tooLong'],
  ['😀'.repeat(60), undefined],
  ['dapur PENUH', 'duplicate'],
])('a reason such as %j', (typed, fault) => {
  // Compares the last part of the text key. A reason without fault gives null, which the optional
  // chain turns into undefined.
  expect(reasonFault(typed, ['Dapur penuh'])?.split('.').at(-1)).toBe(fault);
});

test('whoever answers reads the dishes in the language of the till', async () => {
  const { shop, item, order, look } = await open();
  await shop.owner.patch(`/v1/items/${item.id}`, { name_localized: { 'id-ID': 'Teh', 'en-US': 'Tea' } });
  await act(refreshCatalog);
  await order('Sari', '081211110001');
  await look();
  // Replaces only the language of the context and keeps the rest of what the provider gives.
  const { result } = renderHook(useOrderedName, {
    wrapper: ({ children }) => (
      <I18nContext value={{ ...useContext(I18nContext), lang: 'EN' }}>{children}</I18nContext>
    ),
  });
  // Reads `result.current` anew at each try, as the hook hands out another function when the
  // catalog has changed.
  await waitFor(() => expect(named('Sari').lines!.map(result.current)).toEqual(['Tea']));
});
