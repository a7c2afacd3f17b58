/*
 * Runs openTxFeed against one till server for the whole file, with a new business, session and
 * tenant before each test. A feed reports through a mock, and the tests read the state it told
 * last after sales, refunds and cut connections. Where a read may still be running they wait for
 * that state, because load and catchUp return at once when another read is under way.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { aSale, openTill } from '@meradin/server/testing/bills';
import { beforeEach, expect, test, vi } from 'vitest';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { keepRecentOrders, listRecentOrders } from '../../api/transactions/recentOrders';
import { cutConnection } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { salesQuery } from '../api/salesQuery';
import { type TxPeriod, txPeriodRange } from '../api/txPeriod';
import { openTxFeed, type TxFeedState } from './txFeed';

const server = await startTillServer();
let shop: TestBusiness;
let sell: () => Promise<string>;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  const till = await openTill(shop, 'manager');
  sell = async () => (await till.post('/v1/sales', aSale(shop.outlet.id))).body.order_id;
});

function open(period: TxPeriod = '7d') {
  const tell = vi.fn<(state: TxFeedState) => void>();
  const feed = openTxFeed(shop.outlet.id, txPeriodRange(period, Date.now())!, tell);
  // A state is there from the start, since openTxFeed tells that it is loading before it returns.
  const last = () => tell.mock.lastCall![0];
  return { ...feed, last, ids: () => last().orders?.map(({ id }) => id) };
}

test('misses no sale, also when it is made while the list is read', async () => {
  const first = await sell();
  const feed = open();
  const second = await sell();
  await feed.catchUp();
  const third = await sell();
  // The second call finds the first one reading, so it only marks the list as stale and resolves;
  // the running read then asks for changes once more.
  await Promise.all([feed.catchUp(), feed.catchUp()]);
  await vi.waitFor(() => expect(feed.ids()).toEqual([third, second, first]));
  feed.close();
});

test('knows what went back after a refund', async () => {
  const id = await sell();
  const feed = open();
  // Without this wait catchUp could come during the first read and resolve before the refund is in
  // the told state.
  await vi.waitFor(() => expect(feed.last().fetch.status).toBe('ok'));
  const refund = { client_event_id: 'refund', reason: 'Salah', amount: 8_000 };
  expect((await shop.owner.post(`/v1/orders/${id}/refund`, refund)).status).toBeLessThan(300);
  await feed.catchUp();
  // Merged changes replace only the orders, so the new refund total shows that the whole list was
  // read again.
  expect(feed.last()).toMatchObject({
    refundsIssued: { amount_minor: 8_000 },
    orders: [{ refund_count: 1 }],
  });
  feed.close();
});

test('says when it knows nothing, and finds out as soon as it can', async () => {
  await sell();
  const mend = cutConnection(server);
  const feed = open();
  await vi.waitFor(() => expect(feed.last()).toMatchObject({ orders: null, fetch: { status: 'error' } }));
  mend();
  // After a failed read catchUp has no list to add changes to, so it reads everything.
  await feed.catchUp();
  expect(feed.last()).toMatchObject({ orders: [{}], error: null });
  feed.close();
});

test('a list that was read ahead in part is shown as a part', async () => {
  for (let sale = 0; sale < 3; sale++) await sell();
  const query = salesQuery(shop.outlet.id, txPeriodRange('today', Date.now())!);
  const [latest] = await listRecentOrders({ outletId: shop.outlet.id, limit: 1 });
  // One of three sales is saved and marked as cut, under the same query that the feed of today
  // looks up.
  keepRecentOrders(query, [latest!], true);
  const mend = cutConnection(server);
  const feed = open('today');
  await vi.waitFor(() => expect(feed.last()).toMatchObject({ truncated: true, fetch: { status: 'error' } }));
  mend();
  await feed.load();
  expect(feed.last()).toMatchObject({ truncated: false, orders: [{}, {}, {}] });
  feed.close();
});

test('without a connection, a week shows at least what is known of today', async () => {
  const id = await sell();
  const today = open('today');
  await vi.waitFor(() => expect(today.ids()).toEqual([id]));
  today.close();
  const mend = cutConnection(server);
  // No list was saved for the week, so the failed read falls back to the sale that today's feed
  // left on the device, and marks it as a part.
  const week = open();
  await vi.waitFor(() => expect(week.ids()).toEqual([id]));
  expect(week.last().truncated).toBe(true);
  week.close();
  mend();
});
