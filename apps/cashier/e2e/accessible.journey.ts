import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { AxeResults } from 'axe-core';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey, sizes } from './harness';
import { button, comeIn, enterPin, signIn } from './startWork';

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');
/** In the dark only the colours are others. */
const RULES = {
  light: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  dark: ['color-contrast'],
};

/** What people who see little, or hear the screen, can't use: each with the screen and the place. */
async function faultsOf(page: Page, screen: string): Promise<string[]> {
  const found: string[] = [];
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    // Colours fade over.
    await page.waitForTimeout(300);
    await page.evaluate(axe);
    const { violations } = await page.evaluate(
      (rules): Promise<AxeResults> =>
        (globalThis as unknown as typeof import('axe-core') & { axe: typeof import('axe-core') }).axe.run({
          runOnly: rules,
        }),
      RULES[colorScheme],
    );
    for (const { id, nodes } of violations)
      found.push(...nodes.map(({ html }) => `${screen}, ${colorScheme}: ${id} ${html.slice(0, 300)}`));
  }
  return found;
}

journey('everybody can read and hear how a sale goes', async ({ page, server }) => {
  const found: string[] = [];
  const look = async (screen: string) => found.push(...(await faultsOf(page, screen)));
  await button(page, 'Masuk').waitFor();
  await look('sign-in');
  await signIn(page, server.owner);
  await button(page, 'Hendra Wijaya').click();
  await look('PIN');
  await enterPin(page, server.pinOf('Hendra'));
  await button(page, /^Croissant Mentega, /).click();
  await look('till');
  await button(page, /^Bayar Rp/).click();
  await page.getByText('200.000', { exact: true }).click();
  await look('shift');
  await button(page, 'Buka shift').click();
  await button(page, 'Uang pas').click();
  await look('payment');
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  await look('paid');
  expect(found).toEqual([]);
});

journey('the keyboard alone sells: the menu is one stop on the way', async ({ page, server }) => {
  await comeIn(page, server, 'Hendra Wijaya');
  const focused = (name: RegExp) => button(page, name).and(page.locator(':focus'));
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  await page.getByLabel('Cari menu').focus();
  await press('Tab', 'Tab', 'End');
  await focused(/^Tambah item/).waitFor();
  await press('Home', 'ArrowDown', 'ArrowUp', 'ArrowRight');
  await focused(/^Es Americano, /).waitFor();
  await press('Tab', 'Shift+Tab');
  await focused(/^Es Americano, /).waitFor();
  await button(page, /^Croissant Mentega, /).focus();
  await press('Enter');
  // Until there is something to pay, the key passes the button by.
  await button(page, 'Bayar Rp 28.500').waitFor();
  for (let tabs = 0; tabs < 14 && (await focused(/^Bayar Rp/).count()) === 0; tabs++) await press('Tab');
  await press('Enter');
  await page.getByText('200.000', { exact: true }).waitFor();
});

journey(
  'a shop without a mouse sells, looks for goods and receives them',
  async ({ page, server }) => {
    const focused = (name: RegExp) => button(page, name).and(page.locator(':focus'));
    /** Answers how many presses of the Tab key it takes. */
    const reach = async (name: RegExp) => {
      let stops = 0;
      for (; stops < 20 && (await focused(name).count()) === 0; stops++) await page.keyboard.press('Tab');
      return stops;
    };
    await signIn(page, server.owner);
    await button(page, 'Lanjut').click();
    await button(page, /^Dewi/).click();
    await enterPin(page, server.pinOf('Dewi Anjani'));
    for (const name of [/^Air Mineral/, /^Teh Melati/, /^Tisu/]) {
      await button(page, name).focus();
      await page.keyboard.press('Enter');
    }
    await page.getByText('3 barang', { exact: true }).waitFor();
    await page.getByLabel('Scan atau cari barang').focus();
    // However long the order is: its lines are one of them, and so is the menu.
    expect(await reach(/^Bayar Rp/)).toBe(8);

    // So low that the last rows aren't drawn yet.
    await page.setViewportSize({ width: 1280, height: 620 });
    await button(page, 'Stok barang').click();
    await button(page, /^Payung Lipat, /).focus();
    await page.keyboard.press('End');
    await focused(/^Tisu, /).waitFor();
    await page.setViewportSize(sizes.tablet);

    await button(page, 'Terima barang').click();
    await button(page, /^Mi Instan, /).click();
    await button(page, /^Diterima, /).focus();
    await page.keyboard.type('24');
    await page.keyboard.press('Tab');
    await page.keyboard.type('7500');
    await button(page, 'Harga beli per pcs, Rp 7.500').waitFor();
    await button(page, 'Diterima, 24 pcs').waitFor();
  },
  { business: 'Toko Serambi' },
);

/** What the rail leads to, by whose work it is: each a journey of its own, since a busy machine needs a while for each. */
const VIEWS = {
  'the cashier’s': ['Denah meja', 'Pesanan berjalan', 'Riwayat transaksi', 'Member dan utang', 'Stok barang'],
  'the owner’s': ['Atur menu', 'Atur promo', 'Ringkasan', 'Semua laporan', 'Pengaturan'],
};

for (const [whose, views] of Object.entries(VIEWS)) {
  journey(`everybody can read and hear ${whose} screens`, async ({ page, server }) => {
    const found: string[] = [];
    await comeIn(page, server, 'Hendra Wijaya');
    for (const name of views) {
      const entry = page.getByRole('navigation').getByRole('button', { name: new RegExp(`^${name}`) });
      await entry.click();
      await page.waitForTimeout(500);
      found.push(...(await faultsOf(page, name)));
    }
    expect(found).toEqual([]);
  });
}
