/*
 * Runs a real test server and checks how discounts, offers and tips noted on an open bill behave
 * when another till reads or pays it. Each test begins with openTills, whose first till opens and
 * reduces bills while the second reads and closes them, so whatever the second one knows has come
 * through the server. What is owed is worked out from the stored order, and closing sends figures
 * that the server must agree with. The last test is one long story about the same offer and bill,
 * so its steps depend on their order.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * The promo figures further down name this line by its local_id, so the two must stay the same.
 */
const latte = aLine({ unit_price_minor: 100_000, local_id: 'latte' });

/** Two cashiers, the second of whom learns of a bill only what the server says. */
async function openTills() {
  const shop = await server.business();
  // The second cashier comes from shop.staff alone, without the openTill that the first one gets.
  const [first, second] = [await openTill(shop, 'cashier'), await shop.staff('cashier')];
  const openBill = async () => {
    const { order_id } = (await first.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte] }))).body;
    const path = `/v1/orders/${order_id}`;
    return {
      order_id,
      // Each call states the whole set of reductions. What a test leaves out of it is taken off
      // the bill, except a tip, which stays as it was when it isn't named.
      reduce: (more: object, till = first) =>
        till.patch(`${path}/reductions`, { client_event_id: randomUUID(), promotions: [], ...more }),
      read: async () => (await second.get(path)).body,
      // Reads the order row directly, so the sum doesn't depend on what either till was told.
      due: () => figuresOfBill(shop.db, shop.db.get(orders, order_id)).grand_total,
      addLatte: () => first.post(`${path}/lines`, { client_event_id: randomUUID(), lines: [latte] }),
      payPart: (more: object) =>
        first.post(`${path}/partial-pay`, { client_event_id: randomUUID(), method: 'cash', ...more }),
      // Closing says again which lines the till believes are on the bill: 2 means two lattes.
      close: (lines: number, more: object) =>
        second.post(`${path}/close-and-pay`, aClose(Array(lines).fill(latte), more)),
    };
  };
  return { shop, first, openBill };
}

test('a share that a manager agreed to is paid at another till, also of what was ordered since', async () => {
  const { shop, first, openBill } = await openTills();
  // With a limit of 20 percent, the 50 percent below needs the manager's approval.
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 20 });
  const manager = await shop.staff('manager');
  const { token: override_token } = (
    await first.post('/v1/auth/manager-override', {
      user_id: manager.user.id,
      outlet_id: shop.outlet.id,
      pin: '1234',
      capability: 'sales.discount.over_threshold',
    })
  ).body;
  const bill = await openBill();
  const { discount_approval_id } = (
    await first.post('/v1/discount-approvals', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      override_token,
      amount: 50_000,
      base: 100_000,
    })
  ).body;
  // The amount fits one latte, 50,000 of 100,000, while the rule carries the percentage that has
  // to hold when the bill grows.
  const half = {
    discount: { amount: 50_000, reason: 'Diskon 50%', rule: { kind: 'percent', value: '50' } },
    discount_approval_id,
  };
  expect((await bill.reduce(half)).status).toBe(204);
  await bill.addLatte();
  // Two lattes are 200,000 and half of that is 100,000. Had the fixed amount been kept, 150,000
  // would be due.
  expect(bill.due()).toBe(100_000);
  expect(await bill.read()).toMatchObject({
    manual_discount_reason: 'Diskon 50%',
    manual_discount_rule: { value: '50' },
    discount_approval: { discount_approval_id, approver_user_id: manager.user.id },
  });

  const other = await openBill();
  await other.reduce(half);
  // The approval is already bound to the first bill, so the same request on a second one notes the
  // discount without it.
  expect((await other.read()).discount_approval).toBeUndefined();
  const off = { discount_total: 100_000, manual_discount_reason: 'Diskon 50%' };
  // The closing till has to name the approval itself: the same figures are refused without it and
  // accepted with it.
  expect((await bill.close(2, off)).body.error).toBe('discount_limit_exceeded');
  expect((await bill.close(2, { ...off, discount_approval: { discount_approval_id } })).status).toBe(200);
});

test.each([
  ['approval', 204, 10_000],
  // Only by hand: offers are everybody's to give.
  ['deny', 403, 0],
])('a discount of somebody whose right is "%s" is answered by %i', async (mode, status, kept) => {
  const { shop, openBill } = await openTills();
  const changes = [{ role: 'cashier', capability: 'sales.discount.manual', mode }];
  await shop.owner.patch('/v1/role-permissions', { changes });
  const bill = await openBill();
  const discount = { amount: 10_000, reason: 'Tetangga' };
  expect((await bill.reduce({ discount })).status).toBe(status);
  // Where the right is denied this request carries no discount, which equals the none on the bill,
  // so it passes. Otherwise it repeats the same 10,000, which must not be taken off twice.
  expect((await bill.reduce({ ...(kept > 0 && { discount }) })).status).toBe(204);
  expect(bill.due()).toBe(100_000 - kept);
});

test('an offer follows the bill to another till, which never learns the code, until it is taken away', async () => {
  const { shop, openBill } = await openTills();
  const offer = {
    internal_name: 'Hemat 10%',
    name_localized: { 'id-ID': 'Hemat 10%' },
    kind: 'percent_off',
    value: { percent: 10 },
    requires_coupon_code: true,
    coupon_code: 'KOPI10',
  };
  const { id: promotion_id } = (await shop.owner.post('/v1/promotions', offer)).body;
  const bill = await openBill();
  // A wrong code is no error for the request. The offer is just left out of what the bill is
  // given, so the full price stays due.
  await bill.reduce({ promotions: [{ promotion_id, coupon_code: 'TEH10' }] });
  expect(bill.due()).toBe(100_000);
  await bill.reduce({ promotions: [{ promotion_id, coupon_code: 'kopi10' }] });
  expect(bill.due()).toBe(90_000);
  const read = await bill.read();
  expect(read.declared_promotions).toMatchObject([{ promotion_id, coupon: true, may_change: true }]);
  // Looks through the whole answer in either case of letters, so the code may not turn up under
  // another field either.
  expect(JSON.stringify(read)).not.toMatch(/kopi10/i);

  const amounts = { discount_minor: 10_000, discount_gross_minor: 10_000 };
  // The promotion as the closing till has worked it out: 10 percent of one latte, 10,000, on the
  // line with that local_id.
  const promo = {
    engine: '1',
    mode: 'unchecked' as const,
    coupon_codes: [],
    promotions: [{ promotion_id, amount_minor: 10_000, amount_gross_minor: 10_000 }],
    lines: [{ line_ref: 'latte', promotion_id, units: '1', free: false, ...amounts }],
  };
  const off = { discount_total: 10_000, promo_discount_amount: 10_000, promo };
  const plain = await openBill();
  // This bill never had the offer noted. The same figures are accepted further down for the bill
  // that has.
  expect((await plain.close(1, off)).body.error).toBe('promo_changed');

  // Whoever has paid a part of it with the offer keeps it, and so do the others.
  await bill.payPart({
    amount: 30_000,
    bill_total_minor: 90_000,
    bill_breakdown: { discount_total: 10_000 },
    promo,
  });
  // Once a part is paid, a request that changes no tip has nothing left to do, and is refused
  // instead of dropping the offer.
  expect((await bill.reduce({})).body.error).toBe('promotions_promised');
  // Each round differs from the tip noted before, first 0 to 5,000 and then back to 0, so neither
  // is refused as a request without effect.
  for (const tip_amount of [5_000, 0]) {
    await bill.reduce({ tip_amount });
    expect(await bill.read()).toMatchObject({ tip_amount, declared_promotions: [{ promotion_id }] });
  }
  // Of the 90,000 due, 30,000 has been paid.
  const rest = { payment: { method: 'cash', amount: 60_000 } };
  expect((await bill.close(1, { ...off, ...rest })).status).toBe(200);

  // Others had paid it, and have got all of it back: its own guests have paid with no offer.
  const path = `/v1/orders/${bill.order_id}`;
  const back = () => ({ client_event_id: randomUUID(), reason: 'Salah meja' });
  const sold = shop.db.list(orderItems, { order_id: bill.order_id });
  const lines = sold.map((line) => ({ order_item_id: line.id, quantity: '1' }));
  expect((await shop.owner.post(`${path}/refund`, { ...back(), lines })).status).toBe(200);
  expect((await shop.owner.post(`${path}/void`, { ...back(), opens_again: true })).status).toBe(200);
  // The reopened bill is a new order, found by an event id made from the old order's id.
  const opened = { status: 'open', client_event_id: `again:${bill.order_id}` } as const;
  const { id, terms } = shop.db.first(orders, opened)!;
  expect(terms).toEqual({});
  const none = { client_event_id: randomUUID(), promotions: [] };
  // A bill that still held a promise would refuse this empty request, as happened above, so the
  // 204 shows that none was carried over.
  expect((await shop.owner.patch(`/v1/orders/${id}/reductions`, none)).status).toBe(204);

  const last = await openBill();
  await last.reduce({ promotions: [{ promotion_id, coupon_code: 'KOPI10' }] });
  // An empty list takes the offer away as long as nobody has paid with it.
  await last.reduce({});
  expect([last.due(), (await last.read()).declared_promotions]).toEqual([100_000, []]);
});
