/*
 * Steps at the counter that journeys share: ordering and paying through the page, and asking the
 * server directly for what came of it. The direct questions borrow the headers and the outlet from
 * the till's own requests, so `asTill` has to listen before the till first asks for its active
 * orders.
 */
import { randomUUID } from 'node:crypto';
import type { RecentOrderPage } from '@meradin/wire/transactions/recentOrders';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { readText } from '../testing/readText';
import { button } from './startWork';

export async function order(page: Page, ...items: string[]): Promise<void> {
  for (const item of items) {
    // The comma ends the name, so an item whose name merely begins with the same words isn't
    // pressed. The name goes into the pattern as it is, without escaping.
    await button(page, new RegExp(`^${item}, `)).click();
    // What comes in several kinds asks for one.
    if (item !== 'Croissant Mentega') await button(page, /^Tambah Rp/).click();
  }
}

/** Takes 200.000 in cash; answers what the till says then. */
export async function pay(page: Page): Promise<string> {
  await button(page, /^Bayar Rp/).click();
  await page.getByText('200.000', { exact: true }).click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  return readText({ textContent: await page.getByTestId('paid-sale').textContent() });
}

/** Asks the server as this till does. */
export function asTill(page: Page) {
  // Both stay empty until the page has asked for `/v1/orders/active`, and each such request
  // replaces them. The functions below read them when called, so they follow the till when its
  // headers change.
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
    /** Any answer of the server. */
    read: async (path: string) => (await page.request.get(path, { headers })).json(),
    outletId: () => outlet,
    // The header's part before the first space; without a header it is an empty string.
    deviceId: () => headers['x-till']?.split(' ')[0] ?? '',
    /** What each guest got, and what was paid for it. */
    booked: async () =>
      (await recent()).map(({ lines, payments }) => ({
        lines: lines.flatMap((line) => (line.cancelled ? [] : `${line.quantity} ${line.name}`)).sort(),
        paid: payments.map(({ amount }) => amount),
      })),
    /** Another till adds water for 10.000 to the only bill. */
    addWater: async () => {
      const [bill] = await recent();
      // One piece at 10.000 makes a subtotal of 10.000; the total adds a tenth, 1.000, and comes
      // to 11.000.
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
