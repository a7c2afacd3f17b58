import { randomUUID } from 'node:crypto';
import type { RecentOrderPage } from '@meradin/wire/transactions/recentOrders';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './harness';
import { button, startWork } from './startWork';

async function order(page: Page, ...items: string[]): Promise<void> {
  for (const item of items) {
    await button(page, new RegExp(`^${item}, `)).click();
    // What comes in several kinds asks for one.
    if (item !== 'Croissant Mentega') await button(page, /^Tambah Rp/).click();
  }
}

/** Takes 200.000 in cash; answers what the till says then. */
async function pay(page: Page): Promise<string> {
  await button(page, /^Bayar Rp/).click();
  await page.getByText('200.000', { exact: true }).click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  return (await page.getByTestId('paid-sale').textContent()) ?? '';
}

/** Asks the server as this till does. */
function asTill(page: Page) {
  let headers: Record<string, string> = {};
  let outlet = '';
  page.on('request', (request) => {
    const { searchParams, pathname } = new URL(request.url());
    if (pathname !== '/v1/orders/active') return;
    headers = request.headers();
    outlet = searchParams.get('outlet_id') ?? '';
  });
  const recent = async () => {
    const answer = await page.request.get(`/v1/orders/recent?outlet_id=${outlet}`, { headers });
    return ((await answer.json()) as RecentOrderPage).orders;
  };
  return {
    /** What each guest got, and what was paid for it. */
    booked: async () =>
      (await recent()).map(({ lines, payments }) => ({
        lines: lines.flatMap((line) => (line.cancelled ? [] : `${line.quantity} ${line.name}`)).sort(),
        paid: payments.map(({ amount }) => amount),
      })),
    /** Another till adds water for 10.000 to the only bill. */
    addWater: async () => {
      const [bill] = await recent();
      const water = {
        item_id: '',
        is_open_item: true,
        open_name: 'Air mineral',
        open_apply_pb1: true,
        quantity: 1,
        unit_price_minor: 10_000,
        line_subtotal: 10_000,
        line_total: 11_000,
      };
      const data = { client_event_id: randomUUID(), lines: [water] };
      const answer = await page.request.post(`/v1/orders/${bill?.id}/lines`, { headers, data });
      expect(answer.ok()).toBe(true);
    },
  };
}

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
  expect(await page.getByTestId('order-pane').textContent()).toContain('TotalRp 0');

  await page.context().setOffline(true);
  await order(page, ...coffees, 'Croissant Mentega');
  expect(await pay(page)).toContain('OFFLINE-');
  await page.reload();
  await order(page, 'Croissant Mentega');
  await page.context().setOffline(false);
  await expect.poll(booked, { timeout: 8_000 }).toEqual([breakfast, breakfast]);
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
  await page.getByText('200.000', { exact: true }).click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('alert').getByText('Sekarang Rp 132.000').waitFor();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  expect(await booked()).toEqual([{ lines: ['1 Air mineral', ...breakfast.lines], paid: [132_000] }]);
});
