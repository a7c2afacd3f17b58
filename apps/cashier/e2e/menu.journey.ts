/*
 * Changes the menu on one page and checks that the selling side follows: a new item can be sold at
 * once, and a sold-out one comes back. Both journeys read the result from the button's name, which
 * carries the price, the count in the order and whether the item is sold out.
 */
import { resolve } from 'node:path';
import { journey, sizes } from './harness';
import { button, comeIn } from './startWork';

/**
 * Starts from this file's folder, so it does not matter where the tests are run from.
 */
const photo = resolve(import.meta.dirname, '../../server/src/sample/menuPictures/latte.webp');

journey('an owner adds an item on the phone, and the till sells it', async ({ page, server }) => {
  await comeIn(page, server, 'Hendra Wijaya');
  await page.setViewportSize(sizes.phone);
  await button(page, 'Lainnya').click();
  await page.getByRole('button', { name: /^Menu/ }).click();
  await button(page, 'Tambah item').click();

  const editor = page.getByRole('dialog', { name: 'Ubah item' });
  await editor.getByRole('textbox', { name: 'Nama' }).fill('Kopi Kelapa');
  // The wait has to begin before the press, or the chooser could open unnoticed.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    editor.getByRole('button', { name: 'Foto' }).click(),
  ]);
  await chooser.setFiles(photo);
  await editor.getByRole('button', { name: 'Harga jual' }).click();
  // The keys 2, 7 and 000 make 27.000.
  for (const key of ['2', '7', '000', 'Lanjut']) await button(page, key).click();
  await editor.getByRole('button', { name: 'Tambah item' }).click();
  await editor.getByText('Kopi Kelapa sudah ada di kasir').waitFor();
  await editor.getByRole('button', { name: 'Selesai' }).click();

  await button(page, 'Kasir').click();
  await page.getByLabel('Cari menu').fill('kelapa');
  await page.getByRole('button', { name: 'Kopi Kelapa, Rp 27.000' }).click();
  await page.getByRole('button', { name: 'Kopi Kelapa, Rp 27.000, 1 di pesanan' }).waitFor();
});

journey(
  'a manager marks an item as sold out while guests wait, and puts it back',
  async ({ page, server }) => {
    await comeIn(page, server, 'Maya Anggraini');
    // Held for 900 ms, as a short tap would put the item into the order.
    await button(page, /^Es Teh Lemon, /).click({ delay: 900 });
    await button(page, 'Tandai habis').click();
    await button(page, /^Es Teh Lemon, .*Habis/).click();
    await button(page, 'Jual lagi').click();
    // The pattern ends at the price, so a name that still goes on with 'Habis' does not match.
    await button(page, /^Es Teh Lemon, Rp 18.000$/).waitFor();
  },
);
