/*
 * Runs timed jobs against a WhatsApp service played by `outside` and checks who is written to,
 * when a message counts as lost, and what it ends with. `beforeEach` makes a new `outside`, then
 * each test starts its own server by `start` with the jobs it needs, runs the timer and waits for
 * `settled` before it looks at the outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendBookingMessages } from '../booking/bookingMessages.ts';
import { serviceBookings } from '../booking/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { tenants } from '../core/identity.ts';
import type { TimedJob } from '../core/timer.ts';
import { type Outside, startOutside } from '../testing/outside.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { event, openLaundry } from '../titipan/laundry.fixture.ts';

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

const start = async (jobs: TimedJob[], url = 'https://melati.example') => {
  server = await startTestServer({ settings: { url }, connections: outside.settings, jobs });
};

const dayAfter = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

test.each<[string, { isClosed?: true; is_sample?: true }, { chats: number; kept: number }]>([
  ['a salon reminds its customers', {}, { chats: 1, kept: 0 }],
  ['one that has closed reminds nobody', { isClosed: true }, { chats: 0, kept: 0 }],
  ['a closed sample goes on in its inbox', { isClosed: true, is_sample: true }, { chats: 0, kept: 1 }],
])('%s', async (_what, { isClosed = false, is_sample = false }, { chats, kept }) => {
  await start([sendBookingMessages]);
  const { book, shop } = await openSalon(server);
  await book(`${dayAfter(2)} 10:00`, { contact_phone_e164: '0812 0000 177' });
  const suspended_at = isClosed ? new Date().toISOString() : null;
  // Closed only once the booking stands, so that there is something to remind of.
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
  // No real waiting: each limit is written down with its milliseconds and ends only when the test
  // aborts it.
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
    const limit = new AbortController();
    limits.push([ms, limit]);
    return limit.signal;
  });
  // Shared by both messages, so two lost ones make two calls.
  const takeBack = vi.fn();
  const job: TimedJob = {
    name: 'word to a customer, and to the owner',
    run({ writeToCustomer, send }) {
      writeToCustomer('+62811', 'Kami tunggu', takeBack);
      send([{ channel: 'whatsapp', to: '+62812', text: 'Uang diterima' }], takeBack);
    },
  };
  await start([job]);
  await server.business({ isReal: true });
  outside.whatsApp = 'silent';
  server.timer.run();
  await vi.waitFor(() => expect(outside.chats).toHaveLength(2));
  // Ends the limits that would be over by then: those up to 9,000 ms in the first case, up to
  // 31,000 in the second. It has to come before `answerLate`, or the second case would still get
  // its answers in time.
  for (const [ms, limit] of limits) if (ms <= seconds * 1000) limit.abort();
  outside.answerLate();
  await server.messages.settled();
  expect(takeBack).toHaveBeenCalledTimes(lost);
});

// The two ends are those of the salon's reminder and the laundry's estimate, in that order. An
// address of a private network opens only at home, so a real shop asks for a reply there, while a
// sample keeps its links, as its messages stay in the server's inbox.
test.each<[string, is_sample: boolean, ends: RegExp[]]>([
  ['https://melati.example', false, [/example\/janji\/\S+$/, /example\/\S+$/]],
  ['https://192.168.1.10', false, [/batalkan: balas pesan ini\.$/, /Setuju\? Balas pesan ini\.$/]],
  ['https://192.168.1.10', true, [/10\/janji\/\S+$/, /10\/\S+$/]],
])(
  'with a server at %s, messages have links that open at home (a sample: %s)',
  async (url, is_sample, ends) => {
    await start([sendBookingMessages], url);
    const [salon, laundry] = [await openSalon(server), await openLaundry(server)];
    for (const { db, tenantId } of [salon.shop, laundry]) db.update(tenants, tenantId, { is_sample });
    await salon.book(`${dayAfter(2)} 10:00`, { contact_phone_e164: '0812 0000 177' });
    server.timer.run(`${dayAfter(1)}T05:00:00.000Z`);
    await server.messages.settled();
    const { order_id, lines } = await laundry.takeIn();
    const repriced = [{ line_id: lines[1]!.id, price_minor: 36_000 }];
    const asked = { ...event(), lines: [], replaces: [], repriced, how: 'send' };
    await laundry.owner.post(`/v1/titipan/${order_id}/estimates`, asked);
    await server.messages.settled();
    const sent = outside.chats.map(({ body }) => new URLSearchParams(body).get('message'));
    const kept = server.inbox.list().map(({ text }) => text);
    // One of the two lists is empty: a real shop's messages go out, a sample's are kept. The inbox
    // lists the latest first, so it is turned round to the order of sending.
    expect([...sent, ...kept.reverse()]).toEqual(ends.map((end) => expect.stringMatching(end)));
  },
);
