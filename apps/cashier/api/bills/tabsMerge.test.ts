/*
 * Merges two open bills on a till that talks to a started test server, with the connection up, cut
 * or failing late. `openTwoBills` gives a test the shop, the till's functions, a way to open the
 * bills and a view of the cached lines. The tests compare that view and the outbox lists after a
 * merge, a refusal or bills shown together.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { aCartLine } from '../../order/cartLine.fixture';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const send = globalThis.fetch;
const server = await startTillServer();
// A test may replace the global fetch, and the next one needs the real one to open its counter.
afterEach(() => {
  vi.stubGlobal('fetch', send);
});

const food = aCartLine({ name: 'Nasi Goreng', price: 60_000 });
const tea = aCartLine({ name: 'Teh', price: 25_000 });

async function openTwoBills() {
  const shop = await openCounter(server);
  const till = { ...(await shop.startSelling()), ...(await import('./tabsMerge')) };
  // Handed out uncalled, so that a test can cut the connection first and have both bills opened
  // without it.
  const open = async () => {
    const { order_id: target } = await till.openBill(shop.paid([food]));
    const { order_id: source } = await till.openBill(shop.paid([tea]));
    return { target, source };
  };
  return {
    shop,
    till,
    open,
    shown: () => till.getCachedActiveTabs(shop.outletId)?.map((tab) => tab.lines.map(({ name }) => name)),
  };
}
const BOTH = [['Nasi Goreng', 'Teh']];

test('two bills that were opened without a connection become one, here at once and there once', async () => {
  const { shop, till, open, shown } = await openTwoBills();
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Network request failed')));
  const { target, source } = await open();
  expect(await till.mergeTabInto(target, source)).toBe('queued');
  expect(shown()).toEqual(BOTH);
  // One Teh comes from the source bill, the other from this round, which is keyed while the merge
  // still waits in the queue.
  await till.addRound(target, shop.paid([tea]));

  vi.stubGlobal('fetch', send);
  await till.drain({ sendWhileOffline: true });
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
  expect(shown()).toEqual([['Nasi Goreng', 'Teh', 'Teh']]);
  await till.fetchActiveTabs(shop.outletId);
  expect(shown()).toEqual([['Nasi Goreng', 'Teh', 'Teh']]);
});

test('a merge whose answer is lost is done once, behind the round that was on its way', async () => {
  const { shop, till, open, shown } = await openTwoBills();
  const { target, source } = await open();
  server.fail(/\/(lines|absorb)$/, { delay: 1_500 }, { times: 2 });
  // Not awaited before the merge: `mergeTabInto` itself waits until the changes under way on
  // either bill have settled.
  const round = till.addRound(source, shop.paid([tea]));
  expect(await till.mergeTabInto(target, source)).toBe('queued');
  await round;
  await till.drain({ sendWhileOffline: true });
  await till.fetchActiveTabs(shop.outletId);
  expect(shown()).toEqual([['Nasi Goreng', 'Teh', 'Teh']]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('when one of them was paid at another till, both stay what they are', async () => {
  const { shop, till, open, shown } = await openTwoBills();
  const { target, source } = await open();
  // Written straight into the server's database, so the till still takes the bill for open and the
  // refusal has to come from the server.
  shop.db.update(orders, source, { status: 'closed' });
  await expect(till.mergeTabInto(target, source)).rejects.toMatchObject({ status: 409 });
  expect(shown()).toEqual([['Nasi Goreng'], ['Teh']]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('who pays for others is asked for all of it, also for bills that wait for the server themselves', async () => {
  const { till, open, shown } = await openTwoBills();
  const { showTogether } = await import('./payTogether');
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Network request failed')));
  const { target, source } = await open();
  const end = showTogether(target, [source]);
  expect(shown()).toEqual(BOTH);
  end();
  await vi.waitFor(() => expect(shown()).toEqual([['Nasi Goreng'], ['Teh']]));
  // The two entries are the openings of the bills: showing them together has queued no write of
  // its own.
  expect(till.getLists().queue).toHaveLength(2);
});
