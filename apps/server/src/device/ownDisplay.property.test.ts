/*
 * Checks with random steps that a customer display follows the till it was paired with and no
 * other. Two counter tills have a display each, while a third till, a phone, has none. Each step
 * goes through the server's routes and is also noted in a small model of what every till should be
 * showing. After each step both displays are read and compared with that model. Server and model
 * live on from one run to the next, so neither may be reset without the other.
 */
import type { DisplayScreen } from '@meradin/wire/device/customerDisplay';
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { devices } from '../core/identity.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

const COUNTERS = ['left', 'right'] as const;
const TILLS = [...COUNTERS, 'waiter'] as const;
type Till = (typeof TILLS)[number];

const aStep = fc.record({
  at: fc.constantFrom(...TILLS),
  does: fc.constantFrom('rings up', 'takes money', 'has nobody', 'shows a code'),
  amount: fc.integer({ min: 1, max: 9 }).map((n) => n * 1_000),
});

const cartOf = (total: number) => ({ lines: [], subtotal: total, discount: 0, tax: 0, total });

test('whatever the tills of an outlet do, each display shows the guest of its own', async () => {
  const shop = await server.business();
  const outlet_id = shop.outlet.id;
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }];
  await shop.owner.patch(`/v1/outlets/${outlet_id}/payment-methods`, { methods });
  // One device for each till; its id ties a pushed cart and a paired display together.
  const device_id = Object.fromEntries(TILLS.map((till) => [till, shop.device().deviceId]));
  shop.db.update(devices, device_id['waiter']!, { form_factor: 'phone' });
  const pair = async (till: Till) => {
    const wanted = { outlet_id, device_kind: 'cfd', device_id: device_id[till] };
    const { code: pairing_code } = (await shop.owner.post('/v1/devices/pairing-codes', wanted)).body;
    const { token } = (await server.nobody.post('/v1/devices/pair', { pairing_code })).body;
    const headers = { Authorization: `Bearer ${token}` };
    // Reads the screen anew at every call, signed in as the display with the token that pairing
    // gave it.
    return async () =>
      (await (await fetch(`${server.url}/v1/cfd/screen`, { headers })).json()) as DisplayScreen;
  };
  const displays = { left: await pair('left'), right: await pair('right') };
  const push = (at: Till, body: object) =>
    shop.owner.post('/v1/cfd/cart', { outlet_id, device_id: device_id[at], ...body });

  // The waiter's entry is filled in too but never compared: its steps matter because they must
  // leave both displays as they were.
  const shown: Record<Till, { total?: number; code?: number }> = { left: {}, right: {}, waiter: {} };
  const bills: Partial<Record<Till, string>> = {};
  // Counts up across all tills and runs, so a later push of a bill always has a higher number than
  // an earlier one.
  let seq = 0;
  const take = async (at: Till, does: string, amount: number) => {
    if (does === 'shows a code') {
      const lines = [aLine({ unit_price_minor: amount })];
      const { order_id } = (await shop.owner.post('/v1/orders', anOrder(outlet_id, { lines }))).body;
      await shop.owner.post('/v1/payments/midtrans/qris/charge', { order_id, amount });
      await push(at, { order_id, seq: ++seq });
      bills[at] = order_id;
      // The total stays, as a code is shown beside the cart. After 5,000 rung up and a code for
      // 3,000, the display should have both amounts.
      shown[at].code = amount;
    } else if (does === 'has nobody') {
      await push(at, { clear: true });
      // Cart and bill are cleared separately. The bill's id is kept, so the next time nobody is
      // there it is cleared again, with a higher number.
      if (bills[at]) await push(at, { order_id: bills[at], seq: ++seq, clear: true });
      shown[at] = {};
    } else {
      await push(at, { ...cartOf(amount), is_paying: does === 'takes money' });
      shown[at].total = amount;
    }
  };
  // Gives both displays a cart before the first comparison, which matches the model from then on.
  for (const till of COUNTERS) await take(till, 'rings up', 5_000);
  await fc.assert(
    fc.asyncProperty(fc.array(aStep, { minLength: 1, maxLength: 6 }), async (steps) => {
      for (const { at, does, amount } of steps) {
        await take(at, does, amount);
        for (const till of COUNTERS) {
          const { cart, code } = await displays[till]();
          // Only the two amounts are compared, and a part that the screen lacks is left out.
          const seen = { ...(cart && { total: cart.total }), ...(code && { code: code.amount }) };
          expect(seen).toEqual(shown[till]);
        }
      }
    }),
    { numRuns: 20 },
  );
});
