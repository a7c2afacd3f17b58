/*
 * Runs the order connection against a real test server, from the shared subscription down to the
 * questions that replace a stream. Each test gets a business of its own, and what the till hears
 * is gathered in the events and signals lists. Whatever a test opens or breaks goes into the list
 * of ends, which is run after it, so that no connection or fault reaches the next test.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { startTillServer } from '../../testing/startTillServer';
import { setSessionToken } from '../http/tokens';
import { recordFetchOutcome } from '../online/onlineStatus';
import { setActiveTenant } from '../storage/activeTenant';
import { createOrderChanges } from './orderChanges';
import type { OrderStreamEvent } from './orderStreamEvent';
import { acquireSharedOrderConnection } from './stream';
import { onCatalogStreamSignal, onOrderStreamSignal } from './streamSignals';

const STREAM = '/v1/orders/stream';

const server = await startTillServer();
let shop: TestBusiness;
let events: OrderStreamEvent[];
let signals: string[];
const ends: (() => void)[] = [];

// The session and the tenant must be set before a test listens, since the requests are made in
// their name. Reporting a good fetch puts the till online again after a test that broke the
// network.
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  events = [];
  signals = [];
  // Only signals of this test's outlet count.
  ends.push(onOrderStreamSignal((outletId, { kind }) => outletId === shop.outlet.id && signals.push(kind)));
});
// The ends run while the hurried tick source is still in place, and splice empties the list so
// that none runs again after a later test.
afterEach(() => {
  vi.restoreAllMocks();
  for (const end of ends.splice(0)) end();
  setTickSource(null);
});

const listen = () => {
  const release = acquireSharedOrderConnection(shop.outlet.id, (event) => events.push(event));
  ends.push(release);
  return release;
};
const connected = () => vi.waitFor(() => expect(signals).toContain('connected'));
const topics = () => events.map(({ topic, order_id }) => [topic, order_id]);

async function openBill(): Promise<string> {
  const bill = { client_event_id: crypto.randomUUID(), outlet_id: shop.outlet.id, lines: [] };
  const { status, body } = await shop.owner.post('/v1/orders', bill);
  expect(status).toBe(200);
  return body.order_id;
}
const changeBill = (id: string) => shop.owner.patch(`/v1/orders/${id}/guest-count`, { guest_count: 2 });

/** Lets waits pass so many times as fast. */
function hurry(times: number) {
  // Only waits shrink: at 50 times, the 10 seconds between two polls become 200 milliseconds.
  // Date.now keeps its pace, and clearing a timer stays with the page's own functions.
  setTickSource({
    ...pageTimers,
    setTimeout: (callback, ms) => setTimeout(callback, ms / times),
    setInterval: (callback, ms) => setInterval(callback, ms / times),
  });
}

test('screens of an outlet share one stream, which the last of them ends', async () => {
  const opened = vi.spyOn(XMLHttpRequest.prototype, 'send');
  const aborted = vi.spyOn(XMLHttpRequest.prototype, 'abort');
  const [first, second] = [listen(), listen()];
  await connected();
  const id = await openBill();
  // One bill gives two events because both screens push into the same list.
  await vi.waitFor(() => expect(events).toHaveLength(2));
  expect(events[0]).toMatchObject({ topic: 'order.created', order_id: id });
  expect(signals).toContain('order_changed');

  // The second call of a release must not count: otherwise it would take away the other screen's
  // hold and close the stream under it.
  first();
  first();
  await changeBill(id);
  await vi.waitFor(() => expect(topics().at(-1)).toEqual(['order.updated', id]));
  expect([opened.mock.calls.length, aborted.mock.calls.length]).toEqual([1, 0]);
  // With no holder left, the shared connection closes and aborts its request.
  second();
  expect(aborted).toHaveBeenCalledOnce();
});

// The first two answers are refused as no event stream, and polling starts at once. The third ends
// as "cut": two cuts are followed by another try, and the third one, still without a word, turns
// to polling.
test.each([
  ['a network that lets no stream through', { portal: 200 }],
  ['a server that refuses the stream', { status: 403 }],
  ['a proxy that cuts streams before a word has come', { dropAnswer: true }],
] as const)('asks for changes behind %s', async (_what, fault) => {
  const old = await openBill();
  // So long ago that no clock can take it for a new one.
  shop.db.update(orders, old, { opened_at: new Date(Date.now() - 60_000).toISOString() });
  ends.push(server.fail(STREAM, fault));
  // Slow enough for one question to be answered before the next, also on a busy machine.
  hurry(50);
  // The device's clock is a day ahead.
  const now = Date.now;
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 86_400_000);
  // The questions go through fetch, the stream through XMLHttpRequest, so this spy sees the
  // questions alone.
  const asked = vi.spyOn(globalThis, 'fetch');
  const readMembers = vi.fn();
  ends.push(onCatalogStreamSignal('customers_changed', readMembers));
  listen();
  // With the second question, the first is answered: the till knows where changes begin.
  const questions = () => asked.mock.calls.filter(([url]) => String(url).includes('/v1/orders/recent'));
  await vi.waitFor(() => expect(questions().length).toBeGreaterThan(1));
  // Drops what was told while the starting point was being found, such as the old bill itself.
  events.length = 0;
  await changeBill(old);
  const made = await openBill();
  await vi.waitFor(() => expect(events).toHaveLength(2));
  // Answers are told with the earliest change first. The old bill was opened a minute ago, far
  // beyond the 5 seconds of clock error, so it counts as updated although this till may never have
  // told of it.
  expect(topics()).toEqual([
    ['order.updated', old],
    ['order.created', made],
  ]);
  expect(events[0]?.polled).toBe(true);
  // No stream tells of new members here. Polling starts with a "connected" that is marked as back,
  // which calls the listeners of every catalog kind.
  expect(readMembers).toHaveBeenCalled();
});

test('tells what happened while the stream was away', async () => {
  hurry(5);
  const opened = vi.spyOn(XMLHttpRequest.prototype, 'send');
  const menuRead = vi.fn();
  ends.push(onCatalogStreamSignal('catalog_changed', menuRead));
  listen();
  await connected();
  // The first "connected" of a connection means that nothing was missed.
  expect(menuRead).not.toHaveBeenCalled();
  // Aborting from outside leaves the handlers in place, so it looks like a cut line and a new
  // stream is tried.
  (opened.mock.contexts.at(-1) as XMLHttpRequest).abort();
  const missed = await openBill();
  // What a catch-up finds is told as updated, even a bill made meanwhile: only polling tells of
  // created orders.
  await vi.waitFor(() => expect(topics()).toEqual([['order.updated', missed]]));
  expect(events[0]?.catchup).toBe(true);
  // The menu may have changed as well.
  expect(menuRead).toHaveBeenCalledOnce();
});

test('asks again about the time that an unanswered question was about', async () => {
  const changes = createOrderChanges(shop.outlet.id, (event) => events.push(event));
  // The first question settles from when on changes are wanted.
  await changes.read('catchup');
  const missed = await openBill();
  server.fail('/v1/orders/recent', { status: 503 }, { times: 1 });
  expect([await changes.read('polled'), events]).toEqual([false, []]);
  // The failed question left the starting point where it was, so this one still finds the bill.
  // The next one must not tell it again.
  expect(await changes.read('polled')).toBe(true);
  await changes.read('polled');
  expect(topics()).toEqual([['order.created', missed]]);
});
