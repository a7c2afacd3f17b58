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
  const services = { store: server.store, events: server.events, sender, reportFault: vi.fn() };
  const write = customerWriter(services, tenantId, (job) => job());
  const reached = (people: number, times: number) => {
    sent.length = 0;
    for (let at = 0; at < people * times; at++) write(`+62811${at % people}`, 'Halo', () => undefined);
    return sent.length;
  };
  expect(reached(1, 30)).toBe(10);
  expect(reached(200, 1)).toBe(70);
  db.update(tenants, tenantId, { created_at: '2020-01-01T00:00:00.000Z' });
  expect(reached(600, 1)).toBe(420);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  expect(reached(1, 30)).toBe(10);
});

test('a number that takes no message is left alone for a while, and what was noted as told is taken back', async () => {
  const { tenantId } = await server.business();
  const send = vi.fn().mockRejectedValueOnce(new Error('not on WhatsApp')).mockResolvedValue(undefined);
  const sender = { send, whatsApp: 'send' };
  const services = { store: server.store, events: server.events, sender, reportFault: vi.fn() } as never;
  const write = customerWriter(services, tenantId, (job) => job());
  const takeBack = vi.fn();
  expect(write('+62812', 'Halo', takeBack)).toBe(true);
  await vi.waitFor(() => expect(takeBack).toHaveBeenCalledOnce());
  expect([write('+62812', 'Halo', takeBack), write('+62813', 'Halo', takeBack)]).toEqual([false, true]);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_700_000 });
  expect(write('+62812', 'Halo', takeBack)).toBe(true);
  sender.whatsApp = 'down';
  expect(write('+62813', 'Halo', takeBack)).toBe(false);
  expect(takeBack).toHaveBeenCalledOnce();
});
