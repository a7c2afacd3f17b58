import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { serviceBookings } from '../booking/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('who was promised 15.00 is expected at 15.00 when a shop in Jayapura finds that its till went by Jakarta', async () => {
  const { shop, till, at, book } = await openSalon(server);
  const day = new Date(Date.now() + 5 * 86_400_000).toISOString().slice(0, 10);
  const late = (await book(`${day} 15:00`)).body;
  const table = { client_event_id: randomUUID(), outlet_id: shop.outlet.id, contact_name: 'Bu Rina' };
  await till.post('/v1/reservations', { ...table, party_size: 4, reserved_for: at(`${day} 19:00`) });

  const seen = async () => {
    const { bookings } = (await till.get(`/v1/bookings?outlet=${shop.outlet.id}&from=${day}&to=${day}`)).body;
    const { reservations } = (await till.get(`/v1/reservations?outlet_id=${shop.outlet.id}`)).body;
    const times = bookings.flatMap((one: typeof late) => [one.starts_at, one.lines[0].ends_at] as string[]);
    return [...times, reservations[0].reserved_for].map((time: string) => time.slice(11, 16));
  };
  const zone = (timezone: string) => shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { timezone });
  const inJakarta = await seen();
  await zone('Asia/Jayapura');
  // Two hours sooner than Jakarta's clocks say so.
  expect(await seen()).toEqual(['06:00', '06:45', '10:00']);
  await zone('Asia/Jakarta');
  expect(await seen()).toEqual(inJakarta);
  expect((await till.get(`/v1/bookings/${late.id}`)).body.booking).toMatchObject({
    starts_at: late.starts_at,
  });
});

test('who comes in half an hour is expected then, also after a wrong time zone was chosen and put right', async () => {
  const { shop, book } = await openSalon(server);
  const starts_at = new Date(Date.now() + 30 * 60_000).toISOString();
  const { id } = (await book('2026-07-15 10:00', {}, { starts_at })).body;
  for (const timezone of ['Asia/Makassar', 'Asia/Jakarta'])
    await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { timezone });
  expect(shop.db.get(serviceBookings, id).starts_at).toBe(starts_at);
});

test('an offer “until the 31st” ends with that day where it ends last, also once a later outlet has opened or its day ends later', async () => {
  const shop = await server.business({ outlet: { timezone: 'Asia/Jayapura', utc_offset_min: 540 } });
  const { owner, outlet } = shop;
  const about = { name_localized: { 'id-ID': 'Promo' }, kind: 'percent_off', value: { percent: 10 } };
  const offer = async (valid_to: string, conditions = {}) =>
    (await owner.post('/v1/promotions', { ...about, internal_name: 'Promo', valid_to, conditions })).body.id;
  const everywhere = await offer('2030-12-31T14:59:59.999Z');
  const here = await offer('2030-12-31T14:59:59.999Z', { outlet_ids: [outlet.id] });
  const ends = async () => {
    const { promotions } = (await owner.get('/v1/promotions')).body;
    return [everywhere, here].map((id) => promotions.find((one: { id: string }) => one.id === id).valid_to);
  };
  const place = { name: 'Jakarta', address_line1: '', timezone: 'Asia/Jakarta', opens_at: '', closes_at: '' };
  const later = await owner.post('/v1/outlets', {
    client_event_id: randomUUID(),
    source_outlet_id: outlet.id,
    ...place,
  });
  expect(later.status).toBe(200);
  expect(await ends()).toEqual(['2030-12-31T16:59:59.999Z', '2030-12-31T14:59:59.999Z']);
  await owner.patch(`/v1/outlets/${outlet.id}`, { day_end_cutoff_time: '04:00' });
  expect(await ends()).toEqual(['2030-12-31T18:59:59.999Z', '2030-12-31T18:59:59.999Z']);
});
