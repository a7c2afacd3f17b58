/*
 * Drives the sign-in and sign-up screens by their Indonesian labels against a till server that the
 * tests start themselves. Codes are read back with `codeSentTo`, and results are checked on the
 * screen, in the session or in the server's store. All tests share that server and the accounts in
 * it, so `startSignup` makes up a new phone number each time, while phase, draft and session are
 * reset around each test.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts, users } from '../../../server/src/core/identity';
import { outlets } from '../../../server/src/outlet/outlets';
import { codeSentTo } from '../../../server/src/testing/people';
import { currentPhase, setRootState } from '../../shell/boot/rootState';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { clearSession, getSession } from '../merchantSession';
import { LoginScreen } from './LoginScreen';
import { forgetSignupDraft } from './signupDraft';

/**
 * With `codeAfterPassword` a right password doesn't sign anyone in yet; a code is asked for next.
 */
const server = await startTillServer({ settings: { codeAfterPassword: true } });
beforeEach(() => {
  setRootState({ phase: 'out' });
  forgetSignupDraft();
});
afterEach(async () => {
  // Some tests switch the channel to `reverse` or `down`, and the shared server would carry that
  // into the next one.
  server.inbox.whatsApp = 'send';
  await clearSession();
});

/**
 * Waits for the field to appear, so it can be called straight after a press that leads to another
 * step.
 */
const write = async (label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
/**
 * `waitFor` tries again for as long as the callback throws, and then hands on the code that it
 * returned.
 */
const codeArrives = (to: string) => waitFor(() => codeSentTo(server, to));
const isIn = () => waitFor(() => expect(currentPhase()).toBe('in'));

let owners = 0;
/** Fills in the sign-up, up to the code. */
async function startSignup(contact?: string, password = 'rahasia melati', kind = ['Kedai kopi']) {
  // The first call gives +6281234567810, the next one ends in 11. The form gets the local
  // spelling, 081234567810. Where a `contact` is passed, that is typed in instead, and the
  // returned `phone` belongs to nobody.
  const phone = `+62812345678${owners++ + 10}`;
  const form = renderInTill(<LoginScreen opensSignup />);
  for (const choice of kind) fireEvent.click(await screen.findByRole('radio', { name: choice }));
  await press('Lanjut');
  await write('Nama usaha', 'Warung Melati');
  await write('Nama Anda', 'Melati');
  await write('Nomor HP atau email', contact ?? phone.replace('+62', '0'));
  await write('Buat kata sandi', password);
  fireEvent.click(screen.getByRole('checkbox', { name: /^Saya setuju/ }));
  await press('Kirim kode');
  return { phone, ...form };
}

/**
 * Leaves nothing but the account on the server. Without the reset of the phase, a later `isIn`
 * would pass at once, before the test had signed anyone in.
 */
async function anOwner(): Promise<string> {
  const { phone, unmount } = await startSignup();
  await write('Kode 6 angka', await codeArrives(phone));
  await isIn();
  unmount();
  await clearSession();
  setRootState({ phase: 'out' });
  return phone;
}

test('a sign-up whose answer got lost makes one business', async () => {
  // The app can't tell from a lost answer whether the business was made. Pressing again with the
  // same code has to end in one business, not two.
  server.fail('/v1/auth/signup', { dropAnswer: true }, { times: 1 });
  const { phone } = await startSignup();
  const code = await codeArrives(phone);
  await write('Kode 6 angka', code);
  await screen.findByText(/^Tidak tersambung/);
  await press('Buat akun');
  await isIn();
  expect(server.store.locate(users, { phone_e164: phone })).toHaveLength(1);
  expect((await getSession())?.user.displayName).toBe('Melati');
});

test('whoever signs up with a number that has an account is led to the sign-in, with that number', async () => {
  const phone = await anOwner();
  // The code from the first sign-up can still be read for this number. Waiting for a different one
  // makes sure that the new code is typed below.
  const earlier = codeSentTo(server, phone);
  await startSignup(phone, 'sandi yang lain');
  await waitFor(() => expect(codeSentTo(server, phone)).not.toBe(earlier));
  await write('Kode 6 angka', codeSentTo(server, phone));
  await press('Masuk');
  expect(await screen.findByLabelText('Nomor HP atau email')).toHaveProperty('value', phone);
  await screen.findByLabelText('Kata sandi');
});

test('a till that ends while its owner reads the code goes on from there, with the same code', async () => {
  const { phone, unmount } = await startSignup();
  const code = await codeArrives(phone);
  await screen.findByText(/^Kode 6 angka dikirim/);
  unmount();
  // Empties the module cache, so that the imports below start without any memory, as after a
  // restart. What they still know has to come from storage, which is why that is hydrated before
  // the screen is loaded.
  vi.resetModules();
  const { hydrateFastStorage } = await import('../../api/storage/fastStorage');
  await hydrateFastStorage();
  const { LoginScreen: Restarted } = await import('./LoginScreen');
  // Loaded afresh as well, so that it shares its modules with the restarted screen and not with
  // the old one.
  const { renderInTill: render } = await import('../../testing/renderInTill');
  render(<Restarted opensSignup={false} />);
  expect((await screen.findByLabelText<HTMLInputElement>('Nama usaha')).value).toBe('Warung Melati');
  await write('Buat kata sandi', 'rahasia melati');
  fireEvent.click(screen.getByRole('checkbox', { name: /^Saya setuju/ }));
  await press('Lanjut');
  await write('Kode 6 angka', code);
  await waitFor(() => expect(server.store.locate(users, { phone_e164: phone })).toHaveLength(1));
});

test('an address is enough to sign up', async () => {
  await startSignup('melati@warung.test');
  await write('Kode 6 angka', await codeArrives('melati@warung.test'));
  await isIn();
  expect((await getSession())?.user.displayName).toBe('Melati');
});

test('a wrong code can be typed again, and a number without an account can sign up', async () => {
  const phone = '+628999111222';
  renderInTill(<LoginScreen opensSignup={false} />);
  await write('Nomor HP atau email', '0899-9111-222');
  await press('Kirim kode ke WhatsApp');
  const code = await codeArrives(phone);
  // Surely wrong: `111111` steps in if the real code happens to be `000000`.
  await write('Kode 6 angka', code === '000000' ? '111111' : '000000');
  await screen.findByText(/^Kodenya salah/);
  expect(screen.getByLabelText<HTMLInputElement>('Kode 6 angka').value).toBe('');
  // Words around the code, as in a pasted message, mustn't get in the way of its digits.
  await write('Kode 6 angka', `Kode: ${code}`);
  await screen.findByText(/^Belum ada akun/);
  await press('Daftar usaha');
  fireEvent.click(await screen.findByRole('radio', { name: 'Kedai kopi' }));
  await press('Lanjut');
  // The number is carried over just as it was typed, not in its +62 form.
  expect((await screen.findByLabelText<HTMLInputElement>('Nomor HP atau email')).value).toBe('0899-9111-222');
});

test('a place to play opens as a café that rents by the hour', async () => {
  const { phone, unmount } = await startSignup(undefined, undefined, ['Sewa per jam', 'Biliar']);
  await write('Kode 6 angka', await codeArrives(phone));
  await isIn();
  unmount();
  const [business] = server.store.locate(users, { phone_e164: phone });
  const [outlet] = server.store.business(business!).list(outlets);
  expect(outlet?.vertical).toBe('fnb');
  expect(outlet?.business_type).toBe('billiard');
});

test('a code completes a password where the server wants both', async () => {
  const phone = await anOwner();
  renderInTill(<LoginScreen opensSignup={false} />);
  await write('Nomor HP atau email', phone);
  await write('Kata sandi', 'rahasia melati');
  await press('Masuk');
  await screen.findByText(/^Kode 6 angka dikirim/);
  // Needs no waiting: the text above shows only once the server has answered. Read any earlier,
  // this could still be the code from the sign-up.
  await write('Kode 6 angka', codeSentTo(server, phone));
  await isIn();
});

test('a new password is saved only once the message has been seen', async () => {
  const phone = await anOwner();
  server.inbox.whatsApp = 'reverse';
  renderInTill(<LoginScreen opensSignup={false} />);
  await press('Lupa kata sandi?');
  await write('Nomor HP atau email', phone);
  await press('Kirim kode');
  const text = (await screen.findByText(/^Halo Meradin/)).textContent;
  await write('Kata sandi baru', 'melati baru');
  // A typed password alone doesn't bring the button; the message has to arrive first.
  expect(screen.queryByRole('button', { name: 'Simpan kata sandi' })).toBeNull();

  // Plays the person's phone: it sends the server the very text from the screen, from the number
  // of the account.
  const message = new FormData();
  message.set('from', phone);
  message.set('text', text);
  await fetch(server.ownPage('/v1/inbox/received'), { method: 'POST', body: message });
  await screen.findByText('Pesan diterima.');
  await press('Simpan kata sandi');
  await screen.findByText(/^Kata sandi tersimpan/);
  await write('Kata sandi', 'melati baru');
  await press('Masuk');
  // The password was right, and now the code is asked for.
  await screen.findByText('Kirim satu pesan');
});

test('where WhatsApp takes no codes, a number signs in by the address of its account, and nobody signs up with one', async () => {
  const phone = await anOwner();
  const email = 'melati@kedai.test';
  const [account] = server.store.server.list(accounts, { phone_e164: phone });
  // Written straight into the store, since the sign-up gave the account only a phone number.
  server.store.server.update(accounts, account!.id, { email, email_verified_at: 'then' });
  server.inbox.whatsApp = 'down';

  const form = renderInTill(<LoginScreen opensSignup={false} />);
  await write('Nomor HP atau email', phone);
  await press('Kirim kode ke email');
  await write('Kode 6 angka', await codeArrives(email));
  await isIn();
  form.unmount();

  setRootState({ phase: 'out' });
  await startSignup();
  // A newcomer has no account whose address could step in, so the way on leads back to the form,
  // which is still filled in.
  await screen.findByText('Kode lewat WhatsApp tidak bisa sekarang. Pakai email, ya.');
  await press('Pakai alamat email');
  expect(await screen.findByLabelText('Nama usaha')).toHaveProperty('value', 'Warung Melati');
});

test('a code that didn’t go isn’t said to have gone, and can be asked for again at once', async () => {
  // Only the first call fails; after that the spy passes calls on to the real `send`.
  const send = vi.spyOn(server.inbox, 'send').mockRejectedValueOnce(new Error('no connection'));
  const { phone } = await startSignup();
  await screen.findByText('Kode belum terkirim. Coba kirim ulang.');
  expect(screen.queryByText(/dikirim ke/)).toBeNull();
  // Works at once only if no countdown has begun for the code that didn't go.
  await press('Kirim ulang kode');
  await write('Kode 6 angka', await codeArrives(phone));
  await isIn();
  expect(send).toHaveBeenCalledTimes(2);
});
