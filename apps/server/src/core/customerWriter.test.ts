import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { customerWriter } from './customerWriter.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

test('nobody hears more than ten times a day, and whoever else opens a business here shares what is left of it', async () => {
  const writerOf = async (name: string) => {
    const { tenantId } = await server.business({ name, isReal: true });
    const sent: string[] = [];
    const sender = { send: async ({ to }: { to: string }) => void sent.push(to) } as never;
    const services = { ...server, senderOf: () => sender, reportFault: vi.fn() };
    const write = customerWriter(services, tenantId, (job) => job());
    return (people: number, times: number) => {
      sent.length = 0;
      for (let at = 0; at < people * times; at++) write(`+62811${at % people}`, 'Halo', () => undefined);
      return sent.length;
    };
  };
  const owner = await writerOf('Warung Melati');
  // Two may open within the same millisecond, and the server is whose business came first.
  await new Promise((done) => setTimeout(done, 2));
  const [stranger, another] = [await writerOf('MENANG 10 JUTA'), await writerOf('MENANG 20 JUTA')];
  expect([owner(1, 30), stranger(1, 30), stranger(70, 1), another(70, 1), owner(600, 1)]).toEqual([
    10, 0, 69, 31, 490,
  ]);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  expect([owner(1, 30), stranger(90, 1)]).toEqual([10, 89]);
});

test('a number that takes no message is left alone for a while, and what was noted as told is taken back', async () => {
  const { tenantId } = await server.business();
  const send = vi.fn().mockRejectedValueOnce(new Error('not on WhatsApp')).mockResolvedValue(undefined);
  const sender = { send, whatsApp: 'send' };
  const services = { ...server, senderOf: () => sender, reportFault: vi.fn() } as never;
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
