/*
 * Checks the reports by selling and taking back over the HTTP routes and then reading the figures
 * straight from the shop's database. Each test asks for a business with an open till, and its
 * helpers sell, reverse and backdate. Where a test needs a state that the routes don't give it, it
 * rewrites the rows itself, so the order of steps matters: a sale is backdated before it is
 * reversed if the money is to go back on a later day.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { NewSale } from '@meradin/wire/bills/sales';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders, payments, refunds } from '../bills/rows.ts';
import { addItem, items } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { devices } from '../core/identity.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { salesByDay, salesByMethod, salesSummary, salesTaxes } from './salesFigures.ts';
import { salesTables } from './salesTables.ts';
import { goodsSold } from './soldGoods.ts';

/**
 * One server serves all the tests, which keep apart by each having a shop of their own.
 */
const server = await startTestServer();
afterAll(() => server.close());

async function aShop(about: Parameters<typeof server.business>[0] = {}) {
  const shop = await server.business(about);
  const { owner, outlet, db } = shop;
  const till = await openTill(shop);
  const clock = outletClock(outlet);
  const today = businessToday(Date.now(), clock);
  return {
    db,
    owner,
    clock,
    today,
    // Without arguments this is today, with one it is that single day. Both ends count.
    span: (from = today, to = from) => ({ outlets: [outlet], from, to }),
    xReport: async () => (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body,
    async sell(more: Partial<NewSale> = {}): Promise<string> {
      // Out of a queue a sale counts as the till declares it, whatever the outlet's taxes are.
      return (await till.outbox.post('/v1/sales', aSale(outlet.id, { queued: true, ...more }))).body.order_id;
    },
    // `more` comes last, so a test can add an amount, lines or the device whose drawer pays.
    reverse: (id: string, action: 'void' | 'refund', more = {}) =>
      owner.post(`/v1/orders/${id}/${action}`, { client_event_id: randomUUID(), reason: 'Salah', ...more }),
    /** Somebody reserves a table, pays ahead, and gets it back. */
    async changeOfMind() {
      const { body } = await till.post('/v1/reservations', {
        client_event_id: randomUUID(),
        outlet_id: outlet.id,
        contact_name: 'Ratna',
        party_size: 2,
        reserved_for: new Date(Date.now() + 3_600_000).toISOString(),
        payment: { method: 'cash', amount: 50_000 },
      });
      // The answer is checked here because the caller looks only at sums, where a deposit that
      // stayed in would be hard to trace.
      const cancel = { client_event_id: randomUUID(), status: 'cancelled', deposit: 'return' };
      expect((await owner.post(`/v1/reservations/${body.id}/status`, cancel)).status).toBe(200);
    },
    /** Another outlet, which can hand out cash. */
    async drawerElsewhere(): Promise<string> {
      const { id: outlet_id } = db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
      const since = { paired_at: new Date().toISOString(), last_processed_seq: 0 };
      const { id: device_id } = db.insert(devices, { ...since, outlet_id, device_kind: 'cashier' });
      const shift = { outlet_id, device_id, cashier_user_id: owner.user.id, opening_float: 0 };
      // The device needs an open shift before cash can be handed out from it.
      await owner.post('/v1/shifts', { ...shift, client_event_id: randomUUID() });
      return device_id;
    },
    /** As if the sale had been made then. */
    backdate(id: string, at: string) {
      // Order and payments have to move together: sales are found by when they closed, money by
      // when it was processed. Only payments that exist by now are moved, so what is refunded
      // afterwards stays on today.
      db.update(orders, id, { closed_at: at });
      for (const payment of db.list(payments, { order_id: id }))
        db.update(payments, payment.id, { processed_at: at });
    },
  };
}

test('a day agrees with the report of its shift', async () => {
  const shop = await aShop();
  const { id: customer_id } = shop.db.insert(customers, { name: 'Bu Ani', phone: '0811' } as never);
  // On goods of 67,000 less 6,700 these make 60,300 + 5,000 + 2,500 + 1,000 - 50 = 68,750. Each
  // kind of charge is there once, so that one counted on the wrong side would show.
  const charged = {
    tax_total: 5_000,
    service_charge_total: 2_500,
    tip_amount: 1_000,
    rounding_adjustment: -50,
  };
  const lines = [aLine({ quantity: 2 }), aLine({ open_name: 'Roti', unit_price_minor: 11_000 })];
  await shop.sell();
  const refunded = await shop.sell({ lines, discount_total: 6_700, ...charged });
  // A refund by amount touches money but no pieces. The next one, by line, also brings one Latte
  // back.
  await shop.reverse(refunded, 'refund', { amount: 10_000 });
  const returned = await shop.sell({ lines, tax_total: 6_700 });
  const [latte] = shop.db.list(orderItems, { order_id: returned, name: 'Latte' });
  await shop.reverse(returned, 'refund', { lines: [{ order_item_id: latte!.id, quantity: '1' }] });
  await shop.sell({ payment: { method: 'tab', amount: 28_000 }, bon: { customer_id } });
  // Sold and voided on the same day, this sale drops out of the transactions and is seen in the
  // void count alone.
  await shop.reverse(await shop.sell({ payment: { method: 'qris', amount: 28_000 } }), 'void');

  // A deposit that comes and goes on the same day must add neither a sale nor a void.
  await shop.changeOfMind();

  const z = await shop.xReport();
  const day = salesSummary(shop.db, shop.span());
  // Held against a plain number first, since the comparison below would also pass if both reports
  // were wrong alike.
  expect(day.void_count).toBe(1);
  // Five sales less the voided one make four. The shift report's net sales are already less the
  // refunds, so these are added again to reach the gross. Unpaid is the one sale on the tab.
  expect(day).toMatchObject({
    transactions_count: 4,
    gross_sales_minor: z.net_sales + z.refund_amount,
    net_sales_minor: z.net_sales_pretax,
    discount_total_minor: z.discounts,
    refund_amount_minor: z.refund_amount,
    refund_count: z.refund_count,
    void_count: z.void_count,
    tip_total_minor: 1_000,
    unpaid_minor: 28_000,
  });
  const methods = salesByMethod(shop.db, shop.span());
  const kept = methods.map((row) => [row.method, row.gross_minor - row.refunded_minor]);
  // The shift report still names qris, with 0, after its only payment was voided, while the list
  // of methods may have no row for it.
  expect({ ...Object.fromEntries(kept), qris: 0 }).toEqual(z.payment_breakdown);

  const { items: goods, categories } = goodsSold(shop.db, shop.span());
  // Lattes are 1 + 2 + 2 + 1 from the four sales that stand, without the voided one. Only the
  // refund by line counts as a piece returned.
  expect(goods).toMatchObject([
    { name_id: 'Latte', qty_sold: 6, refunded_qty: 1 },
    { name_id: 'Roti', qty_sold: 2, refunded_qty: 0 },
  ]);
  // Discount and the refund by amount belong to no single line, yet the goods together must come
  // to the same net as the shift.
  expect(goods.reduce((sum, { net_minor }) => sum + net_minor, 0)).toBe(z.net_sales_pretax);
  expect(categories).toMatchObject([{ net_minor: z.net_sales_pretax, qty_sold: 8, refunded_qty: 1 }]);
  // Eight pieces sold less the one that came back.
  expect(day.items_sold).toBe(7);
});

test('money that goes back over the outlet’s own way to pay is off its sum in the shift report', async () => {
  const shop = await aShop();
  const order_id = await shop.sell({ payment: { method: 'qris', amount: 28_000 } });
  const [paid] = shop.db.list(payments, { order_id });
  // The sale is made as plain qris and gets the outlet's own name only in its row, before the
  // refund that has to be found under that name.
  shop.db.update(payments, paid!.id, { custom_method_name: 'GoPay toko' });
  await shop.reverse(order_id, 'refund', { amount: 28_000 });
  const { custom_methods } = await shop.xReport();
  // Both sums stay visible, 28,000 in and 28,000 out, rather than the row vanishing because they
  // cancel out.
  expect(custom_methods).toMatchObject([{ name: 'GoPay toko', gross_minor: 28_000, refunded_minor: 28_000 }]);
});

test('a tip that went back is nobody’s to share, in no report', async () => {
  const shop = await aShop();
  const lines = [aLine({ unit_price_minor: 100_000 })];
  const order_id = await shop.sell({ lines, tip_amount: 20_000, service_charge_total: 5_000 });
  const [line] = shop.db.list(orderItems, { order_id });
  // The service charge goes back along with the line, but the tip only because it is asked for:
  // 100,000 + 5,000 + 20,000 = 125,000.
  const all = { lines: [{ order_item_id: line!.id, quantity: '1' }], refund_tip: true };
  expect((await shop.reverse(order_id, 'refund', all)).body.amount).toBe(125_000);
  const z = await shop.xReport();
  expect([z.tips - z.refunded_tips, z.net_sales]).toEqual([0, 0]);
  expect(salesSummary(shop.db, shop.span()).tip_total_minor).toBe(0);
  expect(salesTaxes(shop.db, shop.span()).service_charge_total_minor).toBe(0);
  const { body } = await shop.owner.get(`/v1/accounting/trial-balance?as_of=${shop.today}`);
  // With sale and refund on one day no account has a balance left, so none is listed.
  expect(body.accounts).toEqual([]);
});

test('a bag of 250 grams is one of the goods that were sold, as on its receipt', async () => {
  const shop = await aShop();
  // The quantity is in grams and the price is for one gram: 250 times 70 make 17,500 for a single
  // bag.
  const weighed = { open_name: 'Keripik', quantity: 250, unit_price_minor: 70, weight_unit_label: 'gram' };
  const order_id = await shop.sell({ lines: [aLine(weighed), aLine({ quantity: 2 })] });
  // One bag and two Lattes, not 252 pieces.
  expect(salesSummary(shop.db, shop.span()).items_sold).toBe(3);
  const [crisps] = shop.db.list(orderItems, { order_id, name: 'Keripik' });
  // All 250 grams have to go back for the bag to count as one piece returned.
  await shop.reverse(order_id, 'refund', { lines: [{ order_item_id: crisps!.id, quantity: '250' }] });
  expect(goodsSold(shop.db, shop.span()).items).toMatchObject([
    { name_id: 'Latte', qty_sold: 2, refunded_qty: 0 },
    { name_id: 'Keripik', qty_sold: 1, refunded_qty: 1 },
  ]);
});

test('what sells best is what guests have kept, in each list and at the till', async () => {
  const shop = await aShop();
  const [outlet] = shop.span().outlets;
  const menu = ['Latte', 'Croissant', 'Pisang'].map((name) =>
    addItem(shop.db, {
      name_localized: { 'id-ID': name },
      kind: 'menu_item',
      unit_price_minor: 20_000,
    } as never),
  );
  // One Latte, three Croissants and two Pisang. The lines must point to the menu and drop the open
  // name, or the till's list, which answers with item ids, could not know them.
  const lines = [1, 3, 2].map((quantity, at) =>
    aLine({
      item_id: menu[at]!.id,
      is_open_item: false,
      open_name: undefined,
      quantity,
      unit_price_minor: 20_000,
    }),
  );
  const order_id = await shop.sell({ lines });
  // The quantities differ from each other, so a quantity is enough to find its line again.
  const [one, three] = [1, 3].map((quantity) => shop.db.list(orderItems, { order_id, quantity })[0]!);
  const back = [
    { order_item_id: one!.id, quantity: '1' },
    { order_item_id: three!.id, quantity: '2' },
  ];
  // Leaves no Latte, one Croissant and two Pisang. By what was sold Croissant would lead, by what
  // was kept it is Pisang.
  await shop.reverse(order_id, 'refund', { lines: back });
  const ranked = ['Pisang', 'Croissant', 'Latte'];
  expect(goodsSold(shop.db, shop.span()).items.map(({ name_id }) => name_id)).toEqual(ranked);
  const { body } = await shop.owner.get(`/v1/outlets/${outlet!.id}/best-sellers`);
  const names = (body.item_ids as string[]).map(
    (id) => menu.find((item) => item.id === id)?.name_localized['id-ID'],
  );
  expect(names).toEqual(ranked);
});

test('half an hour that goes back is no thirty pieces, and time past a package no second one', async () => {
  const shop = await aShop();
  const time = (unit_price_minor: number) => aLine({ open_name: 'Paket 2 jam', unit_price_minor });
  const order_id = await shop.sell({ lines: [time(100_000), time(20_000)] });
  // Highest amount first, so `two` is the package of 100,000 and `more` the 20,000 for the time
  // past it.
  const [two, more] = shop.db.list(orderItems, { order_id }, { order: '-line_subtotal' });
  await shop.reverse(order_id, 'refund', { lines: [{ order_item_id: two!.id, quantity: '1' }] });
  // The lines become rented time only after the refund has gone through the route as one ordinary
  // piece.
  shop.db.update(orderItems, two!.id, { line_kind: 'time' });
  shop.db.update(orderItems, more!.id, { line_kind: 'time', rental_detail: { afterPackage: true } });
  const [{ id, lines } = {} as never] = shop.db.list(refunds, { order_id });
  // Rewrites the refund as half an hour: 30 is now a number of minutes, and 25,000 what was paid
  // back for them.
  shop.db.update(refunds, id, { lines: [{ ...lines[0]!, quantity: '30', amount_minor: 25_000 }] });
  // 120,000 less 25,000 leaves 95,000. The time past the package adds money but no second piece,
  // and the minutes that went back are no pieces at all.
  expect(goodsSold(shop.db, shop.span()).items).toMatchObject([
    { name_id: 'Paket 2 jam', qty_sold: 1, refunded_qty: 0, net_minor: 95_000 },
  ]);
  expect(salesSummary(shop.db, shop.span()).items_sold).toBe(1);
});

test('a sale that is taken back later stays on its day and goes off the later one', async () => {
  const shop = await aShop();
  const yesterday = addDays(shop.today, -1);
  const id = await shop.sell();
  // The very first moment of yesterday's business day, which has to count as within it.
  shop.backdate(id, businessDayStart(yesterday, shop.clock).toISOString());
  await shop.sell({ lines: [aLine({ unit_price_minor: 40_000 })] });
  await shop.reverse(id, 'refund', { amount: 3_000 });
  // The void gives back only the 25,000 that the refund of 3,000 had left, so 28,000 goes back in
  // all and not 31,000.
  await shop.reverse(id, 'void');
  // Yesterday keeps its full 28,000. Today has sold 40,000 and paid back 28,000, which leaves
  // 12,000, and the void takes nothing off its count of sales.
  expect(salesByDay(shop.db, shop.span(yesterday, shop.today))).toEqual([
    { date: yesterday, gross: 28_000, net: 28_000, received: 28_000, tx_count: 1 },
    { date: shop.today, gross: 40_000, net: 12_000, received: 12_000, tx_count: 1 },
  ]);
  expect(salesByMethod(shop.db, shop.span())).toEqual([
    { method: 'cash', count: 1, gross_minor: 40_000, refunded_minor: 28_000 },
  ]);
  expect(salesSummary(shop.db, shop.span())).toMatchObject({ net_sales_minor: 12_000, void_count: 1 });
  expect(shop.db.list(auditEvents, { event_type: 'void' })).toHaveLength(1);
});

test('a day’s file keeps what it said, and what went back later stands in that of its own day', async () => {
  // Rounding to 500 makes what is refunded in cash differ from what leaves the drawer, which the
  // sums below must tell apart.
  const shop = await aShop({ outlet: { rounding_strategy: 'nearest_500' } });
  const yesterday = addDays(shop.today, -1);
  const backdated = async (more?: Partial<NewSale>) => {
    const id = await shop.sell(more);
    shop.backdate(id, businessDayStart(yesterday, shop.clock).toISOString());
    return id;
  };
  /** What the file says of each line: total, refund, and what is left. */
  const fileOf = (from: string, to = from) => {
    const { header, rows } = salesTables.transactions(shop.db, shop.span(from, to));
    const read = rows.map((row) =>
      ['Total', 'Refund', 'Setelah refund'].map((name) => Number(row[header.indexOf(name)])),
    );
    // Dates written as year, month and day sort as text in order of time, so plain comparison will
    // do.
    expect(rows.every((row) => row[0]! >= from && row[0]! <= to)).toBe(true);
    const sums = salesSummary(shop.db, shop.span(from, to));
    // The summary counts a refund in full and what was held back by rounding apart: 3,200 less 200
    // are the 3,000 that the file shows.
    const refunded = sums.refund_amount_minor - sums.refund_rounding_minor;
    const columns = [0, 1].map((at) => read.reduce((sum, row) => sum + row[at]!, 0));
    expect(columns).toEqual([sums.gross_sales_minor, refunded]);
    return read;
  };
  const [partly, whole] = [await backdated(), await backdated()];
  await shop.reverse(partly, 'refund', { amount: 5_000 });
  const [early] = shop.db.list(refunds, { order_id: partly });
  // This refund is moved to yesterday too, so it belongs to that day's file from the start.
  shop.db.update(refunds, early!.id, { created_at: businessDayStart(yesterday, shop.clock).toISOString() });
  // Read before today's refunds and held against a second reading after them.
  const closed = fileOf(yesterday);
  expect(closed).toEqual([
    [28_000, 5_000, 23_000],
    [28_000, 0, 28_000],
  ]);

  // Of 3.200 in cash, 3.000 leave the drawer.
  await shop.reverse(partly, 'refund', { amount: 3_200 });
  const device_id = await shop.drawerElsewhere();
  // The cash leaves the drawer of another outlet, yet the refund must stand in the file of the
  // outlet that had made the sale.
  await shop.reverse(whole, 'refund', { amount: 10_000, device_id });
  await shop.reverse(whole, 'void', { device_id });
  await shop.reverse(await shop.sell(), 'refund', { amount: 8_000 });
  expect(fileOf(yesterday)).toEqual(closed);
  // Today's own sale comes first. The others were sold yesterday, so their total is 0 and each
  // refund has a line of its own: 3,000, then 10,000, then the 18,000 that the void still had to
  // give back.
  expect(fileOf(shop.today)).toEqual([
    [28_000, 8_000, 20_000],
    [0, 3_000, -3_000],
    [0, 10_000, -10_000],
    [0, 18_000, -18_000],
  ]);
  // With both days in one file a sale has a single line again: 5,000 and 3,000 make 8,000, and
  // 10,000 and 18,000 make 28,000.
  expect(fileOf(yesterday, shop.today)).toEqual([
    [28_000, 8_000, 20_000],
    [28_000, 28_000, 0],
    [28_000, 8_000, 20_000],
  ]);
});

test('each tax stands under its name, less what went back of it', async () => {
  const shop = await aShop();
  const charged = { tax_total: 43_000, taxes_by_code: { PB1: 10_000, PPN: 33_000 } };
  const lines = [
    aLine({ unit_price_minor: 100_000, line_tax_total: 10_000, line_taxes_by_code: { PB1: 10_000 } }),
    aLine({ unit_price_minor: 300_000, line_tax_total: 33_000, line_taxes_by_code: { PPN: 33_000 } }),
  ];
  // Comes to 400,000 of goods and 43,000 of tax, so 443,000 paid.
  const id = await shop.sell({ lines, ...charged });
  const hall = { tax_total: 4_000, taxes_by_code: { PAJAK_HIBURAN: 4_000 } };
  await shop.sell({ lines: [aLine({ unit_price_minor: 40_000 })], ...hall });
  const taxes = () => salesTaxes(shop.db, shop.span());
  const sold = { ppn_total_minor: 33_000, pb1_total_minor: 10_000, pajak_hiburan_total_minor: 4_000 };
  expect(taxes()).toMatchObject({ ...sold, refunded_total_minor: 0 });
  const [coffee] = shop.db.list(orderItems, { order_id: id });
  await shop.reverse(id, 'refund', { lines: [{ order_item_id: coffee!.id, quantity: '1' }] });
  // Only the first line goes back, and with it the whole of PB1; the other two taxes stay as they
  // were.
  expect(taxes()).toMatchObject({ ...sold, pb1_total_minor: 0, refunded_total_minor: 10_000 });
  // Without lines, as earlier refunds were kept.
  await shop.reverse(id, 'refund', { amount: 111_000 });
  // Without codes the taxes must be worked out from the amount alone.
  shop.db.update(refunds, shop.db.first(refunds, { amount: 111_000 })!.id, { taxes_by_code: undefined });
  // After 110,000 had gone back 333,000 were left, and 111,000 is a third of that. So a third of
  // the 33,000 PPN goes too, and PB1, already at nothing, must not fall below it.
  expect(taxes()).toMatchObject({ ppn_total_minor: 22_000, pb1_total_minor: 0 });
});

test('what is sold after midnight belongs to the evening', async () => {
  const shop = await aShop({ outlet: { day_end_cutoff_time: '04:00', utc_offset_min: 480 } });
  // At eight hours ahead of UTC this is a millisecond before four in the morning on 2 March, still
  // the evening of the 1st. The next sale falls exactly on four and opens the new day.
  shop.backdate(await shop.sell(), '2026-03-01T19:59:59.999Z');
  shop.backdate(await shop.sell(), '2026-03-01T20:00:00.000Z');
  const days = salesByDay(shop.db, shop.span('2026-03-01', '2026-03-02'));
  expect(days.map(({ date, tx_count }) => [date, tx_count])).toEqual([
    ['2026-03-01', 1],
    ['2026-03-02', 1],
  ]);
  // The end of a span is not part of it, so the sale at four stays out.
  expect(salesByDay(shop.db, shop.span('2026-03-01'))).toHaveLength(1);
});

test('what is sold costs what the menu says, as far as it says anything', async () => {
  const shop = await aShop();
  const anItem = (unit_cost_minor?: number) =>
    shop.db.insert(items, { name_localized: { 'id-ID': 'Kopi' }, unit_cost_minor } as never).id;
  const [known, unknown] = [anItem(9_000), anItem()];
  // Three pieces with a known cost, one of an item that has none, and one that is on no menu.
  const lines = [aLine({ item_id: known, quantity: 3 }), aLine({ item_id: unknown }), aLine()];
  const id = await shop.sell({ lines });
  const [kept] = shop.db.list(orderItems, { order_id: id, item_id: known });
  const back = { lines: [{ order_item_id: kept!.id, quantity: '1' }], reason_code: 'wrong_item' };
  await shop.reverse(id, 'refund', back);
  // One of the three went back, so two are left: 56,000 of revenue and twice 9,000 of cost.
  expect(goodsSold(shop.db, shop.span()).costs).toMatchObject({
    costed_revenue_minor: 56_000,
    uncosted_revenue_minor: 28_000,
    costed_cogs_estimated_minor: 18_000,
  });
});
