import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendBookingMessages } from '../booking/bookingMessages.ts';
import { serviceBookings } from '../booking/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { tenants } from '../core/identity.ts';
import type { TimedJob } from '../core/timer.ts';
import { type Outside, startOutside } from '../testing/outside.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let outside: Outside;
let server: TestServer;
beforeEach(async () => {
  outside = await startOutside();
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(async () => {
  await server.close();
  await outside.close();
});

const start = async (...jobs: TimedJob[]) => {
  const settings = { url: 'https://melati.example' };
  server = await startTestServer({ settings, connections: outside.settings, jobs });
};

const dayAfter = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

test.each<[string, { isClosed?: true; is_sample?: true }, { chats: number; kept: number }]>([
  ['a salon reminds its customers', {}, { chats: 1, kept: 0 }],
  ['one that has closed reminds nobody', { isClosed: true }, { chats: 0, kept: 0 }],
  ['a closed sample goes on in its inbox', { isClosed: true, is_sample: true }, { chats: 0, kept: 1 }],
])('%s', async (_what, { isClosed = false, is_sample = false }, { chats, kept }) => {
  await start(sendBookingMessages);
  const { book, shop } = await openSalon(server);
  await book(`${dayAfter(2)} 10:00`, { contact_phone_e164: '0812 0000 177' });
  const suspended_at = isClosed ? new Date().toISOString() : null;
  shop.db.update(tenants, shop.tenantId, { is_sample, suspended_at });
  // At noon nobody is asleep.
  server.timer.run(`${dayAfter(1)}T05:00:00.000Z`);
  await server.messages.settled();
  expect([outside.chats.length, server.inbox.list('+628120000177').length]).toEqual([chats, kept]);
  // Nobody has to call them either.
  expect(shop.db.list(serviceBookings)).toMatchObject([{ unreached_at: null }]);
});

test.each([
  ['a service that answers after 9 seconds has sent it', 9, 0],
  ['one that never answers hasn’t', 31, 2],
])('%s', async (_what, seconds, lost) => {
  const limits: [ms: number, limit: AbortController][] = [];
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
    const limit = new AbortController();
    limits.push([ms, limit]);
    return limit.signal;
  });
  const takeBack = vi.fn();
  await start({
    name: 'word to a customer, and to the owner',
    run({ writeToCustomer, send }) {
      writeToCustomer('+62811', 'Kami tunggu', takeBack);
      send([{ channel: 'whatsapp', to: '+62812', text: 'Uang diterima' }], takeBack);
    },
  });
  await server.business({ isReal: true });
  outside.whatsApp = 'silent';
  server.timer.run();
  await vi.waitFor(() => expect(outside.chats).toHaveLength(2));
  for (const [ms, limit] of limits) if (ms <= seconds * 1000) limit.abort();
  outside.answerLate();
  await server.messages.settled();
  expect(takeBack).toHaveBeenCalledTimes(lost);
});
