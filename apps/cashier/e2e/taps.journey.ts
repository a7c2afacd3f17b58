import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { readText } from '../testing/readText';
import { journey } from './harness';
import { button, comeIn, startWork } from './startWork';

/** Presses, and counts the presses of one guest: up to the first one for the next. */
function handOn(page: Page) {
  let taps = 0;
  const tap = async (target: Locator | string | RegExp) => {
    taps++;
    await (typeof target === 'object' && 'click' in target ? target : button(page, target)).click();
  };
  const amount = (figure: string) => tap(page.getByText(figure, { exact: true }).first());
  const counted = () => {
    const before = taps;
    taps = 0;
    return before;
  };
  return { tap, amount, counted };
}

const orderOf = async (page: Page) =>
  readText({ textContent: await page.getByTestId('order-pane').textContent() });

journey('no guest costs the cashier a tap more than they have to', async ({ page, server }) => {
  await startWork(page, server, 'Rani Puspita');
  const { tap, amount, counted } = handOn(page);
  const taps: Record<string, number> = {};

  await tap(/^Donat Gula, /);
  await tap(/^Bayar Rp/);
  await tap('Uang pas');
  await tap('Terima pembayaran');
  taps['a doughnut, exact cash'] = counted();

  // The next guest's first tap ends that sale, and is the first of the new order.
  await tap(/^Es Kopi Susu Aren, /);
  await tap(/^Tambah Rp/);
  await tap(/^Croissant Mentega, /);
  await expect.poll(() => orderOf(page)).not.toContain('Donat');
  await tap(/^Bayar Rp/);
  await amount('100.000');
  await tap('Terima pembayaran');
  taps['coffee and croissant, 100.000'] = counted();

  await tap(/^Croissant Mentega, /);
  // Somebody still counts what the last guest gets back.
  await expect.poll(() => orderOf(page)).toContain('Kembalian pelanggan tadiRp 40.500');
  await tap(/^Bayar Rp/);
  await tap(page.getByRole('radio', { name: /^QRIS/ }));
  await tap(page.getByRole('checkbox'));
  await tap('Terima pembayaran');
  taps['one item, QRIS'] = counted();

  await tap(/^Croissant Mentega, /);
  await tap('Bayar nanti');
  await tap('Meja 5');
  counted();
  await tap(/^Belum dibayar/);
  await tap(/^Meja 5, /);
  await tap(/^Bayar Rp/);
  await tap('Uang pas');
  await tap('Terima pembayaran');
  taps['a table, exact cash'] = counted();

  await tap('Shift ini');
  await tap('Kas keluar');
  await amount('20.000');
  await tap('Es batu');
  await tap(/^Ambil uang/);
  const keys = page.getByRole('dialog').last();
  for (const digit of server.pinOf('Maya')) await tap(keys.getByRole('button', { name: digit, exact: true }));
  await page.getByText('−20.000').waitFor();
  taps['20.000 for ice, with a manager'] = counted();

  expect(taps).toEqual({
    'a doughnut, exact cash': 4,
    'coffee and croissant, 100.000': 6,
    'one item, QRIS': 5,
    'a table, exact cash': 5,
    '20.000 for ice, with a manager': 9,
  });
});

journey('whoever has searched gets the category that they tap', async ({ page, server }) => {
  await startWork(page, server, 'Rani Puspita');
  await page.getByRole('searchbox').click();
  await button(page, 'Roti').click();
  await button(page, /^Es Americano, /).waitFor({ state: 'detached' });
  await button(page, /^Croissant Mentega, /).waitFor();
});

journey('whoever may marks a dish sold out with two taps', async ({ page, server }) => {
  await comeIn(page, server, 'Maya Anggraini');
  await button(page, /^Croissant Mentega, /).click({ delay: 700 });
  await button(page, 'Tandai habis').click();
  await button(page, /^Croissant Mentega, .*Habis/).waitFor();
});

for (const size of ['tablet', 'phone'] as const) {
  const sell = async (page: Page) => {
    await button(page, /^Croissant Mentega, /).click();
    if (size === 'phone') await page.getByText('Lihat pesanan').click();
    await button(page, /^Bayar Rp/).click();
    await button(page, 'Uang pas').dblclick();
    await button(page, 'Terima pembayaran').dblclick();
    await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  };
  journey(
    `a second press on what took the money does nothing else (${size})`,
    async ({ page, server }) => {
      await startWork(page, server, 'Rani Puspita');
      await sell(page);
      await page.waitForTimeout(600);
      await page.getByRole('heading', { name: 'Lunas' }).waitFor();
      await sell(page);
      await button(page, 'Pesanan baru').click();
      expect(await page.getByRole('button', { name: /di pesanan/ }).count()).toBe(0);
    },
    { size },
  );
}
