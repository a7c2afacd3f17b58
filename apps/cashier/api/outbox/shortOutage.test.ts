import { renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { waitlistEntries } from '../../../server/src/booking/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const send = globalThis.fetch;
const server = await startTillServer();
const ends: (() => void)[] = [];
afterEach(() => {
  for (const end of ends.splice(0)) end();
  vi.stubGlobal('fetch', send);
});

const lose = () => vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
const find = () => vi.stubGlobal('fetch', send);
const linkIs = (up: boolean) => dispatchEvent(new Event(up ? 'online' : 'offline'));
/** For 3 seconds after a return, requests of people go first; the loop's own beat comes every 25. */
const SOON = { timeout: 10_000 };
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A till that sends its queue by itself. */
async function startWhole(
  shop: Awaited<ReturnType<typeof openCounter>>,
  disk?: Iterable<readonly [string, string]>,
) {
  const till = await shop.startSelling(createPowerCutStore(disk));
  const [{ useOutboxDrainLoop }, { bootstrapOnlineStatus }, { callWaitlistGuests }] = await Promise.all([
    import('./useOutboxDrainLoop'),
    import('../online/onlineStatus'),
    import('../booking/waitlist'),
  ]);
  bootstrapOnlineStatus();
  const { unmount } = renderHook(() => useOutboxDrainLoop(true));
  ends.push(unmount);
  return { ...till, callWaitlistGuests, end: unmount };
}

test('what was done while the network was gone is at the server right after, once', async () => {
  const shop = await openCounter(server);
  const till = await startWhole(shop);
  const { db, outletId } = shop;
  await till.openBill(shop.paid());
  const orderId = shop.bills()[0]!.id;
  const table = db.insert(floorTables, { outlet_id: outletId, code: '7', cleaning_status: 'clean' });
  const guests = db.insert(waitlistEntries, {
    outlet_id: outletId,
    contact_name: 'Ani',
    party_size: 2,
    customer_id: null,
    status: 'waiting',
    seated_table_id: null,
    called_at: null,
  });

  lose();
  linkIs(false);
  await Promise.all([
    till.addRound(orderId, shop.paid()),
    till.moveOrderTable(orderId, table.id, '7'),
    till.callWaitlistGuests(guests),
  ]);
  await pause(1_000);
  find();
  linkIs(true);

  const arrived = () => [
    shop.linesOf(orderId).length,
    shop.bills()[0]?.table_id,
    db.get(waitlistEntries, guests.id).called_at !== null,
  ];
  await waitFor(() => expect(arrived()).toEqual([2, table.id, true]), SOON);
  await vi.waitFor(() => expect(till.getLists()).toEqual({ queue: [], quarantine: [] }));
});

test('one request that fails doesn’t wait for the next beat', async () => {
  const shop = await openCounter(server);
  const till = await startWhole(shop);
  await till.openBill(shop.paid());
  const orderId = shop.bills()[0]!.id;
  lose();
  await till.addRound(orderId, shop.paid());
  // The queue has tried by then, too.
  await pause(300);
  find();
  await waitFor(() => expect(shop.linesOf(orderId)).toHaveLength(2), SOON);
});

test('a sale that was taken offline is booked soon after the next start, once', async () => {
  const shop = await openCounter(server);
  const till = await startWhole(shop);
  lose();
  linkIs(false);
  await till.submitSale(shop.paid());
  till.end();

  find();
  linkIs(true);
  const next = await startWhole(shop, till.power.disk);
  await waitFor(() => expect(shop.booked()).toHaveLength(1), SOON);
  await vi.waitFor(() => expect(next.getLists()).toEqual({ queue: [], quarantine: [] }));
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [28_000] }]);
});
