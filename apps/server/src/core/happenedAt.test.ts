import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import type { BusinessCall } from './call.ts';
import { happenedAt } from './happenedAt.ts';
import { devices } from './identity.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

const DAY_MS = 86_400_000;
const now = new Date().toISOString();
const ago = (days: number) => new Date(Date.parse(now) - days * DAY_MS).toISOString();

test.each([
  ['on the spot', false, ago(1), now],
  ['out of a queue', true, ago(1), ago(1)],
  ['by a clock that runs ahead', true, ago(-1), now],
  ['by a clock of 2020', true, '2020-01-01T00:05:00.000Z', now],
  ['before there was anything', true, ago(7), ago(5)],
  ['on an old till that was away for long', true, ago(90), ago(90), ago(100)],
])('what happened %s', (_how, isFromQueue, claimed, at, paired?: string) => {
  const { db } = shop;
  const { deviceId: device_id } = shop.device();
  if (paired) db.update(devices, device_id, { first_paired_at: paired });
  const call = { db, now, isFromQueue } as BusinessCall;
  const since = paired ? '' : ago(5);
  expect(happenedAt(call, claimed, { device_id: paired && device_id, since })).toBe(at);
});
