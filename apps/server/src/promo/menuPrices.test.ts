/*
 * Checks which prices count as the menu's when a sale is paid, and what is then taken for a
 * discount. The first two tests share a salon whose haircut has become dearer: one sells at the
 * old price with and without a reason for it, the other pays for played time with a reduction. The
 * last test sells fractions of items. Several rows are written or backdated straight in the
 * database, because the outcome depends on how long ago something happened.
 */
import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import { afterAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { itemChanges } from '../catalog/itemChanges.ts';
import { addItem } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { siteRequests } from '../guests/siteRows.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * A negative number gives a time still to come.
 */
const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();

/** A haircut for 65.000 costs 100.000 since an hour ago, and cashiers give 10 % away. */
async function dearerSalon() {
  const salon = await openSalon(server);
  const { shop, till, cut, bodyFor } = salon;
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 10 });
  // The booking has to be made before the price goes up, so that it holds the 65,000.
  const visit = (await till.post('/v1/bookings', bodyFor('2030-01-01 10:00'))).body;
  await shop.owner.patch(`/v1/items/${cut}`, { unit_price_minor: 100_000 });
  // Without this the change would be moments old, and the ten minutes a till is given to hear of a
  // new price would let the old one pass everywhere.
  for (const { id } of shop.db.list(itemChanges, {}))
    shop.db.update(itemChanges, id, { changed_at: ago(60) });
  const asPromised = (more: Partial<BillLine> = {}) =>
    aLine({ item_id: cut, is_open_item: undefined, open_name: undefined, unit_price_minor: 65_000, ...more });
  const sell = (line: Partial<BillLine>, more: object = {}, by = till) =>
    by.post('/v1/sales', aSale(shop.outlet.id, { vertical: 'service', lines: [asPromised(line)], ...more }));
  return { ...salon, visit, asPromised, sell };
}

test('who was promised a price before it rose pays that price, and nobody has given a discount', async () => {
  const { shop, till, visit, asPromised, sell } = await dearerSalon();
  const [{ id: booking_line_id }] = visit.lines;
  const booked = { booking_id: visit.id };
  // With nothing to explain it, 65,000 is 35,000 below a menu price of 100,000, far over the 10 %
  // that cashiers may give.
  expect((await sell({})).body.error).toBe('discount_limit_exceeded');
  // Naming the booking covers the price that was promised, not any lower one.
  expect((await sell({ booking_line_id, unit_price_minor: 40_000 }, booked)).status).toBe(422);

  const wanted_at = ago(-30);
  // Created 90 minutes ago, half an hour before the price rose, and not yet expired, so it can
  // still be accepted.
  const { id } = shop.db.insert(siteRequests, {
    outlet_id: shop.outlet.id,
    client_event_id: randomUUID(),
    kind: 'food_order',
    status: 'open',
    contact_name: 'Ani',
    contact_phone: '+6281200000000',
    wanted_at,
    expires_at: wanted_at,
    created_at: ago(90),
    lines: [],
    bill_lines: [asPromised()],
  });
  const accepted = await till.post(`/v1/site-requests/${id}/accept-order`, { accept_tap: randomUUID() });
  const { order_id } = accepted.body;
  // Four reasons for the old price: a booking, an order placed 5,400 seconds (90 minutes) ago, an
  // accepted site request, and a queued sale, whose till may have missed a day of changes.
  const paid = [
    await sell({ booking_line_id }, booked),
    await sell({ ordered_ago_s: 5_400 }),
    await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose([asPromised()])),
    await till.outbox.post(
      '/v1/sales',
      aSale(shop.outlet.id, { vertical: 'service', lines: [asPromised()], queued: true }),
    ),
  ];
  expect(paid.map(({ status }) => status)).toEqual([200, 200, 200, 200]);
  // The old price counts as the least the menu allowed, so nothing is below it and no entry is
  // written.
  expect(shop.db.list(auditEvents, { event_type: ['price_below_menu', 'discount_over_limit'] })).toEqual([]);
});

test('paying asks nobody again about what was taken off played time', async () => {
  const { shop, till } = await dearerSalon();
  const bill = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [] }));
  const { order_id } = bill.body;
  const time = (line_kind: 'time' | 'time_adjust', price: number) => {
    const { item_id, quantity, unit_price_minor, line_subtotal, line_total } = aLine({
      unit_price_minor: price,
    });
    // Put on the bill directly, so that the reduction is already there when the till comes to pay.
    shop.db.insert(orderItems, {
      order_id,
      item_id,
      quantity,
      unit_price_minor,
      line_subtotal,
      line_total,
      line_kind,
      name: 'Sewa',
      kitchen_state: 'served',
      batch_id: randomUUID(),
      batch_sent_at: ago(1),
    });
  };
  time('time', 50_000);
  time('time_adjust', -5_000);
  // The till sends a single line of 45,000, which is the 50,000 for the time less the 5,000 taken
  // off.
  const paid = await till.post(
    `/v1/orders/${order_id}/close-and-pay`,
    aClose([aLine({ unit_price_minor: 45_000 })]),
  );
  expect(paid.body).toMatchObject({ status: 'closed', grand_total: 45_000 });
});

test('who sells a thousandth of a cup is refused, and out of a queue has given the cup away', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const coffee = { name_localized: { 'id-ID': 'Kopi' }, unit_price_minor: 28_000, is_sellable: true };
  const add = (kind: string) => addItem(shop.db, { ...coffee, kind }).id;
  const [cup, beans] = [add('menu_item'), add('weight')];
  // The subtotal follows the quantity, so a thousandth of a cup comes to 28.
  const some = (item_id: string, quantity: number) =>
    aLine({ item_id, is_open_item: false, quantity, line_subtotal: 28_000 * quantity });
  const sell = (line: BillLine, by: Pick<typeof till, 'post'> = till, more = {}) =>
    by.post('/v1/sales', aSale(shop.outlet.id, { lines: [line], ...more }));
  expect((await sell(some(cup, 0.001))).body.error).toBe('quantity_fraction');
  expect((await sell(aLine({ quantity: 0.5 }))).body.error).toBe('quantity_fraction');
  // What is sold by weight may be a fraction.
  expect((await sell(some(beans, 0.25))).status).toBe(200);

  const { body } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [some(cup, 2)] }));
  const split = { parent_id: body.order_id, client_event_id: randomUUID() };
  // Splitting a bill mustn't be a way round the rule: a thousandth of one of the two cups is
  // refused as well.
  const part = { ...split, lines: [{ order_item_id: body.line_ids[0], units: 0.001 }] };
  const paid = await till.post(
    `/v1/orders/${randomUUID()}/close-and-pay`,
    aClose([some(cup, 0.001)], { split: part }),
  );
  expect(paid.body.error).toBe('quantity_fraction');

  // Refused sales leave no audit entry, so the one found below comes from the queue.
  expect(shop.db.list(auditEvents, { event_type: 'price_below_menu' })).toEqual([]);
  await sell(some(cup, 0.001), till.outbox, { queued: true });
  // The whole cup counts as handed over: 28,000 less the 28 paid leaves 27,972 below the menu.
  expect(shop.db.list(auditEvents, { event_type: 'price_below_menu' })).toMatchObject([
    { details: { amount: 27_972 } },
  ]);
});
