import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { journey, type Start, sizes } from './harness';
import { findKeyPlaces } from './keyPlaces';
import type { LocalServer } from './openServer';
import type { Past } from './servers';
import { button, comeIn, enterPin, signIn, startWork } from './startWork';

/** What a browser leaves of a small phone, all of it, and what it leaves of a tall one. */
const UPRIGHT = [
  { width: 360, height: 510 },
  { width: 360, height: 640 },
  { width: 390, height: 720 },
];
const WINDOWS = [...UPRIGHT, { width: 640, height: 330 }];
const KEYS = [...'1234567890'];

/** Those of the names that no finger can press without scrolling. */
const outOfReach = (page: Page, names: readonly string[]) =>
  page.evaluate((wanted) => {
    const isFree = (button: Element) => {
      const { left, width, top, bottom } = button.getBoundingClientRect();
      const at = (y: number) => document.elementFromPoint(left + width / 2, y);
      return [top + 3, bottom - 3].every((y) => button.contains(at(y)));
    };
    const free = [
      ...document.querySelectorAll('button, [role=button], [role=radio], [role=tab], [role=checkbox]'),
    ]
      .filter(isFree)
      .map((each) => each.getAttribute('aria-label') ?? each.textContent ?? '');
    return wanted.filter((name) => !free.some((label) => label.startsWith(name)));
  }, names);

/** In each window all keys, the button below them, and a name of each row that stands beside them. */
async function expectKeys(page: Page, what: string, { beside = [], isUpright }: KeyPlace): Promise<void> {
  await button(page, '0').waitFor();
  for (const window of isUpright ? UPRIGHT : WINDOWS) {
    await page.setViewportSize(window);
    // The sheet takes a moment to fit into the next window.
    const hidden = () => outOfReach(page, [...KEYS, ...beside]);
    await expect.poll(hidden, { message: `${what} at ${window.width} × ${window.height}` }).toEqual([]);
  }
  await page.setViewportSize(WINDOWS[0]!);
}

type Name = string | RegExp;

/** What opened last lies last in the page. */
async function press(page: Page, ...names: Name[]): Promise<void> {
  for (const name of names) {
    const [first, ...others] = (['button', 'tab', 'radio', 'checkbox'] as const).map((role) =>
      page.getByRole(role, { name, exact: true }),
    );
    await others
      .reduce((found, other) => found.or(other), first!)
      .filter({ visible: true })
      .last()
      .click();
  }
}

const leave = (page: Page) => page.keyboard.press('Escape');

/** Out of all sheets and pages, to where the tabs begin. */
async function goHome(page: Page): Promise<void> {
  const back = page.getByRole('button', { name: /^Kembali/ }).filter({ visible: true });
  const sheet = page.getByRole('dialog').filter({ visible: true });
  await expect
    .poll(
      async () => {
        if (await sheet.count()) await leave(page);
        // It may have gone by itself meanwhile.
        else if (await back.count())
          await back
            .last()
            .click({ timeout: 1000 })
            .catch(() => undefined);
        return (await sheet.count()) + (await back.count());
      },
      { interval: 200 },
    )
    .toBe(0);
}

interface KeyPlace {
  /** What is pressed one after the other from the first page on; without it, all that is done there. */
  by: Name[] | ((page: Page, start: Start) => Promise<void>);
  /** What has to be pressed beside the keys. */
  beside?: string[];
  /** Turned on its side, the phone closes it. */
  isUpright?: boolean;
}

const opened = new Set<string>();

/** One line for each place with keys, by the file in which they meet their frame. */
function keysJourney(
  name: string,
  begin: (page: Page, server: LocalServer) => Promise<void>,
  places: Record<string, KeyPlace>,
  business?: string,
  past?: readonly Past[],
): void {
  for (const file of Object.keys(places)) opened.add(file.replace(/ .*/, ''));
  journey(
    `a low phone shows all keys ${name}`,
    async (start) => {
      const { page, server } = start;
      await begin(page, server);
      for (const [file, place] of Object.entries(places)) {
        const { by } = place;
        if (typeof by === 'function') await by(page, start);
        else {
          await goHome(page);
          await press(page, ...by);
        }
        await expectKeys(page, file, place);
      }
    },
    { size: 'phone', business, past },
  );
}

const asRani = (page: Page, server: LocalServer) => startWork(page, server, 'Rani Puspita');
const SHIFT = ['Lainnya', /^Shift/];
const SETTINGS = ['Lainnya', /^Pengaturan/];
const STOCK = ['Lainnya', /^Stok/];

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
  await expect.poll(() => outOfReach(page, ['Saya setuju'])).toEqual([]);
  await press(page, /^Saya setuju/, 'Kirim kode');
  await page.getByText('Kode 6 angka dikirim').waitFor();
  // The phone's back button corrects the number, and doesn't leave.
  await page.goBack();
  await page.getByLabel('Nomor HP atau email').fill('0812 3456 7891');
  await press(page, 'Kirim kode');
  await page.getByText('7891').waitFor();
  await page.getByLabel('Kode 6 angka').fill(await readCode(page, server));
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
    beside: ['Simpan'],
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

keysJourney('of the drawer, with two rows of what the money is for', asRani, {
  'shift/movements/DrawerAmountSheet.tsx': {
    by: [...SHIFT, 'Kas masuk', '5', '000'],
    beside: ['Masukkan', 'Modal pemilik', 'Tambah uang kecil'],
  },
  'shift/movements/ExpenseSheet.tsx': {
    by: [...SHIFT, 'Catat biaya', '5', '000'],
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

keysJourney('of the stock', (page, server) => comeIn(page, server, 'Hendra Wijaya'), {
  'stock/count/CountPad.tsx': {
    by: [...STOCK, 'Opname', /^Semua barang/, /^Croissant Mentega/],
    beside: ['Lewati'],
  },
  'stock/receive/ReceivePad.tsx': {
    by: [...STOCK, 'Terima barang', /^Susu UHT/, '2'],
    beside: ['Selesai'],
  },
  'stock/deliveries/DeliveryPad.tsx': {
    by: async (page) => {
      await press(page, 'Selesai', /^Terima 1 barang/);
      await goHome(page);
      await press(page, ...STOCK, 'Barang masuk', /^Susu UHT/);
    },
  },
  // What was typed stays there, and would be asked for on the way out.
  'stock/StockPad.tsx': { by: [...STOCK, /^Susu Oat/, '5'], beside: ['Simpan', 'Hitung'] },
});

keysJourney('of people and their PINs', (page, server) => comeIn(page, server, 'Hendra Wijaya'), {
  'session/account/ChangePinSheet.tsx': {
    by: ['Lainnya', /^Hendra Wijaya/, 'Ubah PIN saya'],
    beside: ['Batal'],
  },
  'shift/open/RunningShiftForm.tsx': {
    by: async (page, { openTill, server }) => {
      await startWork(await openTill({}), server, 'Rani Puspita');
      await goHome(page);
      await press(page, ...SHIFT, 'Gabung atau ambil alih', 'Ambil alih', '5');
    },
    beside: ['Ambil alih'],
  },
  'team/ResetPinSheet.tsx': {
    by: [...SETTINGS, /^Tim/, 'Buka Rani Puspita', 'Buat PIN baru'],
    beside: ['Simpan'],
  },
  'team/AddPersonSheet.tsx': {
    by: async (page) => {
      await goHome(page);
      await press(page, ...SETTINGS, /^Tim/, 'Tambah orang');
      await page.getByRole('textbox', { name: 'Nama', exact: true }).last().fill('Tono');
      await press(page, 'Lanjut ke PIN');
    },
    beside: ['Simpan'],
  },
  'kit/pad/PadEntrySheet.tsx with amounts': {
    by: ['Lainnya', /^Member/, /^Ayu Wulandari/, 'Isi saldo', '5', '0', '000'],
    beside: ['Lanjut bayar'],
  },
});

keysJourney(
  'of goods that are made or go bad, and of people’s hours',
  (page, server) => comeIn(page, server, 'Hendra Wijaya'),
  {
    'stock/production/ProductionPad.tsx': {
      by: [...STOCK, 'Produksi', /^Gula Aren Cair/, '5'],
      beside: ['Catat'],
    },
    'stock/expiry/WriteOffPad.tsx': {
      by: [...STOCK, 'Kedaluwarsa', /^Keju Cheddar/, '1'],
      beside: ['Buang'],
    },
    'hr/office/SettlePane.tsx': { by: [...SETTINGS, /^Absensi/, /lupa absen pulang/] },
    'hr/office/PunchForm.tsx': {
      by: async (page) => {
        await goHome(page);
        await press(page, ...SETTINGS, /^Absensi/, /^Dimas Aryo/);
        // Today stands first, and in sight: a list that still scrolls takes no press.
        await page.setViewportSize(sizes.phone);
        await button(page, /^(Sen|Sel|Rab|Kam|Jum|Sab|Min) \d/).click();
        await press(page, 'Tambah absen');
      },
    },
  },
  undefined,
  ['hours', 'deliveries'],
);

keysJourney(
  'of a weight',
  (page, server) => startWork(page, server, 'Nita Lestari'),
  { 'till/line/KgSheet.tsx': { by: [/^Cuci Setrika/, '3'], beside: ['Tambah'] } },
  'Cuci Melati',
);

keysJourney(
  'of a game',
  async (page, server) => {
    await comeIn(page, server, 'Tigor Siregar');
    await press(page, ...SHIFT, 'Buka shift', '200.000', 'Buka shift');
    await button(page, /^Tigor, sejak/).waitFor();
  },
  {
    'rental/unit/pages/TimePage.tsx': {
      by: async (page) => {
        await press(page, 'Meja', /^Meja 2/, /^Mulai/);
        await press(page, /^Meja 2/, 'Tambah waktu', 'Menit lain');
      },
    },
    'rental/unit/pages/FinePage.tsx': {
      by: async (page) => {
        await press(page, /^Kembali ke/, 'Lainnya', 'Denda', 'Denda', '5', '000');
      },
      beside: ['Simpan'],
    },
    'rental/unit/pages/DiscountPage.tsx': {
      by: async (page) => {
        await leave(page);
        await press(page, /^Kembali ke/, 'Diskon sewa', 'Jumlah lain', '5', '000');
      },
      beside: ['Simpan'],
    },
  },
  'Senja Biliar & Karaoke',
);

keysJourney(
  'of goods by weight, and of a deposit',
  async (page, server) => {
    await signIn(page, server.owner);
    await press(page, 'Lanjut', /^Ratna/);
    await enterPin(page, server.pinOf('Ratna Sari'));
    await press(page, '200.000', 'Buka shift');
  },
  {
    'till/line/WeightSheet.tsx': { by: [/^Beras Curah/], beside: ['Tambah'] },
    'preorder/visit/AheadSheet.tsx': {
      by: async (page) => {
        await goHome(page);
        await press(page, /^Jus Jeruk/, /^Lihat belanjaan/, /^Ubah Jus/, 'Jadikan pre-order', /^Siap /);
        await press(page, /^Bayar Rp/, 'DP', /^DP Rp/);
      },
      beside: ['Simpan'],
    },
  },
  'Toko Serambi',
);

/** What leads there is rare: only the gallery shows the first two, and the last one asks what becomes of refused sales. */
const RARE = [
  'kit/pad/PhonePadField.tsx',
  'kit/pad/StockPadSheet.tsx',
  'session/gate/SignOutBlockedSheet.tsx',
];

test('all keys have a frame, and each place with keys is opened above', () => {
  const { framed, bare } = findKeyPlaces();
  expect(bare).toEqual([]);
  expect(framed).toEqual([...opened, ...RARE].sort());
});

journey(
  'a low phone shows the whole sum that the drawer should hold',
  async ({ page, server }) => {
    await comeIn(page, server, 'Hendra Wijaya');
    await press(page, 'Lainnya', /^Shift/, 'Buka shift', '200.000', 'Buka shift');
    await button(page, /^Hendra, sejak/).waitFor();
    await press(page, 'Lainnya', /^Shift/, 'Tutup shift');
    await page.setViewportSize(WINDOWS[0]!);
    const sum = page.getByText(/^Rp\s*200\.000$/).last();
    await expect.poll(() => sum.evaluate((it) => it.scrollWidth - it.clientWidth)).toBe(0);
  },
  { size: 'phone' },
);

journey(
  'whoever searches the menu can press what was found, above the keyboard and with an order begun',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, /^Croissant Mentega/);
    await page.getByLabel('Cari menu', { exact: true }).click();
    await page.setViewportSize({ width: 390, height: 300 });
    await page.keyboard.type('croi');
    await expect.poll(() => outOfReach(page, ['Croissant Mentega'])).toEqual([]);
    await page.setViewportSize({ width: 390, height: 720 });
    await button(page, /^Lihat pesanan/).waitFor();
  },
  { size: 'phone' },
);

journey(
  'whoever types a name sees it above the keyboard, and the back button goes one step back',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, 'Stok', 'Terima barang');
    const field = page.getByLabel('Cari atau scan barang');
    await field.click();
    // A browser tells of its keyboard only so.
    await page.setViewportSize({ width: 390, height: 240 });
    await button(page, 'Kasir').waitFor({ state: 'hidden' });
    await page.keyboard.type('susu');
    await expect.poll(() => field.inputValue()).toBe('susu');
    await page.setViewportSize({ width: 390, height: 720 });
    await button(page, 'Kasir').waitFor();
    await page.goBack();
    await page.getByLabel('Cari atau scan', { exact: true }).waitFor();
  },
  { size: 'phone' },
);

journey(
  'whose shift it is stands in the header as large as before, once the sale beside it is sent',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await page.setViewportSize(UPRIGHT[1]!);
    const line = page.getByText(/^Rani, sejak/).filter({ visible: true });
    const size = () => line.evaluate((it) => getComputedStyle(it).fontSize);
    const before = await size();
    let letThrough = () => {};
    const isFree = new Promise<void>((done) => (letThrough = done));
    await page.route('**/v1/**', async (route) => {
      if (route.request().method() === 'POST') await isFree;
      await route.continue();
    });
    await press(page, /^Croissant Mentega/, /^Lihat pesanan/, /^Bayar Rp/, 'Uang pas', 'Terima pembayaran');
    await expect.poll(size).not.toBe(before);
    letThrough();
    await button(page, /menunggu dikirim/).waitFor({ state: 'hidden' });
    await expect.poll(size, { timeout: 5_000 }).toBe(before);
  },
  { size: 'phone' },
);
