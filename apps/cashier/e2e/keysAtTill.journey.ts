/*
 * Brings a low phone to each place of the till that has keys, and names what must be within reach
 * beside them. A place is opened by a list of presses or by a function, and some go on from where
 * the place before has ended, so their order matters. `keyPlaces.ts` reads the names of the places
 * from the text of this file: they have to stay in single quotes, directly followed by a colon and
 * an opening brace. Words after `.tsx` tell two visits to one file apart and are dropped there.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { asRani, goHome, KEYS, keysJourney, leave, outOfReach, press, SHIFT, UPRIGHT } from './lowPhone';
import type { LocalServer } from './openServer';
import { button, enterPin, signIn } from './startWork';

// Nothing to prepare, as the first place signs in itself.
keysJourney('at the gate', async () => {}, {
  'session/gate/PinScreen.tsx': {
    by: async (page, { server }) => {
      await signIn(page, server.owner);
      await press(page, /^Hendra/);
    },
  },
  'session/gate/GatePinResetSheet.tsx': { by: (page) => press(page, 'Lupa PIN?') },
  'shift/open/OpenShiftPhone.tsx': {
    by: async (page, { server }) => {
      await leave(page);
      await press(page, /^Rani/);
      await enterPin(page, server.pinOf('Rani Puspita'));
      await button(page, 'Buka shift').waitFor();
    },
    beside: ['Buka shift'],
  },
});

/** The newest code in the message inbox, where whoever runs the server finds it. */
async function readCode(page: Page, server: LocalServer): Promise<string> {
  // Takes six digits from a paragraph in which no other digit comes before them: `<p>Kode 123456`
  // gives `123456`. Without a match the answer is empty.
  const inbox = await (await page.request.get(server.inbox)).text();
  return /<article>.*?<p>\D*(\d{6})/.exec(inbox)?.[1] ?? '';
}

async function signUp(page: Page, server: LocalServer): Promise<void> {
  await page.setViewportSize(UPRIGHT[1]!);
  await press(page, 'Daftar usaha', 'Kedai kopi', 'Lanjut');
  await page.getByLabel('Nama usaha').fill('Warung Melati');
  await page.getByLabel('Nama Anda').fill('Melati');
  await page.getByLabel('Nomor HP atau email').fill('0812 3456 7890');
  await page.getByLabel('Buat kata sandi').fill('melati wangi');
  // What is missing below the edge comes into sight.
  await press(page, 'Kirim kode');
  // Consent is still missing at the first press, so the page has to move until its box can be
  // reached. It is polled because that takes a moment.
  await expect.poll(() => outOfReach(page, ['Saya setuju'])).toEqual([]);
  await press(page, /^Saya setuju/, 'Kirim kode');
  await page.getByText('Kode 6 angka dikirim').waitFor();
  // The phone's back button corrects the number, and doesn't leave.
  await page.goBack();
  await page.getByLabel('Nomor HP atau email').fill('0812 3456 7891');
  await press(page, 'Kirim kode');
  // The inbox may be read only once the corrected number shows; before that, its newest code could
  // be the one for the first number.
  await page.getByText('7891').waitFor();
  await page.getByLabel('Kode 6 angka').fill(await readCode(page, server));
  // The PIN 2580 and its repetition. Saving is left out, so the keys are still there to be looked
  // at.
  for (const digit of '25802580') await button(page, digit).click();
}

keysJourney('to a new owner who signs up on it', signUp, {
  'session/gate/CreatePinBody.tsx': { by: async () => {}, beside: ['Simpan PIN'] },
});

keysJourney('of an order and its payment', asRani, {
  'till/openItem/OpenItemSheet.tsx': {
    by: async (page) => {
      await page.getByLabel('Cari menu', { exact: true }).fill('croi');
      await press(page, /^Di luar menu/);
    },
    beside: ['Tambah'],
  },
  'kit/pad/PadEntrySheet.tsx': {
    by: [/^Croissant Mentega/, /^Lihat pesanan/, /^Ketik jumlah/],
    beside: ['Lanjut'],
  },
  'till/discount/DiscountKeys.tsx': {
    by: [/^Lihat pesanan/, /^Diskon/, 'Diskon', '5', '000'],
    beside: ['Pakai diskon'],
  },
  'payment/AmountPanel.tsx': {
    by: [/^Lihat pesanan/, /^Bayar Rp/, '5', '0', '000'],
    beside: ['Terima pembayaran', 'Bayar penuh', 'Tunai'],
  },
  'kit/pad/PadEntrySheet.tsx of a tip': {
    by: async (page) => {
      // The question whether that much was meant takes the room of the ready-made amounts, for as long as it stands there.
      await page.setViewportSize({ width: 360, height: 550 });
      // After the 50.000 typed at the place before, `000` makes 50.000.000 and brings up the
      // question. Deleting three digits leads back to 50.000, and the ready-made amounts have to
      // return.
      await press(page, '000', 'Terima pembayaran');
      await page.getByRole('alert').waitFor();
      await press(page, 'Hapus satu angka', 'Hapus satu angka', 'Hapus satu angka');
      await expect.poll(() => outOfReach(page, [...KEYS, 'Uang pas'])).toEqual([]);
      await press(page, 'Tip');
    },
    beside: ['Simpan'],
    isUpright: true,
  },
});

// The manager's PIN has no path of its own: it goes on from the 50.000 typed for cash taken out,
// and so has to come right after that sheet.
keysJourney('of the drawer, with two rows of what the money is for', asRani, {
  'shift/movements/DrawerAmountSheet.tsx': {
    by: [...SHIFT, 'Kas masuk', '5', '000'],
    beside: ['Masukkan', 'Modal pemilik', 'Tambah uang kecil'],
  },
  'shift/movements/ExpenseSheet.tsx': {
    by: [...SHIFT, 'Biaya luar laci', '5', '000'],
    beside: ['Catat biaya', 'Bahan baku', 'Kebersihan'],
  },
  'shift/close/count/CountStep.tsx of a count between': {
    by: [...SHIFT, 'Hitung laci', '5', '000'],
    beside: ['Simpan hitungan'],
  },
  'shift/movements/CashMovementSheet.tsx': {
    by: [...SHIFT, 'Kas keluar', '5', '0', '000', 'Biaya'],
    beside: ['Ambil uang', 'Bahan baku', 'Kebersihan'],
  },
  'session/approval/ManagerPinSheet.tsx': { by: (page) => press(page, 'Bahan baku', /^Ambil uang/) },
});

keysJourney('of a shift that ends', asRani, {
  'shift/close/count/CountStep.tsx': {
    by: [...SHIFT, 'Tutup shift', '5'],
    beside: ['Selesai hitung', '100.000', '50.000'],
  },
  'shift/close/noncash/NoncashStep.tsx': {
    // Leaves the count that was begun and sells by card first, so that the shift has a payment
    // other than cash when it is closed.
    by: async (page) => {
      await goHome(page);
      await press(
        page,
        'Kasir',
        /^Croissant Mentega/,
        /^Lihat pesanan/,
        /^Bayar Rp/,
        /^Kartu/,
        /^Mesin EDC/,
        'Terima pembayaran',
      );
      await press(page, /^Pesanan baru/, ...SHIFT, 'Tutup shift', '5', 'Selesai hitung');
    },
    beside: ['Tutup shift'],
  },
});
