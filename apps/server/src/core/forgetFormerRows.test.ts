import { afterAll, expect, test, vi } from 'vitest';
import { bookingSettings } from '../booking/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { tenants } from './identity.ts';
import { formerRows } from './store/formerRows.ts';
import { rowAt } from './then.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('how settings were is known as long as somebody may ask, and then forgotten', async () => {
  const start = Date.parse('2026-07-15T03:00:00Z');
  const day = (count: number) => new Date(start + count * 86_400_000);
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  const { db, tenantId, outlet } = await server.business();
  db.insert(bookingSettings, { id: outlet.id, version: 0, days: [] } as never);
  for (let count = 1; count <= 100; count++) {
    vi.setSystemTime(day(count));
    db.update(tenants, tenantId, { manual_discount_limit_pct: count });
    db.update(bookingSettings, outlet.id, { version: count });
    server.timer.run();
  }
  expect([41, 70, 99].map((at) => rowAt(db, tenants, tenantId, day(at).toISOString()))).toMatchObject(
    [41, 70, 99].map((manual_discount_limit_pct) => ({ manual_discount_limit_pct })),
  );
  expect(db.list(formerRows, { of_table: 'tenants' }).length).toBeLessThan(65);
  expect(rowAt(db, bookingSettings, outlet.id, day(1).toISOString())).toMatchObject({ version: 1 });
});
