/*
 * Closes bills that were paid ahead and then became cheaper, over HTTP against one test server,
 * and checks where the surplus goes. `aPaidAheadBill` sets up a shop, a till, a member and a bill,
 * and hands back helpers bound to them: `close` settles the bill, `stand` tells what drawer and
 * member have by then, and `money` lists the payments. Requests through `till` can be refused;
 * those through `till.outbox` with `queued` tell of money that has already changed hands, so they
 * are booked and differences land in the audit events.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { giveBack } from './money.ts';
import { orders, payments } from './rows.ts';

/**
 * The tests share this server, but each bill is set up in a business of its own, so drawers and
 * audit events don't mix.
 */
const server = await startTestServer();
afterAll(() => server.close());

/**
 * Each call makes a new id, so a test that wants to send the same event twice has to keep the
 * object.
 */
const event = () => ({ client_event_id: randomUUID() });
/**
 * Nothing more is paid, as the money paid ahead covers the bill. With `dp_change_method` set and
 * no `hand_back_cash_minor`, `handBack` takes the whole surplus as given in cash.
 */
const nothing = { payment: { method: 'cash', amount: 0 }, dp_change_method: 'cash' } as const;

/** Two coffees of 28.000 each are paid ahead, then one of them is cancelled. */
async function aPaidAheadBill(ahead: { method: string; amount: number }[]) {
  const shop = await server.business();
  const till = await openTill(shop);
  const member = (name: string) =>
    shop.db.insert(customers, { name, tier: 'reguler', loyalty_points: 0, notes: '' }).id;
  const budi = member('Budi');
  // A point is earned for each 10.000 and is worth 100 when spent, so 20.000 paid in points costs
  // 200 of them.
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 10_000, idr_per_point: 100 });
  // The bonus of 10 percent turns the top-up of 100.000 below into a balance of 110.000, of which
  // 100.000 was paid for.
  await shop.owner.put('/v1/stored-value/settings', {
    enabled: true,
    min_topup_minor: 10_000,
    max_balance_minor: 500_000,
    bonus_enabled: true,
    tiers: [{ from_minor: 100_000, percent: 10 }],
  });
  const payment = { method: 'cash', amount: 100_000 };
  const at = { ...event(), outlet_id: shop.outlet.id };
  await till.post(`/v1/customers/${budi}/stored-value/topup`, { ...at, payment });
  await shop.owner.post(`/v1/customers/${budi}/points`, { ...event(), points: 500, reason: 'Hadiah' });

  const wanted = anOrder(shop.outlet.id, { customer_id: budi, lines: [aLine(), aLine()] });
  const { order_id: id, line_ids } = (await till.post('/v1/orders', wanted)).body;
  // The parts are paid while both coffees stand, hence the total of 56.000. Only the cancel that
  // follows makes a surplus: 56.000 paid ahead leaves 28.000 to give back.
  for (const part of ahead) {
    const { status } = await till.post(`/v1/orders/${id}/partial-pay`, {
      ...event(),
      ...part,
      bill_total_minor: 56_000,
    });
    expect(status).toBe(200);
  }
  await shop.owner.patch(`/v1/order-items/${line_ids[0]}/kitchen-state`, {
    ...event(),
    state: 'cancelled',
    reason: 'Habis',
  });
  const drawer = async () => (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body.expected_cash;
  // Measured after the top-up and the parts paid ahead, so `out` counts only what moves later. It
  // falls below zero when more cash comes in than goes out.
  const before = await drawer();
  return {
    shop,
    till,
    id,
    member,
    close: (more: object, by = till as Pick<typeof till, 'post'>, headers = {}) =>
      by.post(`/v1/orders/${id}/close-and-pay`, aClose([aLine()], { ...nothing, ...more }), headers),
    /** What has left the drawer, and what the member has. */
    stand: async () => {
      const { body } = await till.get(`/v1/customers/${budi}/stored-value`);
      const { loyalty_points: points } = (await till.get(`/v1/customers/${budi}`)).body;
      return { out: before - (await drawer()), balance: [body.balance_minor, body.paid_balance], points };
    },
    money: () => shop.db.list(payments, { order_id: id }).map(({ method, amount }) => [method, amount]),
  };
}

test('what a balance paid ahead fills that balance again, whoever the bill belongs to by then', async () => {
  const { till, id, member, close, stand, money } = await aPaidAheadBill([
    { method: 'stored_value', amount: 56_000 },
  ]);
  // The bill passes to another member after Budi's balance has paid for it; `stand` still looks at
  // Budi, who must get the money back.
  await till.patch(`/v1/orders/${id}/customer`, { customer_id: member('Ayu') });
  // All of it came from a balance, so no cash is due. Naming 28.000 in cash differs from that by
  // 28.000, which is refused while the guest is still there.
  expect((await close({ hand_back_cash_minor: 28_000 })).body.error).toBe('payment_sum_mismatch');
  // A till of before tells the guest the whole sum in cash.
  expect((await close({})).body.error).toBe('payment_sum_mismatch');

  // Kept in a variable because it is sent twice under one event id: the second close must give the
  // same answer and leave the balance at 82.000.
  const mine = { hand_back_cash_minor: 0, ...event() };
  const closed = await close(mine);
  expect(closed.body).toMatchObject({ status: 'closed', hand_back_method: 'stored_value' });
  // The top-up left 110.000, the bill took 56.000 and 28.000 comes back: 82.000. Of that, 100
  // parts in 110 were paid for, which gives the 74.545 below.
  expect(closed.body.stored_value).toEqual({ balance: 82_000 });
  expect((await close(mine)).body).toEqual(closed.body);
  expect(await stand()).toMatchObject({ out: 0, balance: [82_000, 74_545] });
  expect(money()).toEqual([
    ['stored_value', 56_000],
    ['stored_value', -28_000],
  ]);
  // The receipt shows one payment of 56.000 less 28.000, not the two rows that the books keep.
  const receipt = (await till.get(`/v1/orders/${id}/receipt`)).body;
  expect(receipt.payments).toMatchObject([{ method: 'stored_value', amount: 28_000 }]);
});

test('a manager agrees to what came as money, and to nothing else', async () => {
  const { shop, till, close, stand } = await aPaidAheadBill([
    { method: 'cash', amount: 36_000 },
    { method: 'loyalty_points', amount: 20_000 },
  ]);
  // The surplus is 28.000. The points take back their 20.000 first, which needs no manager, and
  // 8.000 is left for cash.
  const back = { hand_back_cash_minor: 8_000 };
  expect((await close(back)).body.error).toBe('manager_override_required');
  // The refusal has moved nothing: the member still has 500 points less the 200 that were spent.
  expect(await stand()).toMatchObject({ out: 0, points: 300 });

  const manager = await shop.staff('manager');
  const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { token } = (await till.post('/v1/auth/manager-override', ask)).body;
  await close(back, till, { 'X-Manager-Override': `Bearer ${token}` });
  // Of the 28.000 that stay, all came in cash: they earn 2 points.
  expect(await stand()).toMatchObject({ out: 8_000, points: 502 });
});

// Of the surplus of 28.000, 8.000 belongs to the balance and 20.000 to the drawer. Cash beyond
// 20.000 is taken from what the balance would get: after 25.000, only 3.000 is added to 102.000.
// Too little cash doesn't raise the balance above 110.000; the gap is only noted, as 5.000 less
// 20.000. A till that names no sum counts as having given all 28.000.
test.each([
  { told: undefined, out: 28_000, balance: 102_000, differs: 8_000 },
  { told: 25_000, out: 25_000, balance: 105_000, differs: 5_000 },
  { told: 20_000, out: 20_000, balance: 110_000, differs: undefined },
  { told: 5_000, out: 5_000, balance: 110_000, differs: -15_000 },
])('out of a queue, the guest has left with $told in cash', async ({ told, out, balance, differs }) => {
  const { shop, id, till, close, stand } = await aPaidAheadBill([
    { method: 'stored_value', amount: 8_000 },
    { method: 'qris', amount: 48_000 },
  ]);
  await close({ hand_back_cash_minor: told, queued: true }, till.outbox);
  expect(await stand()).toMatchObject({ out, balance: [balance, expect.any(Number)] });
  // No such event is written when the sums agree, so `noted` is undefined in the row with 20.000.
  const noted = shop.db.first(auditEvents, { order_id: id, event_type: 'hand_back_differs' });
  expect(noted?.details['amount']).toBe(differs);
});

// The last column is what the second close takes out of the drawer, on top of the 28.000 of the
// first. A sum of 5.000.000 is booked as no more than the 56.000 that was paid.
test.each([
  ['as much as the first', 28_000, 28_000],
  ['more than was ever paid', 5_000_000, 56_000],
])('a second till says that it has given back %s: its owner hears of it', async (_, told, out) => {
  const { shop, id, till, close, stand } = await aPaidAheadBill([{ method: 'cash', amount: 56_000 }]);
  await close({ hand_back_cash_minor: 28_000, queued: true }, till.outbox);
  await close({ hand_back_cash_minor: told, queued: true }, till.outbox);
  expect(await stand()).toMatchObject({ out: 28_000 + out });
  // The first close has written an event of this type too, so the last one is taken. It is
  // unproven because no manager's approval came with it.
  const noted = shop.db.list(auditEvents, { order_id: id, event_type: 'overpayment_returned' }).at(-1);
  expect(noted).toMatchObject({ is_unproven: true, details: { amount: out } });
});

test('nobody is told a sum for which there are no coins, nor is one noted', async () => {
  // The bill comes to 28.000, so 12.250 is over. With steps of 500 that can't be paid out exactly,
  // and the drawer gives 12.000.
  const { shop, close, stand, till } = await aPaidAheadBill([{ method: 'qris', amount: 40_250 }]);
  shop.db.update(outlets, shop.outlet.id, { rounding_strategy: 'nearest_500' });
  await close({ hand_back_cash_minor: 12_000, queued: true }, till.outbox);
  expect(await stand()).toMatchObject({ out: 12_000 });
  // The event must name the 12.000 that left the drawer, not the 12.250 that was over.
  const noted = shop.db.first(auditEvents, { event_type: 'overpayment_returned' });
  expect(noted?.details).toEqual({ amount: 12_000, method: 'cash' });
});

test('a card that was charged before a dish was cancelled is taken whole, and the rest goes back in cash', async () => {
  const { shop, till, close, stand, money } = await aPaidAheadBill([{ method: 'cash', amount: 20_000 }]);
  // With the 20.000 in cash this makes 50.000 for a bill of 28.000, so 22.000 is over. Without
  // `dp_change_method` the card is refused as too much; with it, the card is taken whole, and only
  // the manager is still wanting.
  const card = { payment: { method: 'edc_card', amount: 30_000 } };
  expect((await close({ ...card, dp_change_method: undefined })).body.error).toBe('tab_overpaid_non_cash');
  expect((await close({ ...card, hand_back_cash_minor: 22_000 })).body.error).toBe(
    'manager_override_required',
  );
  const manager = await shop.staff('manager');
  const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { token } = (await till.post('/v1/auth/manager-override', ask)).body;
  await close({ ...card, hand_back_cash_minor: 22_000 }, till, { 'X-Manager-Override': `Bearer ${token}` });
  expect(await stand()).toMatchObject({ out: 22_000 });
  // The first 20.000 that goes back is all the cash that was paid ahead; the other 2.000 comes out
  // of what the card brought.
  expect(money()).toEqual([
    ['cash', 20_000],
    ['edc_card', 30_000],
    ['cash', -20_000],
    ['cash', -2_000],
  ]);
});

test('change of what was paid ahead has left the drawer, though another till has added to the bill meanwhile', async () => {
  const { shop, till, id, close, stand } = await aPaidAheadBill([{ method: 'cash', amount: 56_000 }]);
  // The bill is at 56.000 again, but the queued close below knows of one coffee only. Less the
  // change of 28.000, the money no longer covers both, so 28.000 is due.
  await till.post(`/v1/orders/${id}/lines`, { ...event(), lines: [aLine()] });
  const { body } = await close({ hand_back_cash_minor: 28_000, queued: true }, till.outbox);
  expect(body).toMatchObject({ status: 'partial_paid', due_minor: 28_000 });
  expect(await stand()).toMatchObject({ out: 28_000 });
  // Nobody could show that a manager had agreed.
  const noted = shop.db.first(auditEvents, { order_id: id, event_type: 'hand_back_differs' });
  expect(noted).toMatchObject({ is_unproven: true, details: { amount: 28_000 } });
  // This close knows both coffees. Its 28.000 in cash makes up for the change that had left the
  // drawer, so `out` ends at zero.
  const rest = { ...event(), ...aClose([aLine(), aLine()]), payment: { method: 'cash', amount: 28_000 } };
  expect((await till.post(`/v1/orders/${id}/close-and-pay`, rest)).body).toMatchObject({ status: 'closed' });
  expect(await stand()).toMatchObject({ out: 0 });
});

test.each([
  ['some', 8_000, 8_000],
  ['all', 28_000, 28_000],
])(
  'change of a deposit is due again as far as %s of that money had gone back to the guests before',
  async (_, gone, due) => {
    const { shop, till, id, close, stand } = await aPaidAheadBill([{ method: 'cash', amount: 56_000 }]);
    const by = { order: shop.db.get(orders, id), shift: shop.db.get(shifts, till.shiftId) };
    // Books an earlier return directly, without a close. With 8.000 gone, 48.000 is left: 20.000
    // beyond the bill, while the till gave 28.000 in change, so 8.000 is due again.
    giveBack(shop.db, [{ method: 'cash', amount: gone }], {
      ...by,
      at: new Date().toISOString(),
      userId: till.user.id,
    });
    const { body } = await close({ hand_back_cash_minor: 28_000, queued: true }, till.outbox);
    expect(body).toMatchObject({ status: 'partial_paid', due_minor: due });
    expect(await stand()).toMatchObject({ out: gone + 28_000 });
  },
);

test('a bill that has grown is closed where two tills were paid enough for all of it, and the rest goes back', async () => {
  const { till, id, close, stand } = await aPaidAheadBill([{ method: 'cash', amount: 20_000 }]);
  // The other till's 40.000 brings the money to 60.000 before a line of 30.000 raises the bill to
  // 58.000.
  const part = { ...event(), method: 'cash', amount: 40_000 };
  await till.outbox.post(`/v1/orders/${id}/partial-pay`, part);
  await till.post(`/v1/orders/${id}/lines`, { ...event(), lines: [aLine({ unit_price_minor: 30_000 })] });
  // This till knows only its own 20.000 and a bill of 28.000, so it takes 8.000. Together 68.000
  // has come in, which is 10.000 too much. No change is told of, so the drawer keeps the 48.000
  // that came after the first measure.
  const late = { payment: { method: 'cash', amount: 8_000 }, dp_change_method: undefined };
  const { body } = await close({ ...late, lines_gross_minor: 28_000, queued: true }, till.outbox);
  expect(body).toMatchObject({ status: 'closed', grand_total: 58_000, overpaid_minor: 10_000 });
  expect(await stand()).toMatchObject({ out: -48_000 });
});
