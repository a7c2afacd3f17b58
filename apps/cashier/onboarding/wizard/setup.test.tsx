/*
 * Runs the setup wizard against a real till server in the test and checks what arrives there, not
 * only what the screen shows. Most cases open a shop, draw the host and walk through the pages by
 * their Indonesian headings and buttons; some change the marks, answers or outlet first to begin
 * in a later state. Saving runs beside the pages, so results on the server are mostly awaited and
 * not read at once. Answers and team rows live in modules and outlast an unmount, which several
 * cases rely on.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { users } from '../../../server/src/core/identity';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { floorTables } from '../../../server/src/tables/tables';
import { pairSelfFromSession } from '../../api/device/pairing';
import { fetchCourtSport } from '../../api/onboarding/onboardingStatus';
import { patchOutlet, refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshTypeSetups } from '../../api/outlet/typeSetups';
import { refreshReceiptConfig } from '../../api/payment/receiptConfig';
import { fetchMeAccess } from '../../api/session/me';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { emptyStores } from '../../platform/createStore';
import { setSession } from '../../session/merchantSession';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import {
  clearOnboardingPending,
  isOnboardingPending,
  markOnboardingPending,
  markSetupEnded,
  openSetup,
  owedSetupEnd,
} from '../../shell/onboardingMarks';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { answer, forgetSetup, goToQuestion, resumeSetup, saveAnswers } from './answers';
import { SetupHost } from './SetupHost';
import { saveAnswer } from './saveAnswer';
import { addTeamRow, forgetTeam } from './team';

/**
 * One server serves all the cases, so each opens a shop of its own and failures are set to end
 * within the case.
 */
const server = await startTillServer();
// Both modules keep their state between renders; without this the next case would begin with the
// answers and people of the last one.
afterEach(() => {
  forgetSetup();
  forgetTeam();
});

/**
 * Opens a shop whose owner still has the setup before them. The caches are filled before anything
 * is drawn, since the pages read outlet, access and catalogue from them.
 */
async function aNewOwner(business_type = 'coffee_shop', vertical: Outlet['vertical'] = 'fnb') {
  const { shop } = await openShop(server, { business_type, vertical });
  markOnboardingPending(shop.owner.user.id);
  await Promise.all([refreshOutletsCache(), fetchMeAccess(), refreshCatalogCache()]);
  // Handed back instead of called, so that a case can prepare marks and answers first or draw a
  // second time. The owner enters anew with each call unless a session is given.
  const draw = (session = enterAsOwner(anAccount(shop))) =>
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <SetupHost />
      </SessionContext>,
    );
  return { shop, draw };
}

const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const choose = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('radio', { name }));
const asked = (title: string) => screen.findByRole('heading', { name: title });

/**
 * The type of the business is known from the start here, so the page after the profile is already
 * the one about where guests eat.
 */
async function toSelling() {
  await asked('Di struk tertulis apa?');
  await press('Lanjut');
  await asked('Tamu makan di mana?');
}

/**
 * Types the number on the pad one digit at a time: '10' presses 1, then 0.
 */
async function countTables(digits: string) {
  await press('Jumlah meja');
  for (const digit of digits) await press(digit);
  // That of the pad, which lies over the page's own.
  fireEvent.click(screen.getAllByRole('button', { name: 'Lanjut' }).at(-1)!);
}

// Walks through the whole setup once, with a restart in the middle and a lost answer at the end,
// the two moments at which something could be created double.
test('a till that dies during the setup goes on where it was, and nothing is made twice', async () => {
  const { shop, draw } = await aNewOwner();
  const before = draw();
  await toSelling();
  await countTables('10');
  await press('Lanjut');
  await asked('Tamu bayar kapan?');
  await choose('Pesan dulu');
  await press('5%');
  await press('Lanjut');
  await asked('Buka jam berapa?');
  // Goes on without touching the hours, so the suggested 08:00 to 22:00 must be saved as if they
  // had been typed.
  await press('Lanjut');
  await asked('Harganya sudah termasuk pajak?');
  // Pressing on without an answer has to keep the page and ask for one.
  await press('Lanjut');
  // Nobody has said anything about taxes.
  await screen.findByText(/^Pilih jawaban pajaknya/);
  await choose(/^Belum, ditambah saat bayar/);
  await press('Lanjut');
  await press(/^Tambah \d+ menu/);
  await asked('Siapa lagi yang jaga kasir?');
  // Takes the view away without forgetting the setup. The second draw has to find the page by
  // itself.
  before.unmount();

  draw();
  await asked('Siapa lagi yang jaga kasir?');
  // Covers both ways of adding somebody: the button for it, and finishing while a name is still in
  // the field. The second must first show the new row and not close the setup.
  for (const [name, goOn] of [
    ['Rani', 'Tambah'],
    // Their PIN is read before the setup ends.
    ['Dimas', 'Selesai'],
  ] as const) {
    fireEvent.change(screen.getByLabelText('Nama kasir'), { target: { value: name } });
    await press(goOn);
    await screen.findByText(name);
  }
  // The first request for the users gets no answer, so the till can't know whether it was carried
  // out.
  server.fail('/v1/users', { dropAnswer: true }, { times: 1 });
  await press('Selesai');
  const end = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Selesai' });
  // The button has to come back after the failure, as a second press is the way to try again.
  await waitFor(() => expect(end().disabled).toBe(false));
  await press('Selesai');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  expect(outlets[0]).toMatchObject({
    opens_at: '08:00',
    closes_at: '22:00',
    pb1_rate: '10.00',
    pay_mode: 'order_first',
    default_service_charge_pct: '5.00',
  });
  const codes = shop.db.list(floorTables).map(({ code }) => code);
  // Sorted as text, so T10 stands before T2. Archived tables are not filtered out, so a table made
  // twice would show here.
  expect(codes.sort()).toEqual(['T1', 'T10', 'T2', 'T3', 'T4', 'T5', 'T6', 'T7', 'T8', 'T9']);
  // Sari isn't typed in this case and comes with the shop. Rani and Dimas must each appear once in
  // spite of the lost answer.
  expect(shop.db.list(users, { role: 'cashier' }).map((user) => user.display_name)).toEqual([
    'Sari',
    'Rani',
    'Dimas',
  ]);
  // The end of the setup may reach the server after the dialog has closed.
  await waitFor(async () =>
    expect((await shop.owner.get('/v1/tenant')).body.onboarding_completed_at).toEqual(expect.any(String)),
  );
});

test('a mistyped number of tables is put right on the way back, in both directions', async () => {
  const { shop, draw } = await aNewOwner();
  draw();
  await toSelling();
  // Counts only tables that aren't archived, because lowering the number archives the surplus.
  const codes = () =>
    shop.db
      .list(floorTables, { archived_at: null })
      .map(({ code }) => code)
      .sort();
  // Each round starts from what the last one left: from 9 to 2 takes seven tables away, and from 2
  // to 4 needs T3 and T4 again although archived ones had those codes.
  for (const [typed, left] of [
    ['9', ['T1', 'T2', 'T3', 'T4', 'T5', 'T6', 'T7', 'T8', 'T9']],
    ['2', ['T1', 'T2']],
    ['4', ['T1', 'T2', 'T3', 'T4']],
  ] as const) {
    await countTables(typed);
    await press('Lanjut');
    await asked('Tamu bayar kapan?');
    // The next page appears without waiting for the tables, so the server may need a moment.
    await waitFor(() => expect(codes()).toEqual(left));
    await press('Kembali');
    await asked('Tamu makan di mana?');
  }
});

test('whoever rents out courts says what is played there, and the rental setup begins with it', async () => {
  const { draw } = await aNewOwner('lapangan');
  draw();
  await asked('Di struk tertulis apa?');
  await press('Lanjut');
  await asked('Lapangan untuk apa?');
  fireEvent.click(await screen.findByText('Futsal'));
  await press('Lanjut');
  // Asks the server for the sport, as the rental setup reads it from there.
  await waitFor(async () => expect(await fetchCourtSport()).toBe('futsal'));
  // When it is open is asked with the prices.
  await asked('Harganya sudah termasuk pajak?');
});

test('an answer that a short break keeps back is shown as unsaved, and sent without a tap', async () => {
  const { shop, draw } = await aNewOwner();
  draw();
  await toSelling();
  await press('Lanjut');
  await asked('Tamu bayar kapan?');
  // No number of times is given, so requests about outlets go unanswered until back() is called.
  const back = server.fail(/outlets/, { dropAnswer: true });
  await press('Lanjut');
  await asked('Buka jam berapa?');
  // The pages go on although nothing can be saved; the notice is the only sign of it.
  await press('Lanjut');
  await screen.findByText(/^Belum tersimpan/);
  // Nothing is pressed after this, so the notice can go away only if the till sends the answers
  // again on its own.
  back();
  await waitFor(() => expect(screen.queryByText(/^Belum tersimpan/)).toBeNull());
  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  expect(outlets[0]).toMatchObject({ opens_at: '08:00', closes_at: '22:00' });
});

test('whoever would rather sell first gets the till, and no tax that nobody chose', async () => {
  const { shop, draw } = await aNewOwner();
  draw();
  await toSelling();
  // Put straight into the team module, as the case leaves the setup before the page for the team.
  addTeamRow('Rani', 'cashier', false);
  // Saving the new person fails once. The owner must be told so, yet the dialog closes all the
  // same and the till is free to sell.
  server.fail('/v1/users', { status: 500 }, { times: 1 });
  await press('Mulai jualan dulu');
  await screen.findByText(/^Orang baru belum tersimpan/);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(isOnboardingPending(shop.owner.user.id)).toBe(false);
  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  // The tax page was never reached, so the rate stays 0.00 and the time of confirmation empty.
  expect(outlets[0]).toMatchObject({ pb1_rate: '0.00', tax_confirmed_at: null });
});

test('the back button goes one page back, and leaves the first one with what has been answered', async () => {
  const { shop, draw } = await aNewOwner();
  draw();
  await toSelling();
  await press('Lanjut');
  await asked('Tamu bayar kapan?');
  await choose('Pesan dulu');
  // The Escape key takes the part of the back button.
  const back = () => act(() => void fireEvent.keyDown(document.body, { key: 'Escape' }));
  back();
  await asked('Tamu makan di mana?');
  back();
  await asked('Di struk tertulis apa?');
  // On the first page there is no page to go back to, so the same key closes the dialog.
  back();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const payMode = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0].pay_mode;
  // The choice was made on a page that was left backwards, without pressing on. It must be saved
  // nevertheless.
  await waitFor(async () => expect(await payMode()).toBe('order_first'));
});

test('whoever comes from the settings for one page is led back there from it', async () => {
  const { shop, draw } = await aNewOwner();
  // Without the mark the setup doesn't open by itself, as for an owner who finished it long ago.
  clearOnboardingPending();
  draw();
  // Resumes the answers first, then picks the page, and only then opens the dialog, so that it
  // comes up on the menu.
  act(() => {
    resumeSetup(shop.owner.user.id);
    goToQuestion('menu');
    openSetup();
  });
  // Going forward and back again must not lose where the visit began: Escape on the menu page
  // closes the setup instead of showing the page before it.
  await press('Nanti saja');
  await asked('Siapa lagi yang jaga kasir?');
  await press('Kembali');
  await asked('Apa saja yang dijual?');
  act(() => void fireEvent.keyDown(document.body, { key: 'Escape' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

// Both rows leave a tax answer unsent. Only the mark that the setup was left tells them apart, and
// it decides whether the answer reaches the server as 10.00 or the rate stays 0.00.
test.each([
  ['is sent where the setup was left without a connection', true, '10.00'],
  ['is forgotten where nobody has left the setup', false, '0.00'],
])('a tax that was unsent when the program ended %s', async (_, isLeft, rate) => {
  const { shop, draw } = await aNewOwner();
  const who = shop.owner.user.id;
  clearOnboardingPending();
  resumeSetup(who);
  answer('tax', { answer: 'added', keepsItems: false });
  if (isLeft) markSetupEnded('exited');
  // Empties the stores of the shop in memory, as a program that has ended would, so what follows
  // has to come from what was kept beyond them.
  emptyStores('shop');

  draw();
  const taxNow = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0].pb1_rate;
  // In the second row the rate is 0.00 from the start, so the check of what is owed is the one
  // that waits for the till to be done.
  await waitFor(async () => expect(await taxNow()).toBe(rate));
  // Somebody may say otherwise from now on.
  await waitFor(() => expect(resumeSetup(who).owed).toEqual([]));
});

test.each([
  ['that is new, which is asked itself', true],
  ['that has long been running', false],
])('what was said of a trial without a connection reaches no other business %s', async (_, isNew) => {
  // Leaves an answer and an ended setup behind for a first shop. The second shop opened below must
  // get neither of them.
  const trial = await aNewOwner();
  resumeSetup(trial.shop.owner.user.id);
  answer('tax', { answer: 'added', keepsItems: false });
  markSetupEnded('exited');
  emptyStores('shop');

  const { shop, draw } = await aNewOwner();
  // A business that has long been running has no pending mark but owes the server an end of its
  // setup, which makes the till send something when it is drawn.
  if (!isNew) {
    clearOnboardingPending();
    markSetupEnded('exited');
  }
  draw();
  if (isNew) await asked('Di struk tertulis apa?');
  // What began to be sent has arrived by then.
  await saveAnswers(saveAnswer);
  await waitFor(() => expect(owedSetupEnd()).toBeNull());
  expect((await shop.owner.get('/v1/outlets')).body.outlets[0]).toMatchObject({
    pb1_rate: '0.00',
    tax_confirmed_at: null,
  });
  // Its owner may be in the middle of its setup on another device.
  expect((await shop.owner.get('/v1/tenant')).body.onboarding_completed_at).toBeNull();
});

test('a tax that was only tapped as the till was locked is forgotten, and a first setup goes on with it', async () => {
  const { shop, draw } = await aNewOwner();
  const who = shop.owner.user.id;
  // Draws the till, taps an answer and unmounts before it is sent, then returns what is still owed
  // on the next resume.
  const tapAndLock = () => {
    const till = draw();
    act(() => {
      resumeSetup(who);
      answer('tax', { answer: 'added', keepsItems: false });
    });
    till.unmount();
    return resumeSetup(who).owed;
  };
  // The same steps run twice and differ only in the pending mark: with it the tax is kept for
  // later, without it the tap is dropped.
  expect(tapAndLock()).toEqual(['tax']);
  clearOnboardingPending();
  expect(tapAndLock()).toEqual([]);
});

test('an administrator puts name and address right, where only the owner may say the tax number', async () => {
  const { shop } = await aNewOwner();
  const npwp = '0123456789012345';
  // The owner stores the number first, so that the administrator later sends one equal to what is
  // already official.
  await saveAnswer('profile', { business: 'Kopi Pagi', address: '', npwp });
  await setSession(anAccount({ ...shop, owner: await shop.staff('admin') }));
  // The new session needs the device paired to the outlet again, and the caches loaded again. The
  // saver compares the number with the receipt settings held there, and with old ones it would
  // take the same number for a new one.
  await pairSelfFromSession(shop.outlet.id);
  await Promise.all([refreshOutletsCache(), refreshReceiptConfig()]);
  // The number is part of the answer as the form would send it. It gets through because the saver
  // leaves an unchanged one out of the request.
  await saveAnswer('profile', { business: 'Kopi Sore', address: 'Jl. Melati 5', npwp });
  expect((await shop.owner.get('/v1/tenant')).body).toMatchObject({ display_name: 'Kopi Sore', npwp });
  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  expect(outlets[0].address_line1).toBe('Jl. Melati 5');
});

test('the day of a bar ends late, until its owner says that it closes in the evening', async () => {
  const { shop } = await aNewOwner('bar');
  // The guess for the day end comes from the usual hours of the type, so these have to be loaded
  // before the first answer.
  await refreshTypeSetups();
  const dayEndIf = async (closes_at: string) => {
    await saveAnswer('hours', { opens_at: '17:00', closes_at });
    return (await shop.owner.get('/v1/outlets')).body.outlets[0].day_end_cutoff_time;
  };
  // The two are awaited in order, and the second starts from what the first has stored. At 20:00
  // the guessed day end is reset to 00:00; at 00:00 the bar is open late again and gets 02:00.
  expect([await dayEndIf('20:00'), await dayEndIf('00:00')]).toEqual(['00:00', '02:00']);
  // What somebody has set in the settings isn't taken back.
  await patchOutlet(shop.outlet.id, { closes_at: '23:59', day_end_cutoff_time: '03:00' });
  // Closing at 23:30 proposes no day end, and 03:00 isn't the one that follows from the hours
  // before, so it stays.
  expect(await dayEndIf('23:30')).toBe('03:00');
});

test('the owner of a barbershop is asked to serve there once, and can add somebody later', async () => {
  const { shop, draw } = await aNewOwner('barbershop', 'service');
  draw();
  // Waits for the dialog before jumping to the page, and for the name field before the case goes
  // on.
  const team = async () => {
    await screen.findByRole('dialog');
    act(() => goToQuestion('team'));
    await screen.findByLabelText('Nama orangnya');
  };
  const finish = async () => {
    await press('Selesai');
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  };
  // Gives null where the switch isn't shown, so one helper serves both for its state and for its
  // absence.
  const serves = () => screen.queryByRole('switch', { name: /^Saya juga melayani/ });
  await team();
  // On without a tap, because nobody serves there yet and the page puts the owner in by itself.
  await waitFor(() => expect(serves()?.getAttribute('aria-checked')).toBe('true'));
  // Nobody takes themselves out of their own business.
  expect(screen.queryByRole('button', { name: /^Hapus / })).toBeNull();
  await finish();

  act(openSetup);
  await team();
  // The owner is among the service staff since the first visit, so the question is not put again.
  await waitFor(() => expect(serves()).toBeNull());
  // Chooses to have no role at the till; the person is then stored as service staff.
  await press('Hanya melayani');
  fireEvent.change(screen.getByLabelText('Nama orangnya'), { target: { value: 'Bagas' } });
  await press('Tambah');
  await finish();
  const names = shop.db.list(serviceStaff).map(({ name }) => name);
  // The first is the owner under whatever name the shop was opened with. Exactly two entries show
  // that the second visit didn't add the owner again.
  expect(names).toEqual([expect.any(String), 'Bagas']);
});

// Two empty hours mean open all day. An empty opening hour beside a closing hour of 20:00 must not
// be read that way.
test.each([
  ['stays open all day', '', 'true'],
  ['is asked as usual where only one hour was ever said', '20:00', 'false'],
])('a place that never closes %s when the setup is gone through again', async (_, closes_at, isAllDay) => {
  const { shop, draw } = await aNewOwner();
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '', closes_at });
  // The outlet was changed behind the back of the till, so its cache has to be loaded again before
  // drawing.
  await refreshOutletsCache();
  draw();
  await screen.findByRole('dialog');
  act(() => goToQuestion('hours'));
  const allDay = await screen.findByRole('switch', { name: /^Buka 24 jam/ });
  expect(allDay.getAttribute('aria-checked')).toBe(isAllDay);
});

test('whoever signed up abroad says whose clock hangs on the wall, and can think again', async () => {
  const { shop, draw } = await aNewOwner();
  draw();
  await screen.findByRole('dialog');
  act(() => goToQuestion('hours'));
  const zone = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0].utc_offset_min;
  // Offsets are minutes from UTC: 540 is nine hours, 480 is eight. The second round goes over the
  // same page again and must replace the zone that the first has already saved.
  for (const [name, offset] of [
    ['WIT', 540],
    ['WITA', 480],
  ] as const) {
    await press(name);
    await press('Lanjut');
    await waitFor(async () => expect(await zone()).toBe(offset));
    await press('Kembali');
  }
  // Begins the setup afresh from what is stored. With the zone said, the page must still ask for
  // the hours but no longer for the zone.
  forgetSetup();
  act(() => resumeSetup(shop.owner.user.id));
  act(() => goToQuestion('hours'));
  await screen.findByRole('switch', { name: /^Buka 24 jam/ });
  expect(screen.queryByText('Zona waktu')).toBeNull();
});

test('a cashier never sees it, nor does the owner once another device has ended it', async () => {
  const { shop, draw } = await aNewOwner();
  const owner = enterAsOwner(anAccount(shop));
  const cashier = draw({ ...owner, role: 'Kasir', staffId: 'rani' });
  // Ends the setup straight on the server, as another device would, while this till still has its
  // pending mark.
  await shop.owner.post('/v1/onboarding/complete', {});
  cashier.unmount();
  draw();
  // The mark has to go once the till has learned of the end; only then does the missing dialog say
  // anything.
  await waitFor(() => expect(isOnboardingPending(shop.owner.user.id)).toBe(false));
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('another answer about taxes counts once it says what becomes of the menu', async () => {
  const { shop, draw } = await aNewOwner();
  // With an item that has a price, a change of the tax answer also raises the question of what its
  // price contains.
  const tea = { kind: 'menu_item', name_localized: { 'id-ID': 'Es Teh' }, unit_price_minor: 20_000 };
  await shop.owner.post('/v1/items', tea);
  // Starts from a menu priced without tax and a confirmed rate of 10.00, so that answering
  // "included" goes against the present rule.
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false });
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { pb1_rate: '10.00', tax_confirmed: true });
  await Promise.all([refreshOutletsCache(), fetchMeAccess(), refreshCatalogCache()]);
  draw();
  await toSelling();
  for (const _ of ['channels', 'pay', 'hours']) await press('Lanjut');
  await choose(/^Sudah termasuk/);
  const all = await screen.findByRole('radio', { name: /^Ya, semua item/ });
  // The second question starts without a choice, so the tax answer alone is not complete.
  expect(all.getAttribute('aria-checked')).toBe('false');
  // Has to stay on the page until both questions are answered, and say so.
  await press('Lanjut');
  await screen.findByText(/^Jawab dulu/);
  fireEvent.click(all);
  await press('Lanjut');
  const rule = async () => (await shop.owner.get('/v1/tenant')).body.item_tax_inclusive_default;
  // Choosing all items turns the rule of the tenant from false to true, which shows that the
  // second answer was saved along with the first.
  await waitFor(async () => expect(await rule()).toBe(true));
});
