/*
 * Exercises the booking report through the server's routes: a salon takes two appointments, one is
 * cancelled, and the owner reads the counts. The same route is then asked with a window too long,
 * a window reversed, and by callers who lack the right or the outlet.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { openSalon } from '../../booking/salon.fixture.ts';
import { users } from '../../core/identity.ts';
import { startTestServer } from '../../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(async () => {
  vi.useRealTimers();
  await server.close();
});

test('owners read what became of appointments, for three months at most', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T02:00:00Z') });
  const { shop, till, book, act, andi } = await openSalon(server);
  await book('2026-07-16 10:00');
  await act((await book('2026-07-16 12:00')).body.id, 'cancel');
  const owner = await shop.staff('owner');
  const path = (from: string, to: string) =>
    `/v1/bookings/report?outlet=${shop.outlet.id}&from=${from}&to=${to}`;

  // Both ends count: 1 May to 1 August is 31 + 30 + 31 + 1 = 93 days and passes, while 2 August
  // makes 94.
  const { body } = await owner.get(path('2026-05-01', '2026-08-01'));
  expect(body.visits).toEqual({ booked: 1, cancelled: 1 });
  expect(body.people).toContainEqual(expect.objectContaining({ staff_id: andi, visits: 1 }));

  expect((await owner.get(path('2026-05-01', '2026-08-02'))).body.error).toBe('window_too_large');
  expect((await owner.get(path('2026-08-02', '2026-08-01'))).body.error).toBe('window_invalid');
  expect((await till.get(path('2026-07-16', '2026-07-16'))).status).toBe(403);
  const elsewhere = await shop.staff('manager');
  // With only a random outlet id to their name, the manager is refused for the outlet.
  shop.db.update(users, elsewhere.user.id, { outlet_ids: [randomUUID()] });
  const day = path('2026-07-16', '2026-07-16');
  expect((await elsewhere.get(day)).body.error).toBe('outlet_not_accessible');
});
