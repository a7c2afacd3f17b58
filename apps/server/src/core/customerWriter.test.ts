import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { customerWriter } from './customerWriter.ts';
import { tenants } from './identity.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

test('nobody hears more than ten times a day, and few strangers hear from a business of today', async () => {
  const { db, tenantId } = await server.business();
  const sent: string[] = [];
  const sender = { send: async ({ to }: { to: string }) => void sent.push(to) } as never;
  const write = customerWriter({ store: server.store, sender }, tenantId, (job) => job());
  const reached = (people: number, times: number) => {
    sent.length = 0;
    for (let at = 0; at < people * times; at++) write(`+62811${at % people}`, 'Halo');
    return sent.length;
  };
  expect(reached(1, 30)).toBe(10);
  expect(reached(200, 1)).toBe(70);
  db.update(tenants, tenantId, { created_at: '2020-01-01T00:00:00.000Z' });
  expect(reached(600, 1)).toBe(420);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  expect(reached(1, 30)).toBe(10);
});
