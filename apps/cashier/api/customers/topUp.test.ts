/*
 * Checks that a top-up is booked exactly once, or not at all when it is refused. The tests swap
 * the global `fetch` to lose requests or answers, then put the real one back and let the queue
 * send what is left. A till can be started again on the disk of an earlier one, which shows what
 * outlives the end of the program.
 */
import { randomUUID } from 'node:crypto';
import { afterEach, expect, test, vi } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { balanceOf, storedValueSettings } from '../../../server/src/customers/storedValueRows';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

/**
 * Held before any test replaces it, so that a stub can still pass a request on and each test ends
 * with the real one.
 */
const send = globalThis.fetch;
const server = await startTillServer();
afterEach(() => {
  vi.restoreAllMocks();
  vi.stubGlobal('fetch', send);
});

/** A member who hands over 100.000 in cash, for which the business gives 10.000 on top. */
async function openTopUp() {
  const shop = await openCounter(server);
  const { db, tenantId, outletId } = shop;
  db.insert(storedValueSettings, {
    id: tenantId,
    enabled: true,
    min_topup_minor: 10_000,
    max_balance_minor: 500_000,
    bonus_enabled: true,
    tiers: [{ from_minor: 100_000, percent: 10 }],
  });
  const { id } = db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  const start = async (disk?: Parameters<typeof createPowerCutStore>[0]) => ({
    ...(await shop.startSelling(createPowerCutStore(disk))),
    ...(await import('./topUp')),
  });
  return {
    ...shop,
    start,
    topUp: {
      clientEventId: randomUUID(),
      customerId: id,
      customerName: 'Budi',
      body: { outlet_id: outletId, payment: { method: 'cash', amount: 100_000 } },
    },
    // The balance comes first, then the payments: 100,000 with 10 percent on top gives [110_000,
    // 100_000], and a second booking would lengthen the list.
    booked: () => [balanceOf(db, id).face, ...db.list(payments).map(({ amount }) => amount)],
  };
}

test.each([
  ['never reaches the server', false],
  ['is booked without an answer', true],
])('a top-up that %s waits in the queue and is booked once', async (_, arrives) => {
  const { start, topUp, booked, tenantId } = await openTopUp();
  const till = await start();
  // Taken before the spy goes in, so that `late` counts from the real clock even after an earlier
  // call has moved the mocked one.
  const { now } = Date;
  const isAt = vi.spyOn(Date, 'now');
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (arrives) await send(...request);
    // The person at the till has waited long enough.
    const late = now() + 20_000;
    isAt.mockImplementation(() => late);
    throw new TypeError('Failed to fetch');
  });
  expect(await till.topUpBalance(topUp)).toBeNull();
  isAt.mockRestore();
  await till.drain();
  expect(await till.unsentCount()).toBe(1);

  // Another business never sends it, nor does it get lost there.
  vi.stubGlobal('fetch', send);
  till.setActiveTenant('another');
  await till.drain({ sendWhileOffline: true });
  expect(await till.unsentCount()).toBe(1);
  till.setActiveTenant(tenantId);
  await till.drain({ sendWhileOffline: true });
  // In the second case the server had booked the first request already, so the one from the queue
  // must add neither balance nor payment.
  expect([await till.unsentCount(), till.writeRecords(), booked()]).toEqual([0, [], [110_000, 100_000]]);
});

test('a top-up during which the program ends is booked after the next start', async () => {
  const { start, topUp, booked } = await openTopUp();
  const till = await start();
  // This request never settles, which is why the top-up below isn't awaited.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  void till.topUpBalance(topUp);
  // The record is written before the request goes out, and it is all that the next start has to go
  // by.
  await vi.waitFor(() => expect(till.writeRecords()).toHaveLength(1));
  const { disk } = till.power;
  void till.beginSwitchHold(null);

  vi.stubGlobal('fetch', send);
  const next = await start(disk);
  await next.takeUpWrites();
  await next.drain({ sendWhileOffline: true });
  expect([next.writeRecords(), booked()]).toEqual([[], [110_000, 100_000]]);
});

test('nothing is taken when the server refuses, or can’t be asked at all', async () => {
  const { start, topUp, booked } = await openTopUp();
  const till = await start();
  // 1,000 is below the smallest top-up of 10,000, so the server refuses with 422 and the entry
  // isn't queued.
  const little = { ...topUp, body: { ...topUp.body, payment: { method: 'cash', amount: 1_000 } } };
  await expect(till.topUpBalance(little)).rejects.toMatchObject({ status: 422 });
  till.setToken(null);
  await expect(till.topUpBalance(topUp)).rejects.toMatchObject({
    body: { error: 'stored_value_needs_connection' },
  });
  // The balance of 0 stands alone, as there is no payment.
  expect([await till.unsentCount(), till.writeRecords(), booked()]).toEqual([0, [], [0]]);
});
