/*
 * Drives the users panel as someone at the till would, by pressing buttons under their Indonesian
 * labels, against a server started for this file. Each test opens its own shop, and checks the
 * outcome on screen, in the shop's database or through the owner's requests. The till's session,
 * PIN cache and queue live outside the components, so several tests unmount, lock or reconnect at
 * the end.
 */
import { randomUUID } from 'node:crypto';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { devices, users } from '../../server/src/core/identity';
import { hearTill } from '../../server/src/core/tillsHeard';
import { outlets } from '../../server/src/outlet/outlets';
import { qrCodes } from '../../server/src/tables/qrCodeRows';
import { getLists } from '../api/outbox/queue/lists';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { listStaff } from '../api/team/staff';
import { hasLiveCachedPin } from '../session/pinCache';
import { SessionContext } from '../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { enterAsOwner, getStaffSession, lockStaff } from '../session/staffSession';
import type { StaffPinSession } from '../session/types';
import { renderInTill } from '../testing/renderInTill';
import { scanCode } from '../testing/scanCode';
import { startTillServer } from '../testing/startTillServer';
import { UsersPanel } from './UsersPanel';

const server = await startTillServer();

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });

/** The team as the owner of a new shop opens it at the till. */
async function openPanel() {
  // Waiting for Sari's row means that the team has loaded before a test presses anything.
  const opened = await openShop(server);
  const session = enterAsOwner(anAccount(opened.shop));
  const { unmount } = renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <UsersPanel />
    </SessionContext>,
  );
  await screen.findByRole('button', { name: 'Buka Sari' });
  return { ...opened, unmount };
}

test('a new cashier signs in with the PIN that the owner is shown', async () => {
  const { shop, unmount } = await openPanel();
  press('Tambah orang');
  type('Nama', 'Budi');
  press('Lanjut ke PIN');
  // The PIN is an image whose label starts with a digit and may have spaces between the digits: a
  // label of "4 8 1 5" gives 4815.
  const pin = screen.getByRole('img', { name: /^\d/ }).getAttribute('aria-label')!.replaceAll(' ', '');
  press('Simpan');
  await screen.findByText('Sudah masuk tim');
  press('Selesai');
  await screen.findByRole('button', { name: 'Buka Budi' });
  const { body } = await shop.owner.get('/v1/users');
  // The id comes from the server's own list, which also proves that Budi got there.
  const { id } = body.users.find(({ display_name }: { display_name: string }) => display_name === 'Budi');
  unmount();
  await signInWith({ id, userId: id, name: 'Budi', outletId: shop.outlet.id }, pin);
  // No role was pressed in the form, so this also pins cashier as the role a new person starts
  // with.
  expect(getStaffSession()).toMatchObject({ staffId: id, roleKey: 'cashier' });
  await lockStaff();
});

test.each([
  ['joins', ['Tambah orang', 'Lanjut ke PIN']],
  ['forgot theirs', ['Buka Sari', 'Buat PIN baru']],
])('a quick second press doesn’t take away the PIN of somebody who %s', async (_, [first, next]) => {
  await openPanel();
  press(first!);
  if (first === 'Tambah orang') type('Nama', 'Budi');
  press(next!);
  // Moves the clock five seconds on and freezes it there, so both taps below fall at the very same
  // instant.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 5_000);
  // A detail of 1 marks a single pointer click; press leaves it at 0, as a click from the keyboard
  // does.
  const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }), { detail: 1 });
  tap('Simpan');
  await screen.findByText(/hanya tampil sekali ini/);
  tap('Selesai');
  // The PIN is shown just once, so the second tap must not have closed the sheet that shows it.
  expect(screen.getByText(/hanya tampil sekali ini/)).toBeTruthy();
});

// The lowercase name is deliberate: "sari" has to be recognised as the Sari who is already in the
// team.
test('whoever is promoted under a name of the team is asked for, and stays that person', async () => {
  const { shop, person } = await openPanel();
  press('Tambah orang');
  type('Nama', 'sari');
  press('Admin');
  type('Nomor HP atau email', 'sari@kedai.test');
  const send = screen.getByRole('button', { name: 'Kirim undangan' });
  // The invitation stays blocked until the question about the same person is answered.
  expect(send.getAttribute('aria-disabled')).toBe('true');
  press('Ya, orang yang sama');
  press('Kirim undangan');
  await screen.findByText('Undangan terkirim');
  // The link finds them by it.
  const { users } = (await shop.owner.get('/v1/users')).body;
  // Looking up the old id shows that the address was added to the existing person instead of a
  // second one.
  expect(users.find(({ id }: { id: string }) => id === person.id).email).toBe('sari@kedai.test');
});

test('a manager whom the owner has moved meanwhile adds people where they work now', async () => {
  const { shop, person } = await openShop(server);
  // The copy leaves out the id, so that the two new outlets don't take over that of the first.
  const { id: _, ...same } = shop.outlet;
  const [there, third] = ['Depok', 'Bekasi'].map((name) => shop.db.insert(outlets, { ...same, name }));
  // The manager starts at the shop's outlet and Depok. After the staff list has been read, the
  // database moves them to Bekasi, so the till's earlier knowledge is out of date when the panel
  // opens.
  const { user } = await shop.staff('manager', { outlet_ids: [shop.outlet.id, there!.id] });
  await refreshOutletsCache();
  const maya = { ...person, id: user.id, userId: user.id };
  const session = (await signInWith(maya, '1234')) as StaffPinSession;
  // Has to come before the move, or there would be no older list for the panel to catch up with.
  await listStaff({ revalidate: true });
  shop.db.update(users, user.id, { outlet_ids: [shop.outlet.id, third!.id] });
  const { unmount } = renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <UsersPanel />
    </SessionContext>,
  );
  await screen.findByRole('button', { name: 'Buka Sari' });
  press('Tambah orang');
  // Bekasi is offered and Depok isn't, so the choice follows the move.
  screen.getByRole('button', { name: 'Bekasi' });
  expect(screen.queryByRole('button', { name: 'Depok' })).toBeNull();
  press('Tutup');
  // The owner lends somebody to this outlet while the list is open.
  const { user: joko } = await shop.staff('cashier', { display_name: 'Joko', outlet_ids: [there!.id] });
  // The signal stands in for the server's stream, and act lets React take in the updates that it
  // sets off.
  act(() => emitStreamSignal(shop.outlet.id, { kind: 'settings_changed' }));
  await screen.findByRole('button', { name: 'Buka Joko' });
  press('Buka Joko');
  // Joko works only in Depok so far, where this manager no longer decides, so the sheet has the
  // note about another outlet.
  screen.getByText(/bekerja di outlet lain/i);
  press('Tutup');
  // With this outlet added, Joko belongs to two places, and a group that names Depok has to appear
  // without reopening the panel.
  shop.db.update(users, joko.id, { outlet_ids: [there!.id, shop.outlet.id] });
  act(() => emitStreamSignal(shop.outlet.id, { kind: 'settings_changed' }));
  await screen.findByRole('group', { name: /Depok/ });
  unmount();
  await lockStaff();
});

test('a reset PIN opens this till no more, though the server hears of it later', async () => {
  const { shop, person, unmount } = await openPanel();
  // Signing in once as Sari puts their PIN in this till's cache; then the owner takes over again.
  await act(async () => {
    await signInWith(person, '1234');
    await lockStaff();
    enterAsOwner(anAccount(shop));
  });
  // Without this the later check for a missing PIN would prove nothing, since it might not have
  // been cached at all.
  await vi.waitFor(async () => expect(await hasLiveCachedPin(person.id)).toBe(true));
  const mend = cutConnection(server);

  press('Buka Sari');
  press('Buat PIN baru');
  const pin = () => screen.getByRole('dialog').textContent;
  const offered = pin();
  // A scanned barcode arrives as digits too, and must not end up in the PIN on offer.
  scanCode('899123456789');
  expect(pin()).toBe(offered);
  press('Simpan');
  await screen.findByText(/Sari bisa memakainya setelah perangkat ini tersambung/);
  // The old PIN is gone from the till although the connection is still cut.
  expect(await hasLiveCachedPin(person.id)).toBe(false);
  // Matching an array also checks its length, so exactly one reset is waiting.
  expect(getLists().queue).toMatchObject([{ kind: 'resetStaffPin', staffId: person.id }]);

  press('Selesai');
  press('Tambah orang');
  type('Nama', 'Budi');
  press('Lanjut ke PIN');
  press('Simpan');
  await screen.findByText(/Budi bisa memakainya/);
  press('Selesai');
  // The new cashier is listed among the unsent people, with role and status joined in one line.
  screen.getByText('Kasir · bisa masuk setelah terkirim');
  mend();
  unmount();
});

test('whoever leaves takes their own devices along, and not the till at which nobody else has come in yet', async () => {
  const { shop, person, unmount } = await openPanel();
  const [phone, till] = [shop.device(), shop.device()];
  // Both devices look alike, phones used by Sari alone, so the sheet offers both for removal.
  for (const { deviceId } of [phone, till]) {
    shop.db.update(devices, deviceId, { people: [person.id], form_factor: 'phone' });
  }
  // Reports three sales for the first device, the 3 that the warning below mentions.
  hearTill(shop.tenantId, `${phone!.deviceId} 3`, new Date().toISOString());
  press('Buka Sari');
  press('Keluarkan dari tim');
  await screen.findByText(/^3 penjualan baru ada di perangkat ini/);
  // The two switches share one name, so the first is taken and turned off, which leaves one device
  // to be removed.
  const [ofTheShop] = await screen.findAllByRole('switch', { name: 'Lepas juga: HP', checked: true });
  fireEvent.click(ofTheShop!);
  press('Keluarkan');
  await waitFor(() => expect(shop.db.get(users, person.id).archived_at).not.toBeNull());
  const removed = [phone, till].filter(({ deviceId }) => shop.db.get(devices, deviceId).removed_at);
  // Counts the removed devices without saying which, as the order of the switches isn't checked.
  expect(removed).toHaveLength(1);
  unmount();
});

test('the codes that somebody orders for guests with end when they leave, unless they are a colleague’s', async () => {
  const { shop, unmount } = await openPanel();
  // Three cases: the exact name, the name within a longer label, and a different name that merely
  // begins with the same letters.
  for (const label of ['Sari', 'Mbak Sari (malam)', 'Sarifah']) {
    await shop.owner.post('/v1/qr-codes', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      mode: 'waiter',
      label,
    });
  }
  await refreshOutletsCache();
  press('Buka Sari');
  press('Keluarkan dari tim');
  // Switched off by hand, so this code is kept as a colleague's.
  fireEvent.click(await screen.findByRole('switch', { name: /Mbak Sari/, checked: true }));
  press('Keluarkan');
  const left = () => shop.db.list(qrCodes, { is_active: true }).map(({ label }) => label);
  // The code labelled Sari ends, and Sarifah stays although nothing was pressed for it.
  await waitFor(() => expect(left()).toEqual(['Mbak Sari (malam)', 'Sarifah']));
  unmount();
});

test('a number that someone else has is refused in plain words', async () => {
  const { shop, unmount } = await openPanel();
  await shop.staff('waiter', { phone_e164: '+6281234567890' });
  press('Buka Sari');
  // The same number as the waiter's in its local form: without the spaces and with +62 for the
  // leading 0, it is +6281234567890.
  type('Nomor HP atau email', '0812 3456 7890');
  press('Simpan');
  await screen.findByText('Nomor HP ini sudah dipakai.');
  unmount();
});

test('a permission is decided with one press, and stays open when it was not saved', async () => {
  const { shop, unmount } = await openPanel();
  press('Buka Sari');
  press('Lihat semua izin Kasir');
  press('Mengembalikan uang: PIN manajer');
  // Makes requests to role-permissions fail with a 500 until mend is called.
  const mend = server.fail(/role-permissions/, { status: 500 });
  fireEvent.click(screen.getByRole('radio', { name: 'Tidak boleh' }));
  await screen.findByRole('alert');
  mend();
  // Pressed again without reopening anything, which works only if the dialog stayed after the
  // failure.
  fireEvent.click(screen.getByRole('radio', { name: 'Tidak boleh' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  screen.getByRole('button', { name: 'Mengembalikan uang: Tidak boleh' });
  const { modes } = (await shop.owner.get('/v1/role-permissions')).body;
  // Read back from the server, not the screen; a refusal that spread to managers would fail here.
  expect(modes['sale.refund'].modes).toMatchObject({ cashier: 'deny', waiter: 'deny', manager: 'allow' });
  unmount();
});
