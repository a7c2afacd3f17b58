import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './harness';
import { button, comeIn, startWork } from './startWork';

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
    const free = [...document.querySelectorAll('button, [role=button], [role=radio], [role=tab]')]
      .filter(isFree)
      .map((each) => each.getAttribute('aria-label') ?? each.textContent ?? '');
    return wanted.filter((name) => !free.some((label) => label.startsWith(name)));
  }, names);

/** In each window all keys, the button below them, and a name of each row that stands beside them. */
const expectKeys = (page: Page, ...names: string[]) => expectKeysIn(WINDOWS, page, names);

async function expectKeysIn(windows: typeof WINDOWS, page: Page, names: string[]): Promise<void> {
  await button(page, '0').waitFor();
  for (const window of windows) {
    await page.setViewportSize(window);
    // The sheet takes a moment to fit into the next window.
    const hidden = () => outOfReach(page, [...KEYS, ...names]);
    await expect.poll(hidden, { message: `${names}, ${window.height}` }).toEqual([]);
  }
  await page.setViewportSize(WINDOWS[0]!);
}

/** What opened last lies last in the page. */
async function press(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await page.getByRole('button', { name, exact: true }).last().click();
}

const leave = (page: Page) => page.keyboard.press('Escape');

journey(
  'a low phone shows all keys of an order and its payment',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await page.getByLabel('Cari menu', { exact: true }).fill('croi');
    await press(page, /^Di luar menu/);
    await expectKeys(page, 'Tambah');
    await leave(page);
    await press(page, /^Croissant Mentega/, /^Lihat pesanan/, /^Ketik jumlah/);
    await expectKeys(page, 'Simpan');
    await leave(page);
    await press(page, /^Diskon/);
    await page.getByRole('tab', { name: 'Diskon' }).click();
    await press(page, '5', '000');
    await expectKeys(page, 'Pakai diskon');
    await leave(page);
    await press(page, /^Bayar Rp/, '5', '0', '000');
    await expectKeys(page, 'Terima pembayaran', 'Bayar penuh', 'Tunai');
    // The question whether that much was meant takes the room of the ready-made amounts, for as long as it stands there.
    await page.setViewportSize({ width: 360, height: 550 });
    await press(page, '000', 'Terima pembayaran');
    await page.getByRole('alert').waitFor();
    await press(page, 'Hapus satu angka', 'Hapus satu angka', 'Hapus satu angka');
    await expect.poll(() => outOfReach(page, [...KEYS, 'Uang pas'])).toEqual([]);
    await press(page, 'Tip');
    await expectKeysIn(UPRIGHT, page, ['Simpan']);
  },
  { size: 'phone' },
);

journey(
  'a low phone shows all keys of the drawer, with two rows of what the money is for',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, 'Lainnya', /^Shift/);
    for (const [sheet, ...names] of [
      ['Kas masuk', 'Masukkan', 'Modal pemilik', 'Tambah uang kecil'],
      ['Catat biaya', 'Catat biaya', 'Bahan baku', 'Kebersihan'],
      ['Hitung laci', 'Simpan hitungan'],
    ] as const) {
      await press(page, sheet, '5', '000');
      await expectKeys(page, ...names);
      await leave(page);
    }
  },
  { size: 'phone' },
);

journey(
  'a low phone shows all keys of the stock, of a manager’s PIN and of the close',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, 'Stok', /^Susu Oat/, '5');
    await expectKeys(page, 'Simpan', 'Hitung');
    await leave(page);
    await press(page, 'Lainnya', /^Shift/);
    await press(page, 'Kas keluar', '5', '0', '000');
    await page.getByRole('radio', { name: 'Biaya' }).click();
    await expectKeys(page, 'Ambil uang', 'Bahan baku', 'Kebersihan');
    await press(page, 'Bahan baku', /^Ambil uang/);
    await expectKeys(page);
    for (const _sheet of ['PIN', 'cash out']) await leave(page);
    await press(page, 'Tutup shift', '5');
    await expectKeys(page, 'Selesai hitung', '100.000', '50.000');
  },
  { size: 'phone' },
);

journey(
  'a low phone shows all keys of a weight',
  async ({ page, server }) => {
    await startWork(page, server, 'Nita Lestari');
    await press(page, /^Cuci Setrika/, '3');
    await expectKeys(page, 'Tambah');
  },
  { size: 'phone', business: 'Cuci Melati' },
);

journey(
  'a low phone shows all keys of a game’s minutes',
  async ({ page, server }) => {
    await startWork(page, server, 'Joko Susilo');
    await press(page, 'Meja', /^Meja 2/, /^Mulai/);
    await press(page, /^Meja 2/, 'Tambah waktu', 'Menit lain');
    await expectKeys(page);
  },
  { size: 'phone', business: 'Senja Biliar & Karaoke' },
);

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
