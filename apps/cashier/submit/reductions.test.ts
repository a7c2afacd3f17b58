import { expect, test, vi } from 'vitest';
import { orders } from '../../server/src/bills/rows';
import { aCartLine } from '../order/cartLine.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { startTillServer } from '../testing/startTillServer';
import { openCounter } from './counter.fixture';

const server = await startTillServer();

test('a discount that was on its way when the power failed still reaches the bill', async () => {
  const shop = await openCounter(server);
  const power = createPowerCutStore();
  const first = await shop.startSelling(power);
  const { order_id: orderId } = await first.openBill(shop.paid([aCartLine({ price: 60_000 })]));
  // It never gets as far as the server.
  const send = globalThis.fetch;
  const stuck: typeof send = (url, init) =>
    String(url).endsWith('/reductions') ? new Promise(() => {}) : send(url, init);
  vi.stubGlobal('fetch', stuck);
  const { tellReductions } = await import('./reductions');
  const told = { orderId, discount: { amount: 5_000, reason: 'Tetangga' }, promotions: [], tip: 0 };
  void tellReductions(told).catch(() => undefined);
  await expect.poll(() => first.writeRecords()).toHaveLength(1);

  const till = await shop.startSelling(createPowerCutStore(power.disk));
  await till.takeUpWrites();
  vi.stubGlobal('fetch', send);
  await till.drain({ sendWhileOffline: true });
  expect(shop.db.get(orders, orderId).declared?.manual_discount_gross).toBe(5_000);
  expect([till.writeRecords(), till.getLists()]).toEqual([[], { queue: [], quarantine: [] }]);
});

test('the second word on a discount reaches the other tills at once, though the first is still being sent again', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { order_id: orderId } = await till.openBill(shop.paid([aCartLine({ price: 60_000 })]));
  const { tellReductions } = await import('./reductions');
  server.fail(/reductions$/, { delay: 700 }, { times: 2 });
  const give = (amount: number) =>
    tellReductions({ orderId, discount: { amount, reason: 'Karyawan' }, promotions: [], tip: 0 });
  await give(6_000);
  await new Promise((resolve) => setTimeout(resolve, 400));
  await give(30_000);
  const given = () => shop.db.get(orders, orderId).declared?.manual_discount_gross;
  await expect.poll(given).toBe(30_000);
});
