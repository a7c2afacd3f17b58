import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let laundry: Awaited<ReturnType<typeof openLaundry>>;
beforeEach(async () => {
  laundry = await openLaundry(server);
  const path = `/v1/outlets/${laundry.outlet.id}/titipan-settings`;
  await laundry.owner.patch(path, { cancel_fee_kind: 'fixed', cancel_fee_value: 5_000 });
});

/** Three bags for 72.800, cancelled at one till while another hands them over without a connection. */
async function cancelled(paid: number, fee_minor = 0) {
  const { takeIn, deposit, till } = laundry;
  const { order_id: id } = await takeIn();
  if (paid > 0) await deposit(id, paid);
  const body = { ...event(), reason: 'Salah catat', fee_minor };
  const back =
    paid > fee_minor ? { hand_back: { method: 'cash' } } : paid < fee_minor && cash(fee_minor - paid);
  expect(
    (await till.post(`/v1/titipan/${id}/cancel`, { ...body, ...back }, await laundry.agreed())).status,
  ).toBe(200);
  return id;
}
const late = (id: string, action: string, body: object) =>
  laundry.till.outbox.post(`/v1/titipan/${id}/${action}`, { ...event(), queued: true, ...body });

test('whoever has the bags and got their money back still owes it, and every till sees that', async () => {
  const id = await cancelled(72_800);
  expect((await late(id, 'collect', cash(0))).body).toMatchObject({ due_minor: 72_800 });
  const [gone, ...others] = await laundry.board();
  expect(others).toEqual([]);
  expect(gone).toMatchObject({
    status: 'ready',
    bags_collected: 3,
    balance_minor: 72_800,
    customer_name: 'Bu Rina',
  });
  expect(laundry.db.get(orders, id).status).toBe('voided');
  expect((await laundry.act(gone!.order_id, 'collect', cash(72_800))).status).toBe(200);
  expect(await laundry.shift()).toMatchObject({ gross_sales: 72_800, expected_cash: 372_800 });
});

test('whoever paid when they fetched them has bought them, and nobody gives that money back', async () => {
  const id = await cancelled(0);
  const answer = await late(id, 'collect', cash(72_800));
  expect(answer.body).toMatchObject({ already_collected: false });
  expect(await laundry.shift()).toMatchObject({ gross_sales: 72_800, expected_cash: 372_800 });
  expect(await laundry.board()).toMatchObject([{ status: 'collected', overpaid_kept_minor: 0 }]);
});

test.each([
  ['money first', ['partial-pay', 'pickup']],
  ['bags first', ['pickup', 'partial-pay']],
])('two of three bags that have left leave the third one here, paid: %s', async (_, order) => {
  const id = await cancelled(0);
  for (const write of order) {
    if (write === 'pickup') await late(id, 'pickup', { bags: 2 });
    else
      await laundry.till.outbox.post(`/v1/orders/${id}/partial-pay`, {
        ...event(),
        method: 'cash',
        amount: 72_800,
      });
  }
  const [left, ...others] = await laundry.board();
  expect(others).toEqual([]);
  expect(left).toMatchObject({ status: 'ready', bags_collected: 2, balance_minor: 0 });
  expect((await laundry.act(left!.order_id, 'collect', cash(0))).status).toBe(200);
  expect(await laundry.shift()).toMatchObject({ gross_sales: 72_800, expected_cash: 372_800 });
});

test.each([
  ['a part of it back', 50_000, 5_000],
  ['nothing back', 5_000, 5_000],
  ['paid as it was cancelled', 0, 5_000],
])('a fee that was kept pays for goods that have left after all: %s', async (_, paid, fee) => {
  const id = await cancelled(paid, fee);
  expect(await laundry.shift()).toMatchObject({ gross_sales: fee, expected_cash: 300_000 + fee });
  await late(id, 'pickup', { bags: 2 });
  const [left, ...others] = await laundry.board();
  expect(others).toEqual([]);
  expect(left).toMatchObject({ paid_minor: fee, balance_minor: 72_800 - fee });
  expect(await laundry.shift()).toMatchObject({ gross_sales: 0, expected_cash: 300_000 + fee });
  expect((await laundry.act(left!.order_id, 'collect', cash(72_800 - fee))).status).toBe(200);
  expect(await laundry.shift()).toMatchObject({
    gross_sales: 72_800,
    net_sales: 72_800,
    expected_cash: 372_800,
  });
  const today = businessToday(Date.now(), outletClock(laundry.outlet));
  const sheet = (await laundry.owner.get(`/v1/accounting/balance-sheet?as_of=${today}`)).body;
  expect(sheet.liabilities.filter(({ amount }: { amount: number }) => amount !== 0)).toEqual([]);
  const report = (await laundry.owner.get(`/v1/reports/sales?from=${today}&to=${today}`)).body;
  expect(report.by_payment_method).toMatchObject([{ method: 'cash', gross_minor: 72_800 }]);
});
