import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { serviceBookings } from './rows.ts';
import { openSalon, type Salon } from './salon.fixture.ts';

let server: TestServer;
let salon: Salon;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // A Wednesday, with a salon that is open until one at night.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T02:00:00Z') });
  salon = await openSalon(server);
  salon.shop.db.update(outlets, salon.shop.outlet.id, { closes_at: '01:00', day_end_cutoff_time: '03:00' });
});
afterEach(() => {
  vi.useRealTimers();
});

const [evening, next] = ['2026-07-15', '2026-07-16'];
const OFF_ON = { [evening]: [3], [next]: [4] };

test.each([
  [evening, 'staff_not_working'],
  [next, undefined],
])('whoever has %s off is asked about a quarter past the midnight between: %s', async (date, refused) => {
  const { shop, andi, book, till } = salon;
  shop.db.update(serviceStaff, andi, { regular_days_off: OFF_ON[date]! });
  const answer = await book(`${next} 00:05`);
  expect(answer.body.error).toBe(refused);
  if (refused) return;
  const path = (day: string) => `/v1/bookings?outlet=${shop.outlet.id}&from=${day}&to=${day}`;
  expect((await till.get(path(evening))).body.bookings).toMatchObject([{ lines: [{ staff_off: false }] }]);
  expect((await till.get(path(next))).body.bookings).toEqual([]);
  expect((await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows).toEqual([]);
});

test('customers choose an hour after midnight on their own page, unless somebody has it', async () => {
  const { shop, act, at, book } = salon;
  const { id } = (await book(`${next} 15:00`)).body;
  await book(`${next} 22:00`);
  await book('2026-07-17 00:05');
  const { body } = await act(id, 'link', { rotate: false });
  const page = server.url + new URL(body.url).pathname;
  const offered = await (await fetch(`${page}?view=move&day=${next}`)).text();
  const starts = [...offered.matchAll(/option value="([^"]+)"/g)].map(([, start]) => start);
  expect(starts).toContain(at(`${next} 23:00`));
  expect(starts).not.toContain(at('2026-07-17 00:15'));
  const move = async (start: string) => {
    const form = new FormData();
    form.set('act', 'move');
    form.set('at', start);
    await fetch(page, { method: 'POST', body: form });
    return shop.db.get(serviceBookings, id).starts_at;
  };
  expect(await move(at(`${next} 00:15`))).toBe(at(`${next} 00:15`));
});
