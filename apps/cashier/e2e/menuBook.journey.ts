/*
 * Hands the till to guests as a menu in an iframe and checks how the staff gets it back. In the
 * first journey the book is read offline and left by a long press on the shop's name; in the
 * second, guests order for a table, the page is reloaded, and a PIN leads to their order.
 */
import { expect } from 'vitest';
import { journey } from './harness';
import { button, comeIn, enterPin, startWork } from './startWork';

journey(
  'a guest reads the menu, also without a connection, and only the staff gets back',
  async ({ page, server }) => {
    await comeIn(page, server, 'Hendra Wijaya');
    await button(page, 'Buku menu').click();
    await page.getByRole('dialog').getByRole('button', { name: 'Buku menu' }).click();
    // Cut off before the book is opened, so the menu and its change of language have to work from
    // what the device already holds.
    await page.context().setOffline(true);
    await button(page, 'Buka buku menu').click();
    const book = page.frameLocator('iframe');
    await book.getByRole('button', { name: /Kafe Latte/ }).waitFor();
    await book.getByRole('button', { name: '中文' }).click();
    await book.getByRole('heading', { name: '咖啡' }).waitFor();

    const shop = book.getByRole('button', { name: 'Kopi Serambi' });
    await shop.click();
    await book.getByRole('status').getByText('Kopi Serambi').waitFor();
    // A short tap just shows the shop's name in the status; the book has to stay open.
    expect(await page.locator('iframe').count()).toBe(1);
    await shop.hover();
    // The button stays down until the book is gone, so no length of press is fixed here.
    await page.mouse.down();
    await page.locator('iframe').waitFor({ state: 'detached' });
    await page.mouse.up();
    // Shows that the till behind it takes presses again.
    await button(page, /^Croissant Mentega/).click();
  },
);

journey(
  'guests order on the till; it dies, and only a PIN opens it, at their table',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await button(page, 'Buku menu').click();
    await button(page, 'Tamu pesan sendiri').click();
    await page.getByLabel('Cari meja').fill('5');
    await button(page, 'Serahkan ke tamu').click();
    await page.getByRole('dialog', { name: 'Serahkan ke Meja 5' }).getByText('Serahkan ke tamu').click();
    const book = page.frameLocator('iframe');
    await book.getByRole('button', { name: /^Es Teh Lemon/ }).click();
    await book.getByRole('button', { name: /^Tambah ·/ }).click();
    await book.getByRole('button', { name: 'Tambah: Es Teh Lemon' }).click();
    await book.getByRole('button', { name: /^Donat Gula/ }).click();
    // Two Es Teh Lemon, the second one added by its plus, and one Donat Gula make 3.
    await book.getByRole('button', { name: 'Pesan 3 menu' }).click();
    await book.getByRole('heading', { name: 'Silakan bayar di kasir' }).waitFor();
    // The reload stands for the till dying. The order must outlast it, as the sum is asked for
    // below.
    await page.reload();

    await page.getByText('Kembali dari Meja 5').waitFor();
    await enterPin(page, server.pinOf('Rani'));
    await page.getByRole('heading', { name: /^Meja 5/ }).waitFor();
    await button(page, 'Bayar Rp 53.000').waitFor();
  },
);
