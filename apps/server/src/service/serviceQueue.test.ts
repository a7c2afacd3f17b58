import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('gives numbers by the day of the outlet, after those that tills gave without the server', async () => {
  const { outlet, db, staff } = await server.business();
  // It closes at two in the morning, which is 19.00 UTC.
  db.update(outlets, outlet.id, { day_end_cutoff_time: '02:00:00' });
  const cashier = await staff('cashier');
  const join = async (joined_at: string, more: object = {}) => {
    const ids = { id: randomUUID(), client_event_id: randomUUID(), outlet_id: outlet.id };
    const { body } = await cashier.post('/v1/service-queue', { ...ids, joined_at, ...more });
    return [body.entry.business_date, body.entry.queue_no];
  };
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-21T12:00:00.000Z') });
  expect(await join('2026-03-20T10:00:00.000Z')).toEqual(['2026-03-20', 1]);
  expect(await join('2026-03-20T18:59:00.000Z', { queue_no: 7, offline: true })).toEqual(['2026-03-20', 7]);
  expect(await join('2026-03-20T18:59:30.000Z')).toEqual(['2026-03-20', 8]);
  expect(await join('2026-03-20T19:00:00.000Z')).toEqual(['2026-03-21', 1]);
  vi.useRealTimers();
});

test('two people can not call the same customer', async () => {
  const { outlet, staff } = await server.business();
  const cashier = await staff('cashier');
  const id = randomUUID();
  await cashier.post('/v1/service-queue', { id, client_event_id: randomUUID(), outlet_id: outlet.id });
  const call = () => cashier.post(`/v1/service-queue/${id}/call`, { client_event_id: randomUUID() });
  expect((await call()).body.entry).toMatchObject({ id, status: 'called' });
  expect(await call()).toMatchObject({
    status: 409,
    body: { error: 'queue_already_called', entry: { id, status: 'called' } },
  });
});
