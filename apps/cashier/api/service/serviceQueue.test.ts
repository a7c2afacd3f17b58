/*
 * Runs a till against a test server that fails on demand, to check queue writes that have to wait
 * on the device. Each test ends with a drain of the outbox and then looks at the server's rows.
 */
import { expect, test } from 'vitest';
import { queueEntries } from '../../../server/src/service/queueRows';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../outbox/shop.fixture';

const server = await startTillServer();

test('whoever the server doesn’t know yet can be called, and an earlier word about them undoes no later one', async () => {
  const shop = await openShop(server);
  const till = await shop.startTill();
  const { callFromQueue, endWait, joinQueue, queueWritesOf, restoreToQueue, ...queue } = await import(
    './serviceQueue'
  );
  const { outletId, db } = shop;
  const view = { entries: [], stale_open: [], number_start: 1, business_date: '2026-03-20' };
  const about = { customer_name: 'Ani', customer_id: null, wanted_staff_id: null, wanted_item_ids: [] };
  const status = () => db.list(queueEntries).map((entry) => entry.status);

  await queue.refreshServiceQueueCache(outletId);
  // With this failing the join stays in the outbox, where queueWritesOf finds the id that the till
  // gave it.
  let stop = server.fail('/v1/service-queue', { status: 500 });
  await joinQueue(outletId, view as never, about);
  const { entryId } = queueWritesOf(outletId).writes[0]!;
  expect(await callFromQueue(outletId, entryId, null)).toEqual({ kind: 'called' });
  stop();
  await till.drain();
  expect(status()).toEqual(['called']);
  // They don't vanish from the till until it reads the queue anew.
  const seen = queue.peekCachedServiceQueue(outletId);
  expect(seen?.entries).toMatchObject([{ id: entryId, status: 'called' }]);

  // Only requests that end in /end fail, so the restore can reach the server before the end does.
  // Sent late, the end must not undo it.
  stop = server.fail(/\/end$/, { status: 500 });
  await endWait(outletId, entryId, 'left');
  await restoreToQueue(outletId, entryId);
  stop();
  await till.drain();
  // Both lists are empty: the late end was neither left waiting nor set aside as refused.
  expect([status(), till.loadLists()]).toEqual([['waiting'], { queue: [], quarantine: [] }]);
});

test('whoever was told a number keeps it, also when the server’s answer with another one got lost', async () => {
  const shop = await openShop(server);
  const till = await shop.startTill();
  const { joinQueue } = await import('./serviceQueue');
  const { outletId, db } = shop;
  const view = { entries: [], stale_open: [], number_start: 1, business_date: '2026-03-20' };
  const join = (customer_name: string) =>
    joinQueue(outletId, view as never, {
      customer_name,
      customer_id: null,
      wanted_staff_id: null,
      wanted_item_ids: [],
    });
  // Both joins start from the same empty view, so the till proposes 1 twice. Bagas is told 2
  // because the server's answer came in time.
  expect([await join('Ani'), await join('Bagas')]).toEqual([1, 2]);

  // The server takes this join, but its answer is lost, so Citra is told the till's own 1. The
  // write sent later from the outbox makes the server keep that number, flagged because Ani has it
  // too.
  server.fail('/v1/service-queue', { dropAnswer: true }, { times: 1 });
  expect(await join('Citra')).toBe(1);
  await till.drain();
  expect(
    db.list(queueEntries).map(({ customer_name, queue_no, flags }) => [customer_name, queue_no, ...flags]),
  ).toEqual([
    ['Ani', 1],
    ['Bagas', 2],
    ['Citra', 1, 'number_collided'],
  ]);
});
