import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { auditEvents } from './audit.ts';
import { tenants } from './identity.ts';

const server = await startTestServer();
afterAll(() => server.close());

test.each([
  ['was away since before it', [], 0],
  ['asked for something since', [70, 80], 1],
  ['says that it was away, and is none of the shop', null, 1],
])('a new limit of discounts holds for a till unless it couldn’t know: it %s', async (_, asks, notes) => {
  const start = Date.parse('2026-07-15T03:00:00Z');
  const at = (minutes: number) => new Date(start + minutes * 60_000);
  vi.useFakeTimers({ toFake: ['Date'], now: at(0) });
  const shop = await server.business();
  const till = await openTill(shop);
  const { deviceId, token } = shop.device();
  const headers: Record<string, string> = asks ? { 'X-Till': `${deviceId} 0 ${token} 1.0` } : {};
  const ask = () => till.send('GET', '/v1/outlets', undefined, headers);
  await ask();

  vi.setSystemTime(at(60));
  shop.db.update(tenants, shop.tenantId, { manual_discount_limit_pct: 10 });
  for (const minutes of asks ?? []) {
    vi.setSystemTime(at(minutes));
    await ask();
  }
  vi.setSystemTime(at(120));
  const sale = aSale(shop.outlet.id, { lines: [aLine()], discount_total: 14_000, queued: true });
  const sent = { ...headers, 'Idempotency-Key': sale.client_event_id, 'X-Heard-At': at(1).toISOString() };
  const body = { ...sale, client_created_at: at(110).toISOString() };
  expect((await till.send('POST', '/v1/sales', body, sent)).status).toBe(200);
  expect(shop.db.list(auditEvents, { is_unproven: true })).toHaveLength(notes);
});

test.each([
  ['behind a sale that waited, too', 1, 0],
  ['though nothing waited at its till', 0, 1],
])('word of cash that went into the drawer earlier arrives %s', async (_, unsent, notes) => {
  const start = Date.parse('2026-07-15T03:00:00Z');
  const at = (minutes: number) => new Date(start + minutes * 60_000);
  vi.useFakeTimers({ toFake: ['Date'], now: at(0) });
  const shop = await server.business();
  const till = await openTill(shop);
  const { deviceId, token } = shop.device();
  const about = (waiting: number) => ({ 'X-Till': `${deviceId} ${waiting} ${token} 1.0` });
  for (let minutes = 0; minutes <= 60; minutes += 5) {
    vi.setSystemTime(at(minutes));
    await till.send('GET', '/v1/outlets', undefined, about(minutes ? unsent : 0));
  }
  const cash = { type: 'pay_in', amount: 5_000, reason: '', actor_user_id: till.user.id };
  const movement = { ...cash, client_event_id: randomUUID(), client_created_at: at(12).toISOString() };
  // Tills only tell how many sales wait.
  const headers = { ...about(0), 'Idempotency-Key': movement.client_event_id };
  const path = `/v1/shifts/${till.shiftId}/till-movements`;
  expect((await till.send('POST', path, movement, headers)).status).toBe(200);
  expect(shop.db.list(auditEvents, { is_unproven: true })).toHaveLength(notes);
});
