import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { auditEvents } from '../core/audit.ts';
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

test('whoever came and hasn’t paid by the next day isn’t forgotten, nor is what they had paid ahead', async () => {
  const { shop, act, book, till } = salon;
  const matters = async () =>
    (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows
      .map(({ kind, contact_name }: { kind: string; contact_name: string }) => `${contact_name} ${kind}`)
      .sort();
  const hana = (await book(`${evening} 23:00`, { contact_name: 'Hana' })).body;
  const paid = { contact_name: 'Lia', payment: { method: 'cash', amount: 20_000 } };
  const lia = (await book(`${evening} 22:00`, paid)).body;
  for (const { id } of [hana, lia]) await act(id, 'arrive');
  vi.setSystemTime(new Date('2026-07-15T18:30:00Z'));
  expect(await matters()).toEqual([]);
  vi.setSystemTime(new Date('2026-07-16T02:00:00Z'));
  Object.assign(till, await shop.staff('manager'));
  expect(await matters()).toEqual(['Hana unpaid_visit', 'Lia unpaid_visit']);

  for (const { id } of [hana, lia]) await act(id, 'status', { to: 'done' });
  expect(await matters()).toEqual(['Lia left_ask']);
  const back = await act(lia.id, 'cancel', { choice: 'refund' });
  expect(back.body).toMatchObject({ cash_hand_over_minor: 20_000, booking: { status: 'done' } });
  expect(await matters()).toEqual([]);
  expect(shop.db.list(auditEvents, { event_type: 'visit_unpaid' }).map((row) => row.payload_summary)).toEqual(
    ['Hana: Rp 65.000', 'Lia: Rp 65.000'],
  );
});
