/*
 * Checks the list of recent orders through its routes: a test opens a till in a business, sells or
 * orders something there, and reads the list back. The changes go through the API as well, except
 * where an item or the start of a shift is written straight into the database.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { shifts } from '../shift/shiftRows.ts';
import { aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

/**
 * One server serves all tests here. They stay apart because each asks for a business of its own,
 * and they count on finding no earlier orders in it.
 */
const server = await startTestServer();
afterAll(() => server.close());

test('only refunds count as refunds, not the money of sales that were taken back', async () => {
  const shop = await server.business();
  await openTill(shop);
  const { owner, outlet } = shop;
  const sell = async () => (await owner.post('/v1/sales', aSale(outlet.id))).body.order_id;
  const reverse = (id: string, action: string, more = {}) =>
    owner.post(`/v1/orders/${id}/${action}`, { client_event_id: randomUUID(), reason: 'Salah', ...more });
  // This sale is voided whole. Its money goes back too, but must not show up in the sums below.
  await reverse(await sell(), 'void');
  const refunded = await sell();
  await reverse(refunded, 'refund', { amount: 8_000 });
  const issued = async () =>
    (await owner.get(`/v1/orders/recent?outlet_id=${outlet.id}`)).body.refunds_issued;
  expect(await issued()).toEqual({
    amount_minor: 8_000,
    order_count: 1,
    by_method: [{ method: 'cash', amount_minor: 8_000 }],
  });
  // Voiding the order that had a refund takes that refund out as well: the query leaves out voided
  // orders, so 8000 falls back to 0 and the list of methods is empty.
  await reverse(refunded, 'void');
  expect(await issued()).toEqual({ amount_minor: 0, order_count: 0, by_method: [] });
});

test('a past sale says what was sold by weight, and by which numbers', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const fish = shop.db.insert(items, {
    unit_price_minor: 12_000,
    is_sellable: true,
    name_localized: { 'id-ID': 'Ikan' },
    kind: 'weight',
    weight_unit_label: 'ons',
  });
  // A part inside the box, without a price but with a serial number of its own.
  const part = aLine({ parent_local_id: 'box', unit_price_minor: 0, serial_nos: ['B1'] });
  const lines = [aLine({ item_id: fish.id, serial_nos: ['A1'] }), aLine({ local_id: 'box' }), part];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  const sold = async () =>
    (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body.orders[0].lines;
  const [weighed, other] = await sold();
  expect(weighed).toMatchObject({
    weight_unit_label: 'ons',
    serials: [{ serial_no: 'A1', refunded: false }],
  });
  expect(other).not.toHaveProperty('weight_unit_label');
  expect((await till.get(`/v1/orders/${order_id}/receipt`)).body.lines[0].serial_nos).toEqual(['A1']);

  await shop.owner.post(`/v1/orders/${order_id}/refund`, {
    client_event_id: randomUUID(),
    reason: 'Rusak',
    lines: [weighed, other].map(({ id, quantity }) => ({ order_item_id: id, quantity })),
  });
  // The refund named two lines for the three that were sold, and still both numbers have to come
  // out as refunded.
  const numbers = (await sold()).flatMap((line: { serials?: object[] }) => line.serials ?? []);
  expect(numbers).toEqual([
    { serial_no: 'A1', refunded: true },
    { serial_no: 'B1', refunded: true },
  ]);
});

test('a delivery is that of the guest who got it, not of its driver', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const guest = { delivery_recipient: 'Bu Wati', delivery_phone: '0812', delivery_address: 'Jl. Kenanga 8' };
  // At the sale, customer_name holds the driver. The list has to move it to driver_name and put
  // the recipient in its place.
  const sale = { fulfillment_type: 'delivery', customer_name: 'Joko', ...guest } as const;
  await till.post('/v1/sales', aSale(shop.outlet.id, sale));
  const { orders } = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body;
  expect(orders).toMatchObject([{ customer_name: 'Bu Wati', driver_name: 'Joko', delivery_phone: '0812' }]);
  // The recipient is already the customer_name here, so the field has to be left out and not
  // repeated.
  expect(orders[0]).not.toHaveProperty('delivery_recipient');
});

test('an open bill says what it comes to now, whatever had been paid of it before', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const event = () => ({ client_event_id: randomUUID() });
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id))).body;
  const read = async () =>
    (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}&number=0001`)).body.orders[0];
  const { grand_total: first } = await read();
  await till.post(`/v1/orders/${order_id}/partial-pay`, { ...event(), method: 'cash', amount: 5_000 });
  await till.post(`/v1/orders/${order_id}/lines`, { ...event(), lines: [aLine()] });
  // The added line costs as much as the first total, so the bill doubles, and the 5000 paid in
  // between takes nothing off. The check that the first total is above 0 matters, since 0 would
  // also equal twice itself.
  expect([first > 0, await read()]).toMatchObject([true, { status: 'partial_paid', grand_total: 2 * first }]);
});

// The reference is matched from its end and without regard to case. So "1873" and "f-20431873"
// find F-20431873, while "2043" does not: it is compared with the last four characters, which are
// 1873.
test.each([
  ['1873', 1],
  ['20431873', 1],
  ['f-20431873', 1],
  ['2043', 0],
])('an app’s order of long ago is asked for by "%s": %i found', async (number, found) => {
  const shop = await server.business();
  const till = await openTill(shop);
  const ofApp = { sales_platform: 'gofood', platform_order_ref: 'F-20431873' } as const;
  await till.post('/v1/orders', anOrder(shop.outlet.id, ofApp));
  const { orders } = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}&number=${number}`)).body;
  expect(orders).toHaveLength(found);
});

test('a sale says when its shift began only where that was after it was paid', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  const lateShift = async () =>
    (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body.orders[0].payments[0]
      .late_shift_at;
  expect(await lateShift()).toBeUndefined();
  // A minute from now is surely later than the payment above, which makes the shift a late one.
  const opened_at = new Date(Date.now() + 60_000).toISOString();
  shop.db.update(shifts, till.shiftId, { opened_at });
  expect(await lateShift()).toBe(opened_at);
});
