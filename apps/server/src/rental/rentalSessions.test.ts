import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { aSnapshot } from '../../../../packages/domain/src/rental/session.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { rentalSessions } from './rows.ts';
import { sessionOf } from './session.ts';

let server: TestServer;
let shop: TestBusiness;
let cashier: Client;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  shop = await server.business();
  cashier = await shop.staff('cashier');
});

const start = 1_774_000_000;
const written = () => ({ client_event_id: randomUUID(), device_sent_at: start });
const aUnit = (code: string) =>
  shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' }).id;

async function play(more: object = {}, by = cashier) {
  const session_id = randomUUID();
  const answer = await by.post('/v1/rental/sessions', {
    ...written(),
    session_id,
    table_id: aUnit(session_id.slice(0, 4)),
    mode: 'open',
    started_at_device: start,
    terms: {},
    bill: { new: { client_event_id: randomUUID() } },
    ...more,
  });
  const tell = async (type: string, device_time: number, fields: object = {}) => {
    const event = { ...written(), type, device_time, ...fields };
    return (await cashier.post(`/v1/rental/sessions/${session_id}/events`, event)).body?.error;
  };
  return { answer, session_id, tell };
}

test('keeps what happened as the price rules read it', async () => {
  const { session_id, tell } = await play();
  await tell('extend', start + 60, { minutes: 30, extend_as: 'block' });
  await tell('pause', start + 120, { reason: 'Hujan' });
  expect(await tell('pause', start + 130)).toBe('rental_session_state_changed');
  await tell('resume', start + 180);
  const again = await play({ session_id });
  expect(again.answer).toMatchObject({ status: 409, body: { error: 'rental_session_state_changed' } });
  expect(again.answer.body.session).toMatchObject({ id: session_id, status: 'running' });
  expect(again.answer.body.session.record.events).toMatchObject([
    { type: 'extended', at: start + 60, payload: { minutes: 30, extend_as: 'block' } },
    { type: 'paused', payload: { reason: 'Hujan' } },
    { type: 'resumed', at: start + 180 },
  ]);
});

test('takes off time that was added, but none that a package covers', async () => {
  const bought = { price: 50_000, durationMin: 60, crossingMode: 'fixed', salesStartMin: 0, salesEndMin: 0 };
  const { tell, session_id } = await play({
    mode: 'package',
    package_id: 'hour',
    terms: { package: bought },
    snapshot: aSnapshot(),
  });
  await tell('alarm_set', start, { alarm_at: start + 5_400 });
  expect(await tell('shorten', start + 60, { minutes: 40 })).toBe('rental_shorten_past_floor');
  expect(await tell('shorten', start + 60, { minutes: 20 })).toBeUndefined();
  const { record } = sessionOf(shop.db, shop.db.get(rentalSessions, session_id));
  expect(record.events.at(-1)).toMatchObject({ type: 'alarm_set', payload: { alarm_at: start + 4_200 } });
});

test('moves to a free unit only', async () => {
  const [one, other] = [await play(), await play()];
  const taken = shop.db.get(rentalSessions, other.session_id).table_id;
  const free = aUnit('9');
  expect(await one.tell('move', start + 60, { target_table_id: taken })).toBe('rental_session_state_changed');
  expect(await one.tell('move', start + 60, { target_table_id: free })).toBeUndefined();
  expect(shop.db.get(rentalSessions, one.session_id).table_id).toBe(free);
});

test('refuses who may not run sessions, and units of another business', async () => {
  expect((await play({}, await shop.staff('kitchen'))).answer.body.error).toBe('capability_denied');
  const other = await server.business();
  const { id } = other.db.insert(floorTables, {
    outlet_id: other.outlet.id,
    code: '1',
    cleaning_status: 'clean',
  });
  expect((await play({ table_id: id })).answer.status).toBe(404);
});
