/*
 * Counts how many transactions four everyday requests write to disk, by reading SQLite's
 * write-ahead log from the server's data folder. Each request is made once beforehand, and then
 * the log is counted before and after the second time. The expected numbers are exact, so a saved
 * write has to be entered here just as an added one.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { devices } from './identity.ts';

const folder = mkdtempSync(join(tmpdir(), 'writes-'));
let server: TestServer;
beforeAll(async () => {
  server = await startTestServer({ dataDir: folder });
});
afterAll(async () => {
  // The server has its database open in the folder, so it closes before the folder goes.
  await server.close();
  rmSync(folder, { recursive: true });
});

/**
 * The frames are cut by this size, so it has to match the page size of the database.
 */
const PAGE = 4096;
const [FILE_HEAD, FRAME_HEAD] = [32, 24];

/** How many transactions SQLite's log holds: the last page of each says how long the data file is by then. */
function transactions(): number {
  const log = readFileSync(join(folder, 'meradin.db-wal'));
  // Each frame takes 24 + 4096 = 4120 bytes. A log of 8272 bytes holds (8272 - 32) / 4120 = 2 of
  // them, and an unfinished third would be dropped by rounding down.
  const frames = Array.from({ length: Math.floor((log.length - FILE_HEAD) / (FRAME_HEAD + PAGE)) }, (_, at) =>
    log.subarray(FILE_HEAD + at * (FRAME_HEAD + PAGE)),
  );
  // What stands behind them is left from before the log began anew.
  const isNew = (frame: Buffer) => frame.subarray(8, 16).equals(log.subarray(16, 24));
  // The number at byte 4 is zero in all frames of a transaction but its last. One that wrote three
  // pages has three frames and counts once.
  return frames.filter((frame) => isNew(frame) && frame.readUInt32BE(4) > 0).length;
}

test('what people do all day keeps an old disk busy no more than it has to', async () => {
  const shop = await server.business({ outlet: { pay_mode: 'order_first' } });
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true, kitchen_print_mode: 'kitchen_device' });
  await openTill(shop);
  const outlet_id = shop.outlet.id;
  // A function, so that the guest's second order carries a new id and isn't taken for the first
  // one sent again.
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const { id: table_id } = (await shop.owner.post('/v1/tables', { outlet_id, code: '7' })).body;
  const code = { ...event(), outlet_id, mode: 'self_order', table_id };
  const path = `/m/qr/${(await shop.owner.post('/v1/qr-codes', code)).body.qr_code.token}`;
  const dish = { name_localized: { 'id-ID': 'Latte' }, kind: 'menu_item', unit_price_minor: 28_000 };
  const { item } = (await shop.owner.post('/v1/items', dish)).body;
  const lines = [{ item_id: item.id, size_id: item.variants[0].id, option_ids: [], quantity: 1, note: '' }];
  const { user } = await shop.staff('cashier');
  const till = shop.device();
  const tablet = shop.device('kds');
  shop.db.update(devices, tablet.deviceId, { print_capable: true });

  const acts = {
    'a guest presses +': () => server.nobody.post(`${path}/basket`, { lines }),
    'a guest orders': () => server.nobody.post(path, { ...event(), lines }),
    'a cashier types their PIN': () => till.post('/v1/auth/pin', { user_id: user.id, pin: '1234' }),
    'the kitchen’s tablet asks again': () => tablet.post('/v1/kitchen/print/claim', { limit: 10 }),
  };
  const found: Record<string, number> = {};
  for (const [name, act] of Object.entries(acts)) {
    // The first time may write what later ones find in place, and only the later ones are what
    // happens all day.
    await act();
    const before = transactions();
    expect((await act()).status).toBe(200);
    // The difference holds only as long as the log doesn't begin anew between the two counts.
    found[name] = transactions() - before;
  }
  expect(found).toEqual({
    'a guest presses +': 1,
    'a guest orders': 2,
    'a cashier types their PIN': 3,
    'the kitchen’s tablet asks again': 0,
  });
});
