import { randomUUID } from 'node:crypto';
import type { NewSale } from '@meradin/wire/bills/sales';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../../bills/rows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
const at = (time: string) => vi.setSystemTime(new Date(`2026-${time}+07:00`));
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  at('11-30T20:00');
  shop = await server.business();
  till = await openTill(shop);
});
afterEach(() => vi.useRealTimers());

/** With a tax of 10 %, as a till out of the queue declares it. */
const taxed = (unit_price_minor: number): Partial<NewSale> => {
  const tax = unit_price_minor / 10;
  const line = { unit_price_minor, line_tax_total: tax, line_taxes_by_code: { PB1: tax } };
  return { lines: [aLine(line)], tax_total: tax, taxes_by_code: { PB1: tax } };
};
const sell = async (more: Partial<NewSale>): Promise<string> => {
  const sale = aSale(shop.outlet.id, { queued: true, ...more });
  return (await till.outbox.post('/v1/sales', sale)).body.order_id;
};
const refund = (id: string, more: object) =>
  shop.owner.post(`/v1/orders/${id}/refund`, { client_event_id: randomUUID(), reason: 'Salah', ...more });
const read = async (report: string, month = 11) =>
  (await shop.owner.get(`/v1/reports/${report}?year=2026&month=${month}`)).body;

test('a tax goes back in the month in which the money does', async () => {
  const id = await sell(taxed(100_000));
  at('12-01T09:00');
  await refund(id, { amount: 110_000 });
  expect(await read('pb1')).toMatchObject({
    days: [{ date: '2026-11-30', omzet: 100_000, dpp: 100_000, pb1: 10_000, returns: 0, unexplained: 0 }],
    late: [],
  });
  expect(await read('pb1', 12)).toMatchObject({
    totals: { transaction_count: 0, omzet: 0, returns: 100_000, dpp: -100_000, pb1: -10_000 },
  });
  expect(await read('tax-payable', 12)).toMatchObject({
    taxes: [{ code: 'PB1', charged_minor: 0, refunded_minor: 10_000, payable_minor: -10_000 }],
    late_notices: [],
  });
});

test('the tax to be paid is that of all outlets, also for an accountant who was added at one', async () => {
  await sell(taxed(100_000));
  const elsewhere = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  const accountant = await shop.staff('accountant', { outlet_ids: [elsewhere.id] });
  const { body } = await accountant.get('/v1/reports/tax-payable?year=2026&month=11');
  expect(body.taxes).toMatchObject([{ code: 'PB1', payable_minor: 10_000 }]);
});

test('only what has the tax counts for it, and parts of it come back to nothing', async () => {
  const coffee = aLine({
    unit_price_minor: 33_335,
    line_tax_total: 3_334,
    line_taxes_by_code: { PB1: 3_334 },
  });
  const mug = aLine({
    unit_price_minor: 300_000,
    line_tax_total: 33_000,
    line_taxes_by_code: { PPN: 33_000 },
  });
  const taxes = { tax_total: 36_334, taxes_by_code: { PB1: 3_334, PPN: 33_000 } };
  const id = await sell({ lines: [coffee, mug], ...taxes });
  const november = async () => (await read('pb1')).totals;
  expect(await november()).toMatchObject({ omzet: 333_335, not_taxed: 300_000, dpp: 33_335, pb1: 3_334 });
  const [, other] = shop.db.list(orderItems, { order_id: id });
  await refund(id, { lines: [{ order_item_id: other!.id, quantity: '1' }] });
  await refund(id, { amount: 10_000 });
  await refund(id, { amount: 26_669 });
  expect(await november()).toMatchObject({ returns: 33_335, dpp: 0, pb1: 0 });
  expect(await read('tax-payable')).toMatchObject({ taxes: [{ payable_minor: 0 }, { payable_minor: 0 }] });
});

test('a month says what came in after it had ended', async () => {
  at('12-02T10:00');
  // Whoever signed in before would have to do so again.
  till = Object.assign(till, await shop.staff('cashier'));
  const client_created_at = new Date('2026-11-30T21:00+07:00').toISOString();
  await sell({ ...taxed(71_000), client_created_at });
  // Without a tax, nobody has to put anything right.
  await sell({ client_created_at });
  const late = { sold_on: '2026-11-30', received_on: '2026-12-02', count: 1, tax_minor: 7_100 };
  expect(await read('pb1')).toMatchObject({ totals: { pb1: 7_100 }, late: [late] });
  expect(await read('pb1', 12)).toMatchObject({ totals: { pb1: 0 }, late: [] });
  expect(await read('tax-payable')).toMatchObject({ late_arrivals: { count: 1, pb1_minor: 7_100 } });
  const notice = { year: 2026, month: 11, received_at: '2026-12-02', count: 1, tax_minor: 7_100 };
  expect(await read('tax-payable', 12)).toMatchObject({ late_notices: [notice] });
});

test('a table that was paid in time, of which the server heard later, is late as well', async () => {
  const lines = [
    aLine({ unit_price_minor: 50_000, line_tax_total: 5_000, line_taxes_by_code: { PB1: 5_000 } }),
  ];
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const paid_at = new Date().toISOString();
  at('12-02T10:00');
  till = Object.assign(till, await shop.staff('cashier'));
  const taxes = { tax_total: 5_000, taxes_by_code: { PB1: 5_000 } };
  const paid = { ...aClose(lines, taxes), queued: true, client_created_at: paid_at };
  expect((await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, paid)).status).toBe(200);
  expect(await read('pb1')).toMatchObject({ late: [{ received_on: '2026-12-02', tax_minor: 5_000 }] });
});

test('a night belongs to the month of its evening', async () => {
  shop.db.update(outlets, shop.outlet.id, { day_end_cutoff_time: '04:00' });
  at('12-01T01:30');
  await sell(taxed(50_000));
  expect(await read('pb1')).toMatchObject({ days: [{ date: '2026-11-30', pb1: 5_000 }], late: [] });
});

test('a month says what a new end of the day has moved into it', async () => {
  at('12-01T01:30');
  await sell(taxed(50_000));
  at('12-04T09:00');
  shop.owner = await shop.staff('owner');
  const path = `/v1/outlets/${shop.outlet.id}`;
  expect((await shop.owner.patch(path, { day_end_cutoff_time: '04:00' })).status).toBe(200);
  const moved = { changed_on: '2026-12-04', tax_minor: 5_000 };
  expect(await read('pb1')).toMatchObject({ totals: { pb1: 5_000 }, clock_moves: [moved] });
  expect(await read('tax-payable')).toMatchObject({ clock_moves: [moved] });
  // It isn't over yet.
  expect(await read('pb1', 12)).toMatchObject({ totals: { pb1: 0 }, clock_moves: [] });
});

test('sales, drawers and taxes of a month agree once its shifts are closed', async () => {
  await sell(taxed(100_000));
  const amountOf = async (step: string, month = 11) =>
    (await read('month-reconciliation', month)).steps.find((each: { step: string }) => each.step === step)
      .amount_minor;
  expect(await amountOf('shifts')).toBeUndefined();
  // It runs on into the next month, and still holds what it took in this one.
  at('12-01T09:00');
  till = Object.assign(till, await shop.staff('cashier'));
  expect(await amountOf('difference')).toBeUndefined();
  await sell(taxed(50_000));
  const count = { client_event_id: randomUUID(), counted_cash: 165_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, count);
  expect([await amountOf('received'), await amountOf('shifts'), await amountOf('difference')]).toEqual([
    110_000, 110_000, 0,
  ]);
  // Each has what was paid in it, of a night that both have a part of.
  expect([await amountOf('received', 12), await amountOf('difference', 12)]).toEqual([55_000, 0]);

  till = await openTill(shop, 'manager', 165_000);
  const short = { client_event_id: randomUUID(), counted_cash: 65_000, closed_by_user_id: till.user.id };
  expect((await till.post(`/v1/shifts/${till.shiftId}/close`, short)).status).toBe(200);
  expect(await amountOf('difference', 12)).toBe(100_000);
});

test('a drawer that was counted before its last sale was known agrees once that one has arrived', async () => {
  const sold_at = new Date().toISOString();
  const close = async (counted_cash: number) => {
    const count = { client_event_id: randomUUID(), counted_cash, closed_by_user_id: till.user.id };
    expect((await till.post(`/v1/shifts/${till.shiftId}/close`, count)).status).toBe(200);
  };
  const difference = async () => (await read('month-reconciliation')).steps.at(-1).amount_minor;
  await close(110_000);
  expect(await difference()).toBe(-110_000);
  at('12-01T09:00');
  till = await openTill(shop, 'manager', 110_000);
  await sell({ ...taxed(100_000), queued: true, client_created_at: sold_at });
  expect(await difference()).toBeUndefined();
  await close(110_000);
  expect(await difference()).toBe(0);
});

test('refuses months that there are not, and whoever may not see the books', async () => {
  expect((await shop.owner.get('/v1/reports/pb1?year=2026&month=13')).status).toBe(400);
  expect((await till.get('/v1/reports/pb1?year=2026&month=11')).status).toBe(403);
  const other = await server.business();
  const path = `/v1/reports/pb1?year=2026&month=11&outlet_id=${other.outlet.id}`;
  expect((await shop.owner.get(path)).status).toBe(404);
});
