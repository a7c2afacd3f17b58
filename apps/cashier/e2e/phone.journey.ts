/*
 * Guards what is easily lost on a small phone: keys in reach, sums shown whole, fields above the
 * keyboard, and presses that hit what was meant. The first test opens no page; it compares the
 * places with keys found by `findKeyPlaces` with those that journeys open. The others bring the
 * page to one state, often shrink the window, and measure. Most measurements are polled, because
 * the layout takes a moment to settle after a change.
 */
import { expect, test } from 'vitest';
import { journey } from './harness';
import { findKeyPlaces } from './keyPlaces';
import { outOfReach, press, UPRIGHT, WINDOWS } from './lowPhone';
import { button, comeIn, startWork } from './startWork';

/** What leads there is rare: only the gallery shows the first two, and the last one asks what becomes of refused sales. */
const RARE = [
  'kit/pad/PhonePadField.tsx',
  'kit/pad/StockPadSheet.tsx',
  'session/gate/SignOutBlockedSheet.tsx',
];

test('all keys have a frame, and each place with keys is opened in a journey', () => {
  const { framed, bare, opened } = findKeyPlaces();
  expect(bare).toEqual([]);
  // The lists must match entry by entry, so this fails for a place that no journey opens, and also
  // for a rare one that a journey has come to open.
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
    // Text wider than its box makes `scrollWidth` exceed `clientWidth`; a difference of 0 means
    // that no digit is cut off.
    await expect.poll(() => sum.evaluate((it) => it.scrollWidth - it.clientWidth)).toBe(0);
  },
  { size: 'phone' },
);

journey(
  'whoever pays wages on a phone sees whose advance can be kept of them',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, 'Lainnya', /^Shift/, /^Kas keluar/, 'Kasbon', 'Dimas Aryo');
    // Rani asks for the advance, and the digits of Maya's PIN are pressed to let it through.
    await press(page, /^Rp\s100\.000$/, /^Ambil uang/, ...server.pinOf('Maya'));
    await page.getByText('−100.000').waitFor();
    await press(page, /^Biaya luar laci/, 'Gaji');
    // An empty answer means that Dimas can be pressed without scrolling.
    await expect.poll(() => outOfReach(page, ['Dimas Aryo'])).toEqual([]);
  },
  { size: 'phone' },
);

journey(
  'a small phone shows the whole sum that a guest pays, also beside a tip, and the way back from it',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await page.setViewportSize(WINDOWS[1]!);
    await press(page, 'Pilih meja', 'Bawa pulang');
    // A long name, so that the header of the payment has as little room as possible.
    await page.getByLabel('Nama antrean').fill('Ibu Siti Nurhaliza Rahmawati');
    await press(page, 'Simpan');
    await press(page, /^Croissant Mentega/, /^Lihat pesanan/, /^Bayar Rp/);
    const right = button(page, 'Tutup pembayaran').evaluate((it) => it.getBoundingClientRect().right);
    // The button to close must end within the 360 pixels of this window.
    expect(await right).toBeLessThanOrEqual(WINDOWS[1]!.width);
    await press(page, 'Tip', '1', '000', '000', /^Tambah tip/);
    // The tip of 1.000.000 and the croissant together give seven digits, the longest sum here.
    const sum = page.getByText(/^Rp\s*1\.0\d{2}\.\d{3}$/).last();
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
    // The field has the focus before the window shrinks, as with a real keyboard, and the typing
    // goes to it.
    await page.setViewportSize({ width: 390, height: 300 });
    await page.keyboard.type('croi');
    await expect.poll(() => outOfReach(page, ['Croissant Mentega'])).toEqual([]);
    await page.setViewportSize({ width: 390, height: 720 });
    // With the height back, the order begun before the search must still be there.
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
    // The tabs give way while the keyboard is up and come back with the height.
    await button(page, 'Kasir').waitFor({ state: 'hidden' });
    await page.keyboard.type('susu');
    // Would fail if the field had lost the focus when the window shrank.
    await expect.poll(() => field.inputValue()).toBe('susu');
    await page.setViewportSize({ width: 390, height: 720 });
    await button(page, 'Kasir').waitFor();
    await page.goBack();
    // Exact, since the field of the page just left is called 'Cari atau scan barang' and would
    // match too.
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
    // The promise puts its own resolver in place of this empty function at once, so calling
    // `letThrough` later frees the requests held below.
    let letThrough = () => {};
    const isFree = new Promise<void>((done) => (letThrough = done));
    await page.route('**/v1/**', async (route) => {
      // Only what is posted waits; reading goes on as usual.
      if (route.request().method() === 'POST') await isFree;
      await route.continue();
    });
    await press(page, /^Croissant Mentega/, /^Lihat pesanan/, /^Bayar Rp/, 'Uang pas', 'Terima pembayaran');
    // The size has to change while the sale is held back, or finding the old size again at the end
    // would prove nothing.
    await expect.poll(size).not.toBe(before);
    letThrough();
    await button(page, /menunggu dikirim/).waitFor({ state: 'hidden' });
    await expect.poll(size, { timeout: 5_000 }).toBe(before);
  },
  { size: 'phone' },
);

journey(
  'a second press at the same place of a refund takes back no other dish',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await press(page, /^Donat Gula/, /^Croissant Mentega/, /^Lihat pesanan/, /^Bayar Rp/, 'Uang pas');
    await press(page, 'Terima pembayaran', 'Pesanan baru', 'Lainnya', 'Transaksi', /^0\d{3} /, 'Refund');
    const more = button(page, 'Tambah satu');
    // A trial waits until the button can be pressed but does not press it, so the box measured
    // next is that of a button at rest.
    await more.click({ trial: true });
    const { x, y, width, height } = (await more.boundingBox())!;
    // Presses a point and not a button, so the second press meets whatever has moved there
    // meanwhile.
    const pressThere = () => page.mouse.click(x + width / 2, y + height / 2);
    await pressThere();
    await button(page, /^Kembalikan tunai/).waitFor();
    await pressThere();
    // Two dishes were sold. Just one 'Kurangi satu' that can be pressed means that only one of
    // them is being taken back.
    expect(await page.getByRole('button', { name: 'Kurangi satu', disabled: false }).count()).toBe(1);
  },
  { size: 'phone' },
);
