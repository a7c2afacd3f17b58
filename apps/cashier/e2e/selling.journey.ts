import { expect } from 'vitest';
import { readText } from '../testing/readText';
import { asTill, order, pay } from './counter';
import { journey } from './harness';
import { button, startWork } from './startWork';

const coffees = Array<string>(3).fill('Es Kopi Susu Aren');
const breakfast = { lines: ['1 Croissant Mentega', '3 Es Kopi Susu Aren'], paid: [121_000] };

journey('three iced coffees and a croissant: online, offline and over restarts', async ({ page, server }) => {
  const { booked } = asTill(page);
  await startWork(page, server, 'Rani Puspita');
  await order(page, ...coffees, 'Croissant Mentega');
  expect(await pay(page)).toContain('Rp 79.000');

  // The till dies while the guest still gets the change.
  await page.reload();
  await button(page, /^Croissant Mentega, /).waitFor();
  const pane = { textContent: await page.getByTestId('order-pane').textContent() };
  expect(readText(pane)).toContain('TotalRp 0');

  await page.context().setOffline(true);
  await order(page, ...coffees, 'Croissant Mentega');
  expect(await pay(page)).toContain('OFFLINE-');
  await page.reload();
  await order(page, 'Croissant Mentega');
  await page.context().setOffline(false);
  await expect.poll(booked).toEqual([breakfast, breakfast]);
});

journey('a table orders at two tills, sends a coffee back and pays once', async ({ page, server }) => {
  const { booked, addWater } = asTill(page);
  await startWork(page, server, 'Rani Puspita');
  await order(page, 'Croissant Mentega');
  await button(page, 'Bayar nanti').click();
  await button(page, 'Meja 5').click();

  await button(page, /^Belum dibayar/).click();
  await button(page, /^Meja 5, /).click();
  await order(page, ...coffees, 'Es Kopi Susu Aren');
  await button(page, 'Bayar nanti').click();
  // The next tap belongs to the next guest.
  await button(page, /^Belum dibayar/).click();
  await button(page, /^Meja 5, /).click();
  await button(page, 'Batalkan Es Kopi Susu Aren').click();
  await button(page, 'Permintaan tamu').click();
  await button(page, 'Batalkan 1').click();

  await button(page, 'Bayar Rp 121.000').click();
  await addWater();
  // The till has heard of it, however late the server answers.
  await page.getByText('Air mineral').first().waitFor();
  await page.getByText('200.000', { exact: true }).click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('alert').getByText('Sekarang Rp 132.000').waitFor();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  await expect.poll(booked).toEqual([{ lines: ['1 Air mineral', ...breakfast.lines], paid: [132_000] }]);
});
