/*
 * Drives the service queue over HTTP, from joining and calling to the sale that ends the wait,
 * against one server that these tests share. Each test opens a business of its own, so numbers and
 * entries of one don't show up in another. Where days or silence matter, the test fakes the date
 * and moves it by hand.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from '../titipan/laundry.fixture.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// Runs after a failed test too, so a faked date can't leak into the next one. Only Date is ever
// faked here; real timers keep running, and requests with them.
afterEach(() => void vi.useRealTimers());

async function openQueue() {
  const shop = await server.business({ outlet: { vertical: 'service' } });
  const outlet_id = shop.outlet.id;
  const till = await openTill(shop);
  // Each join gets fresh ids, but more is spread last, so a test can send an id again or set
  // joined_at. Only the entry comes back, while tell returns the whole response for its status to
  // be checked.
  const join = async (more: object = {}) => {
    const ids = { id: randomUUID(), client_event_id: randomUUID(), outlet_id };
    return (await till.outbox.post('/v1/service-queue', { ...ids, ...more })).body.entry;
  };
  const tell = (id: string, op: string, body: object = {}) =>
    till.post(`/v1/service-queue/${id}/${op}`, { client_event_id: randomUUID(), ...body });
  const view = async () => (await till.get(`/v1/service-queue?outlet_id=${outlet_id}`)).body;
  return { shop, outlet_id, till, join, tell, view };
}

test('gives numbers by the day of the outlet, after those that tills gave without the server', async () => {
  const { shop, join } = await openQueue();
  // By four in the morning everybody has gone home, which is 21.00 UTC.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-21T12:00:00.000Z') });
  // Flags are spread at the end, so an expectation of just day and number also proves that no flag
  // was set.
  const joined = async (joined_at: string, more: object = {}) => {
    const { business_date, queue_no, flags } = await join({ joined_at, ...more });
    return [business_date, queue_no, ...flags];
  };
  const offline = { queue_no: 7, offline: true };
  expect(await joined('2026-03-20T10:00:00.000Z')).toEqual(['2026-03-20', 1]);
  // 18:59 UTC is 01:59 on the 21st at the outlet, yet still counts to the business day of the
  // 20th.
  expect(await joined('2026-03-20T18:59:00.000Z', offline)).toEqual(['2026-03-20', 7]);
  // Both keep the number that they were told.
  expect(await joined('2026-03-20T18:59:10.000Z', offline)).toEqual(['2026-03-20', 7, 'number_collided']);
  // Online, the next free one is as good.
  expect(await joined('2026-03-20T20:59:30.000Z', { queue_no: 7 })).toEqual(['2026-03-20', 8]);
  // Thirty seconds after the join before it the day has turned, and numbers begin at 1 again.
  expect(await joined('2026-03-20T21:00:00.000Z')).toEqual(['2026-03-21', 1]);

  const path = `/v1/outlets/${shop.outlet.id}/service-queue-settings`;
  expect((await shop.owner.patch(path, { number_start: 50 })).body).toEqual({ number_start: 50 });
  expect(await shop.owner.patch(path, { number_start: 9001 })).toMatchObject({
    status: 422,
    body: { error: 'queue_number_start_invalid' },
  });
  // The new start holds for a day already under way: 1 has been given, and the next is 50 instead
  // of 2. The refused 9001 has changed nothing.
  expect(await joined('2026-03-20T21:01:00.000Z')).toEqual(['2026-03-21', 50]);
});

test('two people can not call the same customer', async () => {
  const { join, tell } = await openQueue();
  const { id } = await join();
  expect((await tell(id, 'call')).body.entry).toMatchObject({ id, status: 'called' });
  // The refusal carries the entry as it stands, so the second caller learns its state without
  // asking again.
  expect(await tell(id, 'call')).toMatchObject({
    status: 409,
    body: { error: 'queue_already_called', entry: { id, status: 'called' } },
  });
});

test('the sale ends their wait, and nothing that comes late takes that back', async () => {
  const { outlet_id, till, join, tell, view } = await openQueue();
  const { id } = await join();
  await tell(id, 'call');
  // Waiting is no way to end a wait, so the request is turned down as malformed, and the sale
  // below still finds the entry.
  expect(await tell(id, 'end', { status: 'waiting' })).toMatchObject({ status: 400 });
  const sale = await till.post('/v1/sales', aSale(outlet_id, { vertical: 'service', queue_entry_id: id }));
  const served = { status: 'served', order_id: sale.body.order_id };
  // None of these is answered with an error: each returns the entry, still served and still tied
  // to the order of the sale. Only end needs a status in its body.
  for (const late of ['call', 'restore', 'end']) {
    const body = late === 'end' ? { status: 'left' } : {};
    expect((await tell(id, late, body)).body.entry).toMatchObject(served);
  }
  expect((await view()).entries).toMatchObject([served]);
});

test('the till that called somebody hears that another one has taken their money, also days later', async () => {
  const { outlet_id, shop, till, join, tell, view } = await openQueue();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T12:00:00.000Z') });
  const [here, elsewhere] = [await join(), await join()];
  await tell(here.id, 'call', { device_id: till.deviceId });
  // The same till sends both calls; what differs is the device_id in the body, and that decides
  // who called.
  await tell(elsewhere.id, 'call', { device_id: shop.device().deviceId });
  vi.setSystemTime(new Date('2026-03-22T12:00:00.000Z'));
  for (const { id: queue_entry_id } of [here, elsewhere]) {
    const paid = { vertical: 'service', queue_entry_id, device_id: till.deviceId } as const;
    await till.post('/v1/sales', aSale(outlet_id, paid));
  }
  // Both sales name this till's device. The entry it called itself is missing from the list, and
  // the one called from the other device is in it, two days after the call.
  expect((await view()).paid_elsewhere.map(({ id }: { id: string }) => id)).toEqual([elsewhere.id]);
});

test('of who left things here and paid for them at another till, no till hears: no ticket of theirs waits', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T05:00:00.000Z') });
  const { outlet, device, till, takeIn, act } = await openLaundry(server);
  const id = randomUUID();
  await till.post('/v1/service-queue', { ...event(), id, outlet_id: outlet.id });
  await till.post(`/v1/service-queue/${id}/call`, { ...event(), device_id: till.deviceId });
  const { order_id } = await takeIn({}, { queue_entry_id: id });
  vi.setSystemTime(Date.now() + 3_600_000);
  // Paid from another device than the one that called, which for a plain sale would put the entry
  // into paid_elsewhere, as in the test before.
  const paid = { ...cash(72_800), device_id: device().deviceId };
  expect((await act(order_id, 'collect', paid)).status).toBe(200);
  const { entries, paid_elsewhere } = (await till.get(`/v1/service-queue?outlet_id=${outlet.id}`)).body;
  expect([entries[0].status, paid_elsewhere]).toEqual(['served', []]);
});

test('whoever waited when the day ended has gone; of whoever was called somebody decides', async () => {
  const { join, tell, view } = await openQueue();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T12:00:00.000Z') });
  const waits = await join();
  const called = await join();
  await tell(called.id, 'call');
  vi.setSystemTime(new Date('2026-03-21T12:00:00.000Z'));
  const fresh = await join();
  // The one who only waited is in neither list, while the one who was called moves to stale_open.
  expect(await view()).toMatchObject({ entries: [{ id: fresh.id }], stale_open: [{ id: called.id }] });
  // Calling doesn't revive the entry. The answer shows it closed, with the end of the day as the
  // reason.
  expect((await tell(waits.id, 'call')).body.entry).toMatchObject({
    status: 'left',
    end_reason: 'day_closed',
  });
  // Brought again by a till that has heard of nothing.
  expect(await join({ id: waits.id })).toMatchObject({ id: waits.id, status: 'left' });
  // A decision is what clears stale_open; the new day alone left the entry there.
  await tell(called.id, 'end', { status: 'no_show' });
  expect((await view()).stale_open).toEqual([]);
});

test('a till tells who serves there, and is forgotten when it falls silent', async () => {
  const { outlet_id, till, view } = await openQueue();
  const person = { staff_id: randomUUID(), since: new Date().toISOString(), est_until: null };
  const told = { outlet_id, device_id: till.deviceId, busy: [person] };
  await till.put('/v1/service-queue/busy', told);
  expect((await view()).busy).toMatchObject([{ ...person, device_id: till.deviceId }]);
  const stranger = await server.business({ outlet: { vertical: 'service' } });
  const theirs = {
    ...told,
    device_id: stranger.device().deviceId,
    busy: [{ ...person, staff_id: outlet_id }],
  };
  // The outlet belongs to another business, so it is reported as not found, and the list checked
  // next still holds just the first person.
  expect((await stranger.owner.put('/v1/service-queue/busy', theirs)).status).toBe(404);
  expect((await view()).busy).toHaveLength(1);
  // 200 seconds without another word from the till are enough for its people to drop off the list.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 200_000 });
  expect((await view()).busy).toEqual([]);
});

test('whoever waits when the queue is switched off is still served', async () => {
  const { shop, outlet_id, join } = await openQueue();
  await join();
  const off = await shop.owner.put(`/v1/outlets/${outlet_id}/modules/antrian`, { enabled: false });
  // Switching off goes through and reports the one entry left open. The count asked for afterwards
  // is still 1, so the switch itself has closed nothing.
  expect(off.body.left_open).toEqual({ antrian: 1 });
  expect((await shop.owner.get(`/v1/outlets/${outlet_id}/modules/antrian/open`)).body.count).toBe(1);
});
