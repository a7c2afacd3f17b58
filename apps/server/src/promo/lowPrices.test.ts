/*
 * Follows a service with a minimum price of 120,000 through sales below it. A manager's PIN is
 * traded for an approval of one amount, which is then tried with too low a price, with the right
 * one, and a second time. The order matters, since the successful sale uses the approval up. The
 * last sale comes out of the outbox without any approval.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('what costs “from” a price is sold for less with somebody’s word, which outlasts their PIN and counts once', async () => {
  const shop = await server.business({ outlet: { vertical: 'service' } });
  const outlet_id = shop.outlet.id;
  const dye = addItem(shop.db, {
    name_localized: { 'id-ID': 'Semir' },
    kind: 'service',
    unit_price_minor: 120_000,
    price_is_minimum: true,
    is_sellable: true,
  });
  const till = await openTill(shop);
  // Any client other than the till sends its sale as queued.
  const sell = (price: number, line: object = {}, by: Client = till) => {
    const item = { item_id: dye.id, is_open_item: undefined, open_name: undefined };
    const lines = [aLine({ ...item, unit_price_minor: price, ...line })];
    const queued = by !== till && { queued: true };
    return by.post('/v1/sales', aSale(outlet_id, { vertical: 'service', lines, ...queued }));
  };
  expect((await sell(150_000)).status).toBe(200);
  expect(await sell(90_000)).toMatchObject({ status: 403, body: { error: 'manager_override_required' } });

  const { user } = await shop.staff('manager');
  const capability = 'sales.discount.over_threshold';
  const ask = { user_id: user.id, outlet_id, pin: '1234', capability };
  const pin = await till.post('/v1/auth/manager-override', ask);
  // These have to fit the sale: 90,000 is 30,000 below the minimum, and both together are the base
  // of 120,000.
  const agreed = { client_event_id: randomUUID(), outlet_id, amount: 30_000, base: 120_000 };
  const word = await till.post('/v1/discount-approvals', { ...agreed, override_token: pin.body.token });
  const { discount_approval_id } = word.body;
  const proof = { min_price_approved_by: user.id, min_price_approval: { discount_approval_id } };

  // 80,000 would be 40,000 below, more than was agreed. The refusal doesn't use the approval up,
  // or the next sale would fail.
  expect((await sell(80_000, proof)).status).toBe(403);
  const { body } = await sell(90_000, proof);
  // The proof is cleared from the line once it has served.
  expect(shop.db.list(orderItems, { order_id: body.order_id })[0]).not.toHaveProperty('min_price_approval');
  // Exactly one entry: allowLowPrices answers 0 for an approved line, so allowDiscount has nothing
  // to record again.
  expect(shop.db.list(auditEvents, { order_id: body.order_id })).toMatchObject([
    { event_type: 'price_below_menu', approver_user_id: user.id, is_unproven: false },
  ]);
  expect((await sell(90_000, proof)).status).toBe(403);

  // Out of a queue, the customer has paid and gone.
  const late = await sell(90_000, {}, till.outbox);
  // The sale stands without approval, but the audit marks it as unproven.
  expect(shop.db.list(auditEvents, { order_id: late.body.order_id })).toMatchObject([
    { event_type: 'price_below_menu', is_unproven: true },
  ]);
});
