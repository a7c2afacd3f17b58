/*
 * Ends preorders without a sale of the goods, by cancelling, by declaring them unavailable or by
 * keeping the deposit, and follows the money into the shift report, the drawer and the sales
 * report. `half` sets up the usual case, an order of 135_000 with 67_500 paid. Each shop opens
 * with a fixed fee and a term of 30 days, on which the sums below rest. Time is moved by writing
 * older dates into the tables.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { titipanStates } from '../titipan/rows.ts';
import { DAY_MS, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: Awaited<ReturnType<typeof openShop>>;
let manager: Client;
beforeEach(async () => {
  // With half paid, cancelling gives back 67_500 - 25_000 = 42_500 unless a test says otherwise.
  shop = await openShop(server, {
    cancel_fee_kind: 'fixed',
    cancel_fee_value: 25_000,
    dp_forfeit_enabled: true,
    dp_forfeit_days: 30,
  });
  manager = await shop.staff('manager');
});

const hand_back = { method: 'cash' };
const why = { reason: 'Batal beli', reason_code: 'customer_cancel' };
const shift = async () => (await shop.till.get(`/v1/shifts/${shop.till.shiftId}/x-report`)).body;

/** Three umbrellas at 135.000, half of it paid. */
async function half(visit_id?: string) {
  const { order_id } = await shop.order({ dp_agreed_minor: 67_500 }, { visit_id });
  await shop.deposit(order_id, 67_500);
  return order_id;
}

// The drawer figure is cash that no sale explains. Paid by QRIS and returned in cash, it is short
// by 42_500. Paid in cash and returned by transfer, 67_500 came in and 25_000 of it became the
// fee, so 42_500 is left over.
test.each([
  { came: 'qris', back: 'cash', payment_breakdown: { qris: 67_500, cash: -42_500 }, drawer: -42_500 },
  {
    came: 'cash',
    back: 'manual_transfer',
    payment_breakdown: { cash: 67_500, manual_transfer: -42_500 },
    drawer: 42_500,
  },
])('a deposit that came by $came and went back by $back is no cash sale', async (way) => {
  const { came, back, payment_breakdown, drawer } = way;
  const { order_id } = await shop.order({ dp_agreed_minor: 67_500 });
  // Posted directly, since the method differs from case to case.
  const ahead = { client_event_id: randomUUID(), method: came, amount: 67_500 };
  await shop.till.post(`/v1/orders/${order_id}/partial-pay`, ahead);
  await shop.act(order_id, 'cancel', { ...why, hand_back: { method: back } }, manager);
  // Of the whole deposit only the fee counts as sales.
  expect(await shift()).toMatchObject({
    net_sales: 25_000,
    payment_breakdown,
    cash_not_sold: { rental_dp: drawer },
  });
  // The fee was earned, and nothing was sold for it.
  const [from, to] = [-1, 1].map((days) => new Date(Date.now() + days * DAY_MS).toISOString().slice(0, 10));
  const { summary, top_items, by_category } = (
    await shop.owner.get(`/v1/reports/sales?from=${from}&to=${to}`)
  ).body;
  expect([summary.gross_sales_minor, summary.items_sold, top_items]).toEqual([25_000, 0, []]);
  expect(by_category).toMatchObject([{ net_minor: 25_000, qty_sold: 0 }]);
});

test('a fixed fee is kept once for all that was ordered together, as a sale', async () => {
  const { act, row, level } = shop;
  // One id for both orders makes them one visit, and the fee is charged per visit.
  const visit = randomUUID();
  const [first, second] = [await half(visit), await half(visit)];
  // One piece is set aside, to see that cancelling lets go of it.
  await act(first, 'lines-ready', { goods_ready_qty: 1 });
  // No fee is named in the call, so the shop's own rule decides it.
  const cancel = async (id: string) => (await act(id, 'cancel', { ...why, hand_back }, manager)).body;
  expect(await cancel(first)).toEqual({ hand_back: { amount: 42_500 }, fee_minor: 25_000 });
  expect(await row(second)).toMatchObject({ preorder: { visit_cancel_fee_taken: true } });
  // The first order already bore the fee, so this deposit goes back whole.
  expect(await cancel(second)).toEqual({ hand_back: { amount: 67_500 }, fee_minor: 0 });
  // 42_500 + 67_500 = 110_000 went back and 25_000 was kept, which accounts for the 135_000
  // received. The drawer is at 300_000 + 135_000 - 110_000 = 325_000.
  expect(await shift()).toMatchObject({
    gross_sales: 25_000,
    expected_cash: 325_000,
    preorder_deposits: {
      received_count: 2,
      received_minor: 135_000,
      applied_count: 0,
      applied_minor: 0,
      handed_back_count: 2,
      handed_back_minor: 110_000,
      forfeited_count: 1,
      forfeited_minor: 25_000,
    },
  });
  // The stock is untouched and nothing is held any more.
  expect((await level()).levels).toMatchObject([{ quantity: '2', held_in_open_bills: null }]);
  // A second try is refused, so the deposit cannot be paid out twice.
  expect((await act(first, 'cancel', { ...why, hand_back }, manager)).body.error).toBe('titipan_not_open');
});

test('nobody keeps more than was agreed, or gives money back alone', async () => {
  const { act, row, db } = shop;
  const id = await half();
  const before = await row(id);
  const refused = async (action: string, body: object, by?: Client) => {
    const { status, body: answer } = await act(id, action, body, by);
    // Answers without a reason become pairs, as the empty entry is dropped.
    return [status, answer.error, answer.details?.reason].filter(Boolean);
  };
  // In turn: a fee one rupiah above the fixed one, no word on how the money goes back, no manager,
  // and a deposit claimed before its time.
  expect([
    await refused('cancel', { ...why, hand_back, fee_minor: 25_001 }, manager),
    await refused('cancel', why, manager),
    await refused('cancel', { ...why, hand_back }),
    await refused('forfeit', {}, manager),
  ]).toEqual([
    [422, 'cancel_fee_too_high'],
    [422, 'payment_sum_mismatch'],
    [403, 'manager_override_required'],
    [422, 'forfeit_not_due', 'not_due'],
  ]);
  // Refused calls leave neither a change in the row nor an entry in the audit.
  expect([await row(id), db.list(auditEvents, { order_id: id })]).toEqual([before, []]);
});

test('whoever paid all of it loses nothing, also when another size has made it dearer', async () => {
  const { act, db, deposit, order, row, umbrellas } = shop;
  const { order_id: id, lines } = await order({ pay_timing: 'now', dp_agreed_minor: 135_000 });
  await deposit(id, 135_000);
  const { item_id } = umbrellas(1);
  const variant_id = db.insert(itemVariants, { item_id, unit_price_minor: 50_000 }).id;
  const larger = { removed_line_ids: [lines[0]!.id], added: [{ item_id, variant_id, quantity: 3 }] };
  // 3 × 50_000 = 150_000, so 15_000 is open on an order that had been paid in full.
  await act(id, 'edit', { reason: 'Ganti ukuran', ...larger }, manager);
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  // 31 days is past the term of 30, so time is not what prevents the forfeit below.
  db.update(titipanStates, id, { goods_ready_at: new Date(Date.now() - 31 * DAY_MS).toISOString() });
  // Paying at once sets no cap for a forfeit, and the balance that came later does not change
  // that.
  expect(await row(id)).toMatchObject({ balance_minor: 15_000, preorder: { forfeit_due: false } });
  expect((await act(id, 'forfeit', { hand_back }, manager)).body.error).toBe('forfeit_not_due');
  // All 135_000 goes back, without even the fixed fee of 25_000.
  expect((await act(id, 'cancel', { ...why, hand_back }, manager)).body.hand_back).toEqual({
    amount: 135_000,
  });
});

test('goods that nobody can get cost the customer nothing', async () => {
  const { act, row } = shop;
  const id = await half();
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  await act(id, 'unavailable', { reason: 'Pemasok kehabisan' }, manager);
  // What had come no longer counts, and the order asks for somebody to act.
  expect(await row(id)).toMatchObject({
    status: 'received',
    goods_ready_qty: '0',
    preorder: { column: 'action', needs_action: ['unavailable'] },
  });
  // The answer gives the missing goods as the reason, not the date.
  expect((await act(id, 'forfeit', {}, manager)).body.details).toEqual({ reason: 'unavailable' });
  // It comes after all, or is promised for another day.
  const ready_at = new Date(Date.now() + 9 * DAY_MS).toISOString();
  // Either action has to clear the mark, so it is set again at the start of each round.
  for (const [action, body] of [
    ['lines-ready', { goods_ready_qty: 1 }],
    ['edit', { reason: 'Ganti tanggal siap', ready_at }],
  ] as const) {
    await act(id, 'unavailable', { reason: 'Pemasok kehabisan' }, manager);
    expect((await act(id, action, body)).status).toBe(200);
    expect(await row(id)).toMatchObject({ unavailable_at: null });
  }
  // The edit above cleared the mark, so the goods are declared unavailable once more.
  await act(id, 'unavailable', { reason: 'Pemasok kehabisan' }, manager);
  // The fee of 0 is named here, and the whole deposit of 67_500 goes back.
  const refund = { reason: 'Barang kosong', reason_code: 'not_available', fee_minor: 0, hand_back };
  expect((await act(id, 'cancel', refund, manager)).body.hand_back).toEqual({ amount: 67_500 });
  // The drawer is back at its float, and nothing was earned.
  expect(await shift()).toMatchObject({ gross_sales: 0, expected_cash: 300_000 });
});

test('a deposit is kept once nobody has come for so long, and what was paid beyond it goes back', async () => {
  const { act, deposit, db } = shop;
  const id = await half();
  // 87_500 is now paid, 20_000 more than the agreed 67_500.
  await deposit(id, 20_000);
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  const longAgo = new Date(Date.now() - 30 * DAY_MS).toISOString();
  // Exactly 30 days is long enough, so only the promised day still stands in the way.
  db.update(titipanStates, id, { goods_ready_at: longAgo });
  // Nobody has to fetch it before the promised day.
  expect((await act(id, 'forfeit', {}, manager)).body.details).toEqual({ reason: 'not_due' });
  db.update(titipanStates, id, { ready_at: longAgo });
  // Without a way to hand it back the call is refused, and -20_000 tells what the shop owes.
  expect((await act(id, 'forfeit', {}, manager)).body).toMatchObject({ due_minor: -20_000 });
  // What was agreed is kept, and only what was paid beyond it is returned.
  expect((await act(id, 'forfeit', { hand_back }, manager)).body).toEqual({
    hand_back: { amount: 20_000 },
    fee_minor: 67_500,
  });
  // 300_000 + 87_500 - 20_000 = 367_500, of which 67_500 is a sale.
  expect(await shift()).toMatchObject({ gross_sales: 67_500, expected_cash: 367_500 });
});

test('a deposit that the shop and the gateway have both given back is told for two weeks, and is no refund to record', async () => {
  const { act, db, outlet, row, till } = shop;
  const id = await half();
  const { nota_number: order_number } = await row(id);
  const [deposit] = db.list(payments, { order_id: id });
  // Marks the deposit as given back by the gateway so many days ago, straight in the table.
  const returned = (daysAgo: number) =>
    db.update(payments, deposit!.id, {
      gateway_returned: 67_500,
      gateway_returned_at: new Date(Date.now() - daysAgo * DAY_MS).toISOString(),
    });
  const told = async () => (await till.get(`/v1/payments/returns-unrecorded?outlet_id=${outlet.id}`)).body;
  // So far only the gateway has given it back, so nothing was returned twice.
  returned(0);
  expect((await told()).returned_twice).toEqual([]);
  await act(id, 'cancel', { ...why, hand_back }, manager);
  // The amount is the 42_500 that the shop handed back, although the gateway returned 67_500.
  expect(await told()).toMatchObject({
    rows: [],
    returned_twice: [{ order_id: id, order_number, customer_name: 'Budi', amount: 42_500 }],
  });
  // Both returns have to be older than two weeks: the shop's is moved to 20 days ago, the
  // gateway's to 15.
  for (const back of db.list(payments, { order_id: id }))
    db.update(payments, back.id, { processed_at: new Date(Date.now() - 20 * DAY_MS).toISOString() });
  returned(15);
  expect(await told()).toEqual({ rows: [], returned_twice: [] });
});
