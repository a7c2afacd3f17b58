/*
 * Runs the reset of a forgotten PIN against a real test server, once with a code sent to the phone
 * and once with the password. The helper first signs in with the old PIN, so that it is cached on
 * the device, and then locks the till and opens the sheet with a new PIN typed. Each test ends by
 * signing in with the new PIN and locking again, which leaves no staff session behind for the
 * next.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { accounts, passwords, pins } from '../../../server/src/core/identity';
import { codeSentTo } from '../../../server/src/testing/people';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { setSession } from '../merchantSession';
import { hasLiveCachedPin } from '../pinCache';
import { anAccount, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { lockStaff } from '../staffSession';
import { GatePinResetSheet } from './GatePinResetSheet';

/**
 * Both tests share this server; openShop gives each its own shop.
 */
const server = await startTillServer();

const PHONE = '+628123456789';

/** The owner has worked here with the PIN 2468, and has forgotten it. */
async function openSheet(account: { phone_e164?: string } = {}) {
  const { shop } = await openShop(server);
  const { id, display_name: name } = shop.owner.user;
  shop.db.insert(pins, { id, hash: await server.hasher.pin.hash('2468') });
  server.store.server.update(accounts, id, account);
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash('rahasia-dapur') });
  // Signs in the way the gate does. It gives null for a PIN that is refused.
  const enter = (pin: string) => signInWith({ id, userId: id, name, outletId: shop.outlet.id }, pin);
  await enter('2468');
  // The cache may be filled only after the sign-in has returned. Without this wait, a later check
  // that it is empty could pass for the wrong reason.
  await waitFor(async () => expect(await hasLiveCachedPin(id)).toBe(true));
  await lockStaff();
  await setSession(anAccount(shop));
  const onClose = vi.fn();
  renderInTill(<GatePinResetSheet ownerId={id} onClose={onClose} />);
  // The new PIN 1357 twice over: four digits to choose it and four to repeat it.
  for (const digit of '13571357') fireEvent.click(screen.getByRole('button', { name: digit }));
  return { id, enter, onClose };
}

const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
const write = async (label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });

test('a code to the owner’s phone makes the new PIN count, and the old one nowhere', async () => {
  const { id, enter, onClose } = await openSheet({ phone_e164: PHONE });
  await screen.findByText(/dikirim ke WhatsApp/);
  // Falls back to 000001 when the real code happens to be 000000, so this try is wrong in every
  // run.
  await write('Kode 6 angka', codeSentTo(server, PHONE) === '000000' ? '000001' : '000000');
  await screen.findByText('Kodenya salah atau sudah tidak berlaku.');
  // One failure only: the right code meets a 503, and the press below then succeeds.
  server.fail('/v1/me/cashier-pin', { status: 503 }, { times: 1 });
  await write('Kode 6 angka', codeSentTo(server, PHONE));
  // Neither the PIN nor the code has to be typed again.
  await screen.findByText(/PIN belum berubah/);
  await press('Simpan PIN baru');
  await screen.findByText('PIN baru sudah berlaku');
  expect(await hasLiveCachedPin(id)).toBe(false);
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  // The calls run in order: the old PIN is refused first, then the new one signs in.
  expect([await enter('2468'), await enter('1357')]).toMatchObject([null, { staffId: id }]);
  await lockStaff();
});

test('an account without a phone proves itself with the password', async () => {
  const { id, enter } = await openSheet();
  await screen.findByText(/belum punya nomor WhatsApp/);
  await write('Kata sandi', 'tebakan');
  await press('Simpan PIN baru');
  await screen.findByText('Kata sandi saat ini salah.');
  await write('Kata sandi', 'rahasia-dapur');
  await press('Simpan PIN baru');
  await screen.findByText('PIN baru sudah berlaku');
  expect(await enter('1357')).toMatchObject({ staffId: id });
  await lockStaff();
});
