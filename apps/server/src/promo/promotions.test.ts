/*
 * Plays owners, managers and tills against the promotion, sale and refund routes of a running test
 * server, and checks both the answers and the stored rows. Each test takes its own business, so
 * uses and limits of one don't reach another. Most go through shopWith, which makes an offer and
 * opens a till, then through off, which builds the discount that a till claims, and saleOf, which
 * puts it on a sale of one latte.
 */
import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import { outlets } from '../outlet/outlets.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { promotionUses } from './promotionRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

const tenth = {
  internal_name: 'Hemat 10%',
  name_localized: { 'id-ID': 'Hemat 10%' },
  kind: 'percent_off',
  value: { percent: 10 },
};
const latte = aLine({ unit_price_minor: 100_000, local_id: 'latte' });

/**
 * Fields in `more` replace those of the tenth, so a test can add a limit, a code or another rule.
 * A refused offer fails the test here and not at some later sale.
 */
async function shopWith(more: object = {}) {
  const shop = await server.business();
  const { status, body } = await shop.owner.post('/v1/promotions', { ...tenth, ...more });
  expect(status).toBe(200);
  const till = await openTill(shop, 'cashier');
  return { shop, till, promotion: body as Promotion };
}

/** As a till says that a promotion took this much off the only line. */
const off = (promotion_id: string, amount: number, coupon_codes: string[] = []) => ({
  discount_total: amount,
  promo_discount_amount: amount,
  promo: {
    engine: '1',
    mode: 'unchecked' as const,
    promotions: [{ promotion_id, amount_minor: amount, amount_gross_minor: amount }],
    lines: [
      {
        line_ref: 'latte',
        promotion_id,
        units: '1',
        free: false,
        discount_minor: amount,
        discount_gross_minor: amount,
      },
    ],
    coupon_codes,
  },
});
/**
 * What is in `more` comes last, so it may replace the lines as well as add a discount.
 */
const saleOf = (shop: TestBusiness, more: object, line: BillLine = latte) =>
  aSale(shop.outlet.id, { lines: [line], ...more });

test('a sale has what its promotion gives, and nothing that a till invents', async () => {
  const { shop, till, promotion } = await shopWith();
  await shop.owner.patch('/v1/tenant', {
    manual_discount_limit_pct: 20,
    manual_discount_includes_presets: false,
  });
  const sell = (more: object) => till.post('/v1/sales', saleOf(shop, more));
  // A tenth of 100,000 is 10,000, so only the first claim is what the offer gives. The next two
  // claim 90,000, from the same offer and from one that doesn't exist. The last names no promotion
  // and is therefore held against the limit of 20 percent.
  expect((await sell(off(promotion.id, 10_000))).status).toBe(200);
  expect((await sell(off(promotion.id, 90_000))).body.error).toBe('promo_changed');
  expect((await sell(off(randomUUID(), 90_000))).body.error).toBe('promo_changed');
  expect((await sell({ discount_total: 90_000 })).body.error).toBe('discount_limit_exceeded');
  // Of four attempts one left an order: a refused sale stores nothing.
  expect(shop.db.list(orders)).toHaveLength(1);
  // Where promotions count toward the limit, a tenth is more than a cashier may give.
  await shop.owner.patch('/v1/tenant', {
    manual_discount_limit_pct: 5,
    manual_discount_includes_presets: true,
  });
  expect((await sell(off(promotion.id, 10_000))).body.error).toBe('discount_limit_exceeded');
});

test('who has heard a total pays it, though the offer has ended since; a used-up one can’t be had', async () => {
  const { shop, till, promotion } = await shopWith({ usage_limit_total: 2 });
  const path = `/v1/promotions/${promotion.id}`;
  // This change puts the offer as it was before into `former`, not yet archived, and the first
  // sale still gets its discount.
  await shop.owner.patch(path, { archived: true });
  const sell = () => till.post('/v1/sales', saleOf(shop, off(promotion.id, 10_000)));
  const first = await sell();
  expect(first.status).toBe(200);
  await shop.owner.patch(path, { archived: false });
  // The second sale uses up the limit of 2, so the third is refused with the reason that the total
  // is exhausted.
  expect((await sell()).status).toBe(200);
  expect((await sell()).body).toMatchObject({
    error: 'promo_changed',
    reasons: [{ promotionId: promotion.id, code: 'cap_total_exhausted' }],
  });
  // A bill that was taken back has used nothing.
  await shop.owner.post(`/v1/orders/${first.body.order_id}/void`, {
    client_event_id: randomUUID(),
    reason: 'Salah',
  });
  // The void brings the count from 2 down to 1, which leaves room for exactly this sale.
  expect((await sell()).status).toBe(200);
});

test('an offer for one use is free again once its sale was refunded whole, and its receipt still names it', async () => {
  const { shop, till, promotion } = await shopWith({ usage_limit_total: 1 });
  const sell = () => till.post('/v1/sales', saleOf(shop, off(promotion.id, 10_000)));
  const { order_id } = (await sell()).body;
  const usesAfterRefundOf = async (amount: number) => {
    const refund = { client_event_id: randomUUID(), reason: 'Salah', amount };
    expect((await shop.owner.post(`/v1/orders/${order_id}/refund`, refund)).status).toBe(200);
    const { promotions } = (await shop.owner.get('/v1/promotions')).body;
    return (promotions as Promotion[])[0]!.use_count;
  };
  // The guest paid 90,000. After 40,000 is given back the use still counts; the other 50,000 makes
  // the refund whole and the count 0. The two calls run one after the other, as the array is
  // written.
  expect([await usesAfterRefundOf(40_000), await usesAfterRefundOf(50_000)]).toEqual([1, 0]);
  // The use stays in the table and merely stops counting, because the receipt finds the name of
  // the offer through it.
  expect(shop.db.list(promotionUses, { order_id })).toHaveLength(1);
  // The freed use goes to the first of these sales, and the second finds the limit reached again.
  expect([(await sell()).status, (await sell()).body.error]).toEqual([200, 'promo_changed']);
});

test('nor does it stay used when only what it was for came back', async () => {
  const { shop, till, promotion } = await shopWith({ usage_limit_total: 1 });
  const tea = aLine({ unit_price_minor: 20_000, local_id: 'tea' });
  // The offer takes its 10,000 off the latte alone; the tea is on the bill at its full price.
  const sale = aSale(shop.outlet.id, { lines: [latte, tea], ...off(promotion.id, 10_000), queued: true });
  const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
  const usesAfterRefundOf = async (...prices: number[]) => {
    // Each call gives back half a unit of the lines with these prices. After the first, half of
    // both is back and the use counts. After the second the latte is back whole while half the tea
    // is still sold, and the use is free all the same.
    const lines = shop.db
      .list(orderItems, { order_id, unit_price_minor: prices })
      .map(({ id }) => ({ order_item_id: id, quantity: '0.5' }));
    const refund = { client_event_id: randomUUID(), reason: 'Salah', lines };
    expect((await shop.owner.post(`/v1/orders/${order_id}/refund`, refund)).status).toBe(200);
    const { promotions } = (await shop.owner.get('/v1/promotions')).body;
    return (promotions as Promotion[])[0]!.use_count;
  };
  expect([await usesAfterRefundOf(100_000, 20_000), await usesAfterRefundOf(100_000)]).toEqual([1, 0]);
});

test('what an offer took off is as much as the till took off, though the owner has changed the tax meanwhile', async () => {
  const { shop, till, promotion } = await shopWith();
  const rate = (ppn_rate: string) => shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { ppn_rate });
  // The outlet ends at 11 percent, while the figures below are those of a till that still reckons
  // with 12.
  await rate('12');
  await rate('11');
  const taxed = { open_taxable: true, open_apply_ppn: true, open_tax_inclusive: true };
  // With 12 percent included, 100,000 is 89,286 before tax. The discount of 10,000 is 8,929 before
  // tax, which leaves 80,357 and a tax of 9,643, together 90,000.
  const line = { ...latte, ...taxed, line_subtotal: 89_286, line_tax_total: 9_643 };
  const { promo } = off(promotion.id, 10_000);
  const net = { discount_minor: 8_929 };
  const given = { ...promo, lines: promo.lines.map((each) => ({ ...each, ...net })) };
  const figures = { subtotal: 89_286, discount_total: 8_929, promo_discount_amount: 8_929, tax_total: 9_643 };
  const sale = { ...figures, promo: given, queued: true, grand_total: 90_000 };
  const { body } = await till.outbox.post('/v1/sales', saleOf(shop, sale, line));
  const [use] = shop.db.list(promotionUses, { order_id: body.order_id });
  // At 11 percent the net discount would be 9,009, so 8,929 shows that the till's own figure was
  // stored.
  expect(use).toMatchObject({ discount_net: 8_929, discount_gross: 10_000 });
});

test('out of a queue the sale stands, and the owner learns of the difference', async () => {
  const { shop, till, promotion } = await shopWith({ usage_limit_total: 1 });
  // This sale takes the only use, so the queued one below claims an offer that is already used up.
  await till.post('/v1/sales', saleOf(shop, off(promotion.id, 10_000)));
  const late = saleOf(shop, { ...off(promotion.id, 10_000), queued: true });
  const { status, body } = await till.outbox.post('/v1/sales', late);
  expect(status).toBe(200);
  // The same reason that refuses a direct sale comes back here beside a status of 200.
  expect(body.promotion.reasons).toEqual([{ promotionId: promotion.id, code: 'cap_total_exhausted' }]);
  const types = shop.db.list(auditEvents, { order_id: body.order_id }).map(({ event_type }) => event_type);
  expect(types).toContain('promotion_differs');
});

test('a manager looks after the offers of their own outlets, and of the whole business', async () => {
  const { shop, promotion } = await shopWith();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const manager = await shop.staff('manager');
  const end = async () => (await manager.patch(`/v1/promotions/${promotion.id}`, { archived: true })).status;
  // The owner sets the outlets, so that only the manager's right to end the offer is tested.
  const holdAt = (outlet_ids: string[]) =>
    shop.owner.patch(`/v1/promotions/${promotion.id}`, { conditions: { outlet_ids } });
  // The offer names no outlet yet, so it holds for the whole business. Next it names the manager's
  // outlet among others, which is enough, and at last only Depok, which is not.
  expect(await end()).toBe(200);
  await holdAt([depok, shop.outlet.id]);
  expect(await end()).toBe(200);
  await holdAt([depok]);
  expect(await end()).toBe(403);
});

test('codes are told to nobody who only sells, and open their offer in any spelling', async () => {
  const { shop, till, promotion } = await shopWith({ requires_coupon_code: true, coupon_code: ' kopi10 ' });
  // The code was sent in small letters with spaces around it, and is kept trimmed and in capitals.
  expect(promotion.coupon_code).toBe('KOPI10');
  // The whole answer is searched as text, so the code would be noticed in any field and in any
  // spelling.
  expect(JSON.stringify((await till.get('/v1/promotions')).body)).not.toMatch(/kopi10/i);
  const sell = (...codes: string[]) => till.post('/v1/sales', saleOf(shop, off(promotion.id, 10_000, codes)));
  expect((await sell()).body.reasons[0].code).toBe('coupon_required');
  expect((await sell('kopi10')).status).toBe(200);
  const twin = { ...tenth, requires_coupon_code: true, coupon_code: 'KOPI10' };
  // While an offer that isn't archived holds the code, a second one can't have it.
  expect((await shop.owner.post('/v1/promotions', twin)).body.error).toBe('promotion_code_taken');

  // Once it asks for none, another may have it, and everybody gets the first one.
  const open = { requires_coupon_code: false };
  expect((await shop.owner.patch(`/v1/promotions/${promotion.id}`, open)).body.coupon_code).toBeUndefined();
  expect((await shop.owner.post('/v1/promotions', twin)).status).toBe(200);
  // This sale brings no code, like the one refused above, and passes because the offer no longer
  // asks for one.
  expect((await sell()).status).toBe(200);
});

// Each row has a value that yields no discount: nothing per cent, no amount, nothing to buy, or a
// bundle without items.
test.each([
  ['percent_off', { percent: 0 }],
  ['fixed_off', {}],
  ['bxgy', { buy_qty: 0 }],
  ['bundle_price', { item_ids: [] }],
])('refuses a rule that no till could work out: %s', async (kind, value) => {
  const shop = await server.business();
  const { body } = await shop.owner.post('/v1/promotions', { ...tenth, kind, value });
  expect(body.error).toBe('promotion_value_invalid');
});

// Latte at 32,000 and Es Kopi at 28,000 come to 60,000, of which the guest paid 32,000 as the
// second cup was free. Returning the Latte leaves a cup worth 28,000, so 4,000 goes back, and
// later 28,000. With another tenth off, 3,200, the guest paid 28,800; the kept cup is then worth
// 25,200, and 3,600 goes back first.
test.each([
  ['the free cup alone', 0, [4_000, 28_000]],
  ['a tenth off what was left, too', 3_200, [3_600, 25_200]],
])('whoever returns the paid cup and keeps the free one pays for that: %s', async (_, more, refunds) => {
  const { shop, till, promotion } = await shopWith();
  const item = async (name: string, unit_price_minor: number) => {
    const body = { name_localized: { 'id-ID': name }, kind: 'menu_item', unit_price_minor };
    const { id } = (await shop.owner.post('/v1/items', body)).body.item;
    return aLine({ item_id: id, is_open_item: false, unit_price_minor, local_id: name });
  };
  const lines = [await item('Latte', 32_000), await item('Es Kopi', 28_000)];
  const { body: bogo } = await shop.owner.post('/v1/promotions', {
    ...tenth,
    kind: 'bxgy',
    value: { buy_qty: 1, get_qty: 1, get_discount_bp: 10_000, get_discount_percent: 100 },
  });
  const { body: bill } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }));
  const { promo } = off(bogo.id, 28_000);
  // The tenth is named only among the totals of the claim; its lines tell of the free cup alone.
  // In the first case the tenth comes with an amount of 0.
  const promotions = [...promo.promotions, ...off(promotion.id, more).promo.promotions];
  const close = aClose(lines, { discount_total: 28_000 + more, promo: { ...promo, promotions } });
  expect((await till.post(`/v1/orders/${bill.order_id}/close-and-pay`, close)).status).toBe(200);
  // What the owner changes later is nothing to this guest.
  await shop.owner.patch(`/v1/promotions/${bogo.id}`, { value: { buy_qty: 5, get_qty: 1 } });
  const past = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body.orders[0];
  // Under the changed rule five cups would have to be bought, yet the bill still shows one free
  // unit.
  expect(past.lines[1].promotions).toEqual([{ discount_minor: 28_000, free_units: 1 }]);
  const back = async (line: number) => {
    const { id } = shop.db.list(orderItems, { order_id: bill.order_id })[line]!;
    const { body } = await shop.owner.post(`/v1/orders/${bill.order_id}/refund`, {
      client_event_id: randomUUID(),
      reason: 'Salah buat',
      lines: [{ order_item_id: id, quantity: '1' }],
    });
    return body.amount;
  };
  // The order matters: the paid cup goes back first, while the free one is still with the guest.
  // Together the refunds are what was paid, 32,000 or 28,800.
  expect([await back(0), await back(1)]).toEqual(refunds);
});
