import { startMidtrans } from '@meradin/server/testing/midtrans';
import type { Page } from 'playwright-core';
import { afterAll, expect } from 'vitest';
import { journey } from './harness';
import { button, startWork } from './startWork';

const midtrans = await startMidtrans();
afterAll(() => midtrans.close());

const TRIAL = 'Percobaan, tidak ada uang masuk';

/** A croissant for a table, whose guest wants to pay by QRIS. */
async function askByCode(page: Page): Promise<void> {
  await button(page, /^Croissant Mentega, /).click();
  await button(page, 'Bayar nanti').click();
  await button(page, 'Meja 5').click();
  await button(page, /^Belum dibayar/).click();
  await button(page, /^Meja 5, /).click();
  await button(page, /^Bayar Rp/).click();
  await page.getByRole('radio', { name: /^QRIS/ }).click();
}
const code = (page: Page) => page.getByRole('img', { name: /^Kode QRIS/ });
const isPaid = (page: Page) => page.getByRole('heading', { name: 'Lunas' }).waitFor();

journey(
  'a guest pays a real code, and the next one pays cash while Midtrans is silent',
  async ({ page, server }) => {
    await startWork(page, server, 'Rani Puspita');
    await askByCode(page);
    await code(page).waitFor();
    expect(await page.getByText(TRIAL).count()).toBe(0);
    midtrans.become('settlement');
    await isPaid(page);
    await button(page, 'Pesanan baru').click();

    await askByCode(page);
    await code(page).waitFor();
    midtrans.mood = 'silent';
    await page.getByText('Status belum terbaca. Dicoba lagi sebentar.').waitFor();
    await page.getByRole('radio', { name: /^Tunai/ }).click();
    await button(page, 'Uang pas').click();
    await button(page, 'Terima pembayaran').click();
    await isPaid(page);
  },
  { midtransAt: midtrans.url },
);

journey('a sample business says that its codes move no money', async ({ page, server }) => {
  await startWork(page, server, 'Rani Puspita');
  await askByCode(page);
  await code(page).waitFor();
  await page.getByText(TRIAL).waitFor();
});
