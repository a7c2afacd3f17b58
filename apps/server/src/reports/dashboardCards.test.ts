/*
 * Tests the staff and promotions cards of the dashboard with requests to a running test server.
 * Each test sets up its own business and till, sells through the API, and then rewrites times in
 * the order rows, so that sales of last week or slow service need no waiting. Both share one
 * server, which is closed at the end.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { promotionUses } from '../promo/promotionRows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const event = () => ({ client_event_id: randomUUID(), reason: 'Salah' });

async function aDay() {
  const shop = await server.business();
  const till = await openTill(shop);
  // The day by the outlet's clock, not the machine's, because the cards are asked for business
  // days.
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const sell = async () => (await till.post('/v1/sales', aSale(shop.outlet.id))).body.order_id as string;
  const read = async (card: string) =>
    (await shop.owner.get(`/v1/dashboard/${card}?from=${today}&to=${today}`)).body.rows;
  return { shop, till, today, sell, read };
}

test('a refund counts with whoever made the sale, and a bill that was paid at once tells no serving time', async () => {
  const { shop, till, sell, read } = await aDay();
  await sell();
  const [slow, returned, lastWeek, tooLate] = [await sell(), await sell(), await sell(), await sell()];
  const ago = (ms: number) => new Date(Date.now() - ms).toISOString();
  // Ten minutes of serving. The other bills are closed within a minute of opening and give no
  // time, so the average stays at 600 seconds.
  shop.db.update(orders, slow, { opened_at: ago(600_000), closed_at: ago(0) });
  const WEEK = 7 * 86_400_000;
  // One second more than a week ago lies before this same moment last week, so it makes up the
  // 28,000 of the earlier span.
  shop.db.update(orders, lastWeek, { closed_at: ago(WEEK + 1000) });
  // Today is not so far yet.
  shop.db.update(orders, tooLate, { closed_at: ago(WEEK - 60_000) });
  await shop.owner.post(`/v1/orders/${returned}/refund`, { ...event(), amount: 10_000 });
  // Five sales of 28,000 were made and two moved to last week: 3 * 28,000 - 10,000 = 74,000. The
  // refunded bill still counts as an order.
  expect(await read('staff')).toEqual([
    {
      user_id: till.user.id,
      name: till.user.display_name,
      orders_count: 3,
      discount_minor: 0,
      paid_minor: 74_000,
      net_sales_minor: 74_000,
      refund_count: 1,
      refund_minor: 10_000,
      serving_seconds: 600,
      previous_paid_minor: 28_000,
    },
  ]);
});

test('offers count the bills that have them, none that was taken back or refunded whole, and stand there also unused', async () => {
  const { shop, sell, today, read } = await aDay();
  const offer = { internal_name: 'Hemat', name_localized: { 'id-ID': 'Hemat' }, usage_limit_total: 20 };
  const kind = { kind: 'percent_off', value: { percent: 10 } };
  const { id: promotion_id } = (await shop.owner.post('/v1/promotions', { ...offer, ...kind })).body;
  const use = { units: 1, free: false, discount_net: 2_500, discount_gross: 2_800, customer_id: null };
  // Records a use on the bill's first line straight in the database, and hands the id back so that
  // calls can be nested.
  const giveTo = (order_id: string) => {
    const [line] = shop.db.list(orderItems, { order_id });
    shop.db.insert(promotionUses, { ...use, promotion_id, order_id, order_item_id: line!.id });
    return order_id;
  };
  giveTo(await sell());
  await shop.owner.post(`/v1/orders/${giveTo(await sell())}/void`, event());
  await shop.owner.post(`/v1/orders/${giveTo(await sell())}/refund`, { ...event(), amount: 28_000 });
  const forgotten = { ...offer, internal_name: 'Pagi', usage_limit_total: null };
  const { id: unused } = (await shop.owner.post('/v1/promotions', { ...forgotten, ...kind })).body;
  await shop.owner.post('/v1/promotions', {
    ...forgotten,
    ...kind,
    valid_to: `${addDays(today, -1)}T00:00:00Z`,
  });
  shop.db.update(orders, giveTo(await sell()), { closed_at: `${addDays(today, -3)}T05:00:00.000Z` });
  // One bill remains within the day, but the limit counts 2: the use of three days ago takes from
  // it as well. The offer that ended yesterday is missing.
  expect(await read('promotions')).toEqual([
    { promotion_id, name: 'Hemat', bills_count: 1, discount_minor: 2_800, limit: { used: 2, of: 20 } },
    { promotion_id: unused, name: 'Pagi', bills_count: 0, discount_minor: 0 },
  ]);
});
