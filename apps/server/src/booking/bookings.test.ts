import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let counter: Client;
let cut: string;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  shop = await server.business();
  counter = await shop.staff('cashier');
  const service = {
    name_localized: { id: 'Potong + keramas' },
    kind: 'service',
    buffer_minutes: 10,
  } as const;
  cut = shop.db.insert(items, { ...service, unit_price_minor: 65_000, is_sellable: true }).id;
});

const [andi, budi] = [randomUUID(), randomUUID()];
const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
const at = (clock: string) => `${tomorrow}T${clock}:00+07:00`;
const utc = (clock: string) => new Date(at(clock)).toISOString();

/** 45 minutes each, and ten to clean up. */
const book = (clock: string, people: readonly string[] = [andi], by = counter) =>
  by.post('/v1/bookings', {
    ...{ id: randomUUID(), client_event_id: randomUUID(), outlet_id: shop.outlet.id },
    ...{ contact_name: 'Rina', contact_phone_e164: null, device_id: null, authored_offline: false },
    lines: people.map((staff_id, index) => ({
      ...{ id: randomUUID(), item_id: cut, staff_id, guest_no: index + 1 },
      ...{ starts_at: at(clock), duration_min: 45 },
    })),
  });

test('nobody’s hour is promised twice, nor the minutes after it', async () => {
  const pressed = await Promise.all([book('10:00'), book('10:00')]);
  expect(pressed.map(({ status }) => status).sort()).toEqual([200, 409]);
  const taken = { error: 'booking_slot_taken', staff_id: andi, until: utc('10:55') };
  expect(pressed.find(({ status }) => status === 409)?.body).toMatchObject(taken);
  expect((await book('10:50')).body).toMatchObject(taken);
  expect((await book('09:10')).body.error).toBe('booking_slot_taken');
  for (const free of [book('09:05'), book('10:55'), book('10:00', [budi])]) {
    expect((await free).status).toBe(200);
  }
  expect((await book('14:00', [andi, andi])).body.error).toBe('booking_slot_taken');
});

test('an hour that two tills promised without a connection is booked twice, and says so', async () => {
  expect((await book('10:00', [andi], counter.outbox)).body.conflicted).toBe(false);
  const second = await book('10:00', [andi], counter.outbox);
  expect(second).toMatchObject({ status: 200, body: { status: 'booked', conflicted: true } });
  expect((await book('10:30')).status).toBe(409);
});

test('who doesn’t come gives the hour back, and whoever has come stays so until they are done', async () => {
  const { body } = await book('10:00');
  const mark = (to: string) =>
    counter.post(`/v1/bookings/${body.id}/status`, { client_event_id: randomUUID(), to });
  const { arrived_at } = (await mark('arrived')).body;
  expect(arrived_at).toBeTruthy();
  // The first answer got lost.
  expect(await mark('arrived')).toMatchObject({ status: 200, body: { arrived_at } });
  expect((await book('10:00')).status).toBe(409);
  expect((await mark('done')).body).toMatchObject({ status: 'done', arrived_at });

  const other = (await book('12:00')).body;
  const markOther = (to: string) =>
    counter.post(`/v1/bookings/${other.id}/status`, { client_event_id: randomUUID(), to });
  expect((await markOther('no_show')).status).toBe(200);
  expect((await book('12:00')).status).toBe(200);
  expect((await markOther('booked')).body.error).toBe('booking_slot_taken');
  expect((await markOther('arrived')).body.status).toBe('arrived');
});
