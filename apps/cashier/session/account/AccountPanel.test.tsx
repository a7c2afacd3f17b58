/*
 * Renders the account panel against one till server, works it by button and field labels, and
 * checks both the texts shown and the rows left in the server's stores. The server is started once
 * and shared by the tests, while openPanel prepares the owner's credentials and a staff session
 * for each. Because the helpers look controls up by their Indonesian wording, a changed
 * translation breaks these tests. After each test the real clock returns and the till is locked.
 */
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { accounts, passwords, pins, tenants } from '../../../server/src/core/identity';
import { codeSentTo } from '../../../server/src/testing/people';
import { getNotifications } from '../../shell/notices/notifications';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { getSession, retireSession } from '../merchantSession';
import { SessionContext } from '../SessionContext';
import { openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { getStaffSession, lockStaff } from '../staffSession';
import { startSessions } from '../startSessions';
import { AccountPanel } from './AccountPanel';
import { VerifyLaterReminder } from './VerifyLaterReminder';

/**
 * The test of a new number types this in its local form, so the constant also shows how the server
 * is expected to store it.
 */
const PHONE = '+628123456789';

/**
 * Awaited at the top of the module, so the server is up before the first test runs. As it is
 * shared, every planned failure below is limited with times: 1.
 */
const server = await startTillServer();
beforeAll(() => {
  startSessions();
});
// The real clock comes back before locking, since one test fakes Date. The returned promise makes
// Vitest wait for the lock.
afterEach(() => {
  vi.useRealTimers();
  return lockStaff();
});

/** Someone works the till whose account is the owner's. */
async function openPanel(who: 'owner' | 'cashier' = 'owner') {
  const { shop, person } = await openShop(server);
  const { id, display_name: name } = shop.owner.user;
  // The PIN goes into the shop's database, the email and password into the server's own store. All
  // three hang on the owner's id.
  shop.db.insert(pins, { id, hash: await server.hasher.pin.hash('2468') });
  const email = `sri-${id}@kedai.test`;
  server.store.server.update(accounts, id, { email });
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash('rahasia-dapur') });
  // The owner signs in as the fixture's person with id, userId and name replaced. The cashier uses
  // that person unchanged.
  if (who === 'owner') await signInWith({ ...person, id, userId: id, name }, '2468');
  else await signInWith(person, '1234');
  const session = getStaffSession()!;
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <AccountPanel />
    </SessionContext>,
  );
  // Locks first, so that a session still open can't pass for a successful sign-in. Null from
  // signInWith means that the PIN was refused.
  const opens = async (pin: string) => {
    await lockStaff();
    return (await signInWith({ ...person, id, userId: id, name }, pin)) !== null;
  };
  // A function rather than a row, so that each call reads what the store holds at that moment, or
  // undefined once the account is gone.
  return { shop, email, opens, account: () => server.store.server.find(accounts, id) };
}

async function press(name: string) {
  // Waits for the button to appear and then to be enabled, because a click on a disabled button
  // would be lost while a request runs.
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  fireEvent.click(button);
}
const write = async (label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });

async function type(digits: string) {
  // Each key is awaited before the next, so the digits reach the entry in order.
  for (const digit of digits) await press(digit);
}

test('an owner whose account sleeps on this till is told so', async () => {
  await openPanel();
  await screen.findByText('Hapus akun');
  // The first panel is unmounted before the session is retired, so what follows is read from a
  // fresh render.
  cleanup();
  await retireSession();
  renderInTill(<AccountPanel />);
  await screen.findByText('Akun Anda belum masuk di perangkat ini');
  expect(screen.queryByText('Hapus akun')).toBeNull();
});

test('an owner whose password was changed on another device can sign in anew, and works on', async () => {
  const { account } = await openPanel();
  await screen.findByText('Hapus akun');
  cleanup();
  const { id, session_version } = account()!;
  // Raising the version by one makes the session that this till holds outdated, as a password
  // change elsewhere would.
  server.store.server.update(accounts, id, { session_version: session_version + 1 });
  renderInTill(<AccountPanel />);
  await screen.findByRole('button', { name: 'Masuk ulang' });
  expect(screen.queryByText('Hapus akun')).toBeNull();
  // Only the account's session has lapsed; the staff session must survive it.
  expect(getStaffSession()).not.toBeNull();
});

test('a cashier sees nothing of the account that the device is signed in with', async () => {
  const { email } = await openPanel('cashier');
  await screen.findByText('PIN kasir');
  // Absence can't be waited for, so this leaves 50 ms in which account details could wrongly turn
  // up before the checks.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(screen.queryByText('Hapus akun')).toBeNull();
  expect(screen.queryByText(email)).toBeNull();
});

test('the password replaces a forgotten PIN, and a lost answer costs no typing', async () => {
  const { opens } = await openPanel();
  await press('Ubah PIN');
  await press('Lupa PIN sekarang?');
  // Goes from the password to saving: eight digits are the new PIN 1357 and its repetition.
  const prove = async (password: string) => {
    await write('Kata sandi', password);
    await press('Lanjut');
    await type('13571357');
    await press('Simpan PIN');
  };
  await prove('tebakan');
  await screen.findByText('Kata sandi saat ini salah.');
  server.fail('/v1/me/cashier-pin', { status: 503 }, { times: 1 });
  await prove('rahasia-dapur');
  await screen.findByText('Untuk ini perlu internet. Periksa koneksi, lalu coba lagi.');
  // Only the button is pressed again: password and digits must have outlived the 503, which was
  // planned for one request.
  await press('Simpan PIN');
  await screen.findByText('PIN baru sudah berlaku');
  // The calls run in order, each locking the till first: the old PIN 2468 must fail, then 1357
  // must open it.
  expect([await opens('2468'), await opens('1357')]).toEqual([false, true]);
});

test('the owner verifies the address, and asks for a new code when five were wrong', async () => {
  const { email, account } = await openPanel();
  renderInTill(<VerifyLaterReminder />);
  await waitFor(() => expect(getNotifications()).toMatchObject([{ title: 'Verifikasi email Anda' }]));
  await press('Verifikasi');
  await screen.findByText(/dikirim ke s•••@kedai.test/);
  const right = codeSentTo(server, email);
  // Picks a code sure to differ from the right one: 111111, or 222222 if 111111 was sent.
  const wrong = right === '111111' ? '222222' : '111111';
  // Runs four times, for tries 1 to 4. Each wrong code empties the field but leaves it there; the
  // fifth, after the loop, removes it.
  for (let tries = 1; tries < 5; tries++) {
    await write('Kode 6 angka', wrong);
    await waitFor(() => expect(screen.getByLabelText('Kode 6 angka')).toHaveProperty('value', ''));
  }
  await write('Kode 6 angka', wrong);
  await waitFor(() => expect(screen.queryByLabelText('Kode 6 angka')).toBeNull());
  await screen.findByText('Pesan ini tidak berlaku lagi. Minta yang baru, ya.');
  await press('Tutup');
  await press('Verifikasi');
  await screen.findByText(/dikirim ke s•••@kedai.test/);
  // Read again from the server, because the code in right belongs to the message that five wrong
  // tries used up.
  await write('Kode 6 angka', codeSentTo(server, email));
  await screen.findByText('Terverifikasi');
  expect(account()?.email_verified_at).not.toBeNull();
  await waitFor(() => expect(getNotifications()).toEqual([]));
});

test('a new number needs the password, and signs nobody out here', async () => {
  const { account } = await openPanel();
  await press('Tambah');
  // Spaces and the leading 0 are typed as people write them; the stored number is expected to be
  // +628123456789.
  await write('Nomor HP baru', '0812 3456 789');
  await write('Kata sandi akun', 'tebakan');
  await press('Kirim kode');
  await screen.findByText('Kata sandi saat ini salah.');
  await write('Kata sandi akun', 'rahasia-dapur');
  // Kept to show at the end that the till holds a different token, not the one it started with.
  const before = await getSession();
  // Bearers tell their age in whole seconds.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 });
  await press('Kirim kode');
  await screen.findByText(/dikirim ke WhatsApp/);
  await write('Kode 6 angka', codeSentTo(server, PHONE));
  await screen.findByText('Nomor HP akun sudah disimpan');
  await screen.findByText('+62 812 3456 789');
  expect(account()?.phone_e164).toBe(PHONE);
  expect((await getSession())?.token).not.toBe(before?.token);
});

test('deleting the account takes a tick, a connection and the password, and leaves the device', async () => {
  const { shop, account } = await openPanel();
  await press('Hapus');
  await screen.findByText('Usaha ini ikut ditutup');
  await press('Lanjut');
  await screen.findByText('Centang dulu bahwa Anda mengerti.');
  fireEvent.click(screen.getByRole('checkbox'));
  await press('Lanjut');
  await write('Kata sandi', 'tebakan');
  await press('Hapus selamanya');
  await screen.findByText('Kata sandi salah. Akun belum dihapus.');

  await write('Kata sandi', 'rahasia-dapur');
  server.fail('/v1/users/me/delete', { status: 503 }, { times: 1 });
  await press('Hapus selamanya');
  await screen.findByText('Untuk ini perlu internet. Periksa koneksi, lalu coba lagi.');
  // A failed request must leave the account in place, so that the same button can be pressed again
  // without retyping.
  expect(account()).toBeDefined();
  await press('Hapus selamanya');
  // Leaving the device follows the server's answer, so the session is polled until it is gone.
  // Only then is the account checked.
  await waitFor(async () => expect(await getSession()).toBeNull());
  expect(account()).toBeUndefined();
  // The business is closed by a suspension date; its row is still there to be read.
  expect(shop.db.get(tenants, shop.tenantId).suspended_at).not.toBeNull();
});

test('an owner is reminded of a number that waits for its proof, and reads what it can’t do yet', async () => {
  const { account } = await openPanel();
  const { id } = account()!;
  // Any value in email_verified_at counts the email as proven here, which leaves the phone number
  // as the one to be reminded of.
  server.store.server.update(accounts, id, { phone_e164: '+6281299900011', email_verified_at: 'then' });
  renderInTill(<VerifyLaterReminder />);
  await waitFor(() => expect(getNotifications()).toMatchObject([{ title: 'Verifikasi nomor HP Anda' }]));
  cleanup();
  // Whoever works here next has no business with it.
  expect(getNotifications()).toEqual([]);
  renderInTill(<AccountPanel />);
  await screen.findByText(/^Verifikasi dulu, supaya/);
});
