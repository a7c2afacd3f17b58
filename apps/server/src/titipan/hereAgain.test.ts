/*
 * Ends slips by fetching or calling off, brings them back with here-again, and checks that drawer,
 * shifts, books and stock agree afterwards. The two openers give a shop with one slip taken in,
 * and the sums build on theirs: 72,800 for the laundry's, and a drawer that starts at 300,000.
 * Later steps go on with the order_id that here-again answers. Where money crosses shifts, a test
 * closes one with a count, opens the next with that sum, and asks the report of the shift that has
 * to bear it.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { orderItems, payments } from '../bills/rows.ts';
import { openShop } from '../preorder/shop.fixture.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * Laundry has no stock to compare; level answers null so that both kinds can be asked alike.
 */
const laundry = async () => {
  const shop = await openLaundry(server);
  const { order_id } = await shop.takeIn();
  return { ...shop, order_id, level: async () => null };
};
/**
 * Two umbrellas are ordered, so that a stock level is there to compare before and after.
 */
const preorder = async () => {
  const shop = await openShop(server);
  const { order_id } = await shop.order({}, { lines: [shop.umbrellas(2)] });
  // Asks for a manager's token anew at each call and gives it as the header that a till sends
  // along.
  const agreed = async () => {
    const ask = { user_id: (await shop.staff('manager')).user.id, outlet_id: shop.outlet.id, pin: '1234' };
    const { body } = await shop.till.post('/v1/auth/manager-override', ask);
    return { 'X-Manager-Override': `Bearer ${body.token}` };
  };
  return { ...shop, order_id, agreed };
};

type Open = typeof laundry | typeof preorder;
/**
 * No fee is kept unless the caller passes one, as what is spread last wins.
 */
const cancel = (more: object) => ({
  action: 'cancel',
  body: { reason: 'Salah catat', fee_minor: 0, ...more },
});
const back = { hand_back: { method: 'cash' } };

// The columns are a name, the opener, what is paid ahead, how the slip ends, and what here-again
// must hand back. That last one is the money paid at the end, without the deposit: 20,000 ahead
// and 52,800 at fetching make 72,800, of which 52,800 goes back.
test.each<[string, Open, number, { action: string; body: object }, number]>([
  ['fetched, paid then', laundry, 0, { action: 'collect', body: cash(72_800) }, 72_800],
  ['fetched, the rest paid then', laundry, 20_000, { action: 'collect', body: cash(52_800) }, 52_800],
  ['fetched, paid ahead', laundry, 72_800, { action: 'collect', body: cash(0) }, 0],
  ['called off, nothing paid', laundry, 0, cancel({}), 0],
  ['called off, the deposit handed back', laundry, 20_000, cancel(back), 0],
  ['preorder fetched', preorder, 30_000, { action: 'collect', body: cash(60_000) }, 60_000],
  ['preorder called off', preorder, 30_000, cancel(back), 0],
])(
  'what was a slip leaves drawer, stock, board and books as they were: %s',
  async (_, open, paid, end, handed) => {
    const shop = await open();
    const { till, order_id, owner, outlet } = shop;
    if (paid > 0) await shop.deposit(order_id, paid);
    // The reports below are asked by business day, so today is taken from the outlet's own clock.
    const today = businessToday(Date.now(), outletClock(outlet));
    // All that must be the same before the end and after it was undone. It is compared whole, so
    // even the time of the last status change has to come back. Accounts at zero are left out of
    // the books, so that one which was moved and moved back equals one that was never touched.
    const standing = async () => {
      const rows = await shop.board();
      const { expected_cash, gross_sales, preorder_deposits } = (
        await till.get(`/v1/shifts/${till.shiftId}/x-report`)
      ).body;
      const sheet = (await owner.get(`/v1/accounting/balance-sheet?as_of=${today}`)).body;
      return {
        rows: rows.map(
          ({ nota_number, status, paid_minor, balance_minor, bags_collected, lines, status_changed_at }) => [
            ...[nota_number, status, status_changed_at, paid_minor, balance_minor, bags_collected],
            lines.map(({ quantity }) => quantity),
          ],
        ),
        drawer: [expected_cash, gross_sales, preorder_deposits],
        books: [sheet.assets, sheet.liabilities].map((side) =>
          side.filter(({ amount }: { amount: number }) => amount !== 0),
        ),
        stock: (await shop.level())?.levels[0].quantity,
      };
    };
    // Refunds and returned deposits are added up, as a sale taken back and a deposit handed back
    // are reported apart.
    const givenBack = async () => {
      const { body } = await owner.get(`/v1/reports/cash-statement?from=${today}&to=${today}`);
      return body.total_cash_refunds_minor + body.total_dp_returned_cash_minor;
    };
    // Counts payments rather than money, over all methods.
    const timesPaid = async () => {
      const { body } = await owner.get(`/v1/reports/sales?from=${today}&to=${today}`);
      return body.money_by_method.reduce((sum: number, { times }: { times: number }) => sum + times, 0);
    };
    // Taken after the deposit and before the end: this is the state to which here-again must lead
    // back.
    const before = await standing();
    const paidBefore = await timesPaid();
    const ended = await till.post(
      `/v1/titipan/${order_id}/${end.action}`,
      { ...event(), ...end.body },
      await shop.agreed(),
    );
    expect([ended.status, ended.body?.error]).toEqual([200, undefined]);
    // A new event and a new token at each call, so the second one is a request of its own and no
    // repeat of the first.
    const take = () =>
      shop.agreed().then((by) => till.post(`/v1/titipan/${order_id}/here-again`, event(), by));
    const again = await take();
    expect(again.body).toMatchObject({ hand_back_minor: handed, cash_hand_over_minor: handed });
    expect(await standing()).toEqual(before);
    // Only a sale was taken back.
    const report = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
    // Holds for the slip that was paid ahead in full too: there was a sale to void, though no
    // money goes back.
    expect(report.void_count).toBe(end.action === 'collect' ? 1 : 0);
    // For the deposit that was handed back at calling off this is zero: once it is asked back, the
    // report may not show it as given.
    expect(await givenBack()).toBe(handed);
    // The payment made at fetching still counts as one, though its money went back. Where nothing
    // was paid then, the number stays.
    expect(await timesPaid()).toBe(paidBefore + Number(handed > 0));
    const cancelled = await owner.get(`/v1/reports/cancelled-lines?from=${today}&to=${today}`);
    expect(cancelled.body.lines).toEqual([]);
    // Another till has seen it, too.
    expect((await take()).body).toMatchObject({ order_id: again.body.order_id, hand_back_minor: 0 });
    // The second call found the slip here already, and may not move money, stock or books again.
    expect(await standing()).toEqual(before);
  },
);

test('goods that were never fetched after all, and are called off in a later shift, are no sale of it', async () => {
  const { act, deposit, order_id, outlet, owner, till } = await laundry();
  await deposit(order_id, 20_000);
  await act(order_id, 'collect', cash(52_800));
  const { body } = await act(order_id, 'here-again', {}, owner);
  // The 52,800 came and went within this shift, so the 300,000 from the start and the deposit of
  // 20,000 are left.
  const counted = { counted_cash: 320_000, closed_by_user_id: till.user.id };
  expect((await till.post(`/v1/shifts/${till.shiftId}/close`, { ...event(), ...counted })).status).toBe(200);
  const about = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  const next = (await till.post('/v1/shifts', { ...event(), ...about, opening_float: 320_000 })).body.id;
  expect((await act(body.order_id, 'cancel', cancel(back).body, owner)).status).toBe(200);
  const report = (await till.get(`/v1/shifts/${next}/x-report`)).body;
  // Handing back the deposit takes the drawer from 320,000 to 300,000, and must not show as a
  // negative sale.
  expect(report).toMatchObject({ gross_sales: 0, net_sales: 0, expected_cash: 300_000 });
});

test('what a stranger has paid by code for goods of somebody else isn’t paid ahead for their owner', async () => {
  const shop = await laundry();
  const { order_id, db, till } = shop;
  await shop.deposit(order_id, 20_000);
  // As the server books it when the gateway tells that it has come.
  const [deposit] = db.list(payments, { order_id });
  // The row's own id and its event are left out, so that the copy is booked as a second payment
  // and doesn't clash with the deposit.
  const { id: _, client_event_id: __, ...about } = deposit!;
  db.insert(payments, { ...about, method: 'qris_dynamic', amount: 52_800 });
  // The collect names the same method and sum as the row booked above: 20,000 and 52,800 make up
  // the 72,800.
  const paid = { payment: { method: 'qris_dynamic', amount: 52_800 } };
  expect((await shop.act(order_id, 'collect', paid)).status).toBe(200);
  const back = await till.post(`/v1/titipan/${order_id}/here-again`, event(), await shop.agreed());
  expect(back.body).toMatchObject({ hand_back_minor: 52_800 });
  // The code payment isn't kept as a deposit: 20,000 stays paid, and 52,800 is owed again.
  expect(await shop.row(back.body.order_id)).toMatchObject({ paid_minor: 20_000, balance_minor: 52_800 });
});

test('money goes back only with somebody’s word, and the report names who has agreed to an end', async () => {
  const shop = await laundry();
  await shop.act(shop.order_id, 'collect', cash(72_800));
  // Without a manager's token the money stays where it is, and the slip stays fetched for the next
  // call.
  expect((await shop.act(shop.order_id, 'here-again')).status).toBe(403);
  const agreed = await shop.agreed();
  const { body } = await shop.till.post(`/v1/titipan/${shop.order_id}/here-again`, event(), agreed);
  const off = { ...event(), reason: 'Batal', fee_minor: 0 };
  // Nothing is paid on the slip by now, yet the token is sent so that there is somebody to be
  // named.
  const ended = await shop.till.post(`/v1/titipan/${body.order_id}/cancel`, off, await shop.agreed());
  expect(ended.body).toEqual({});
  const lines = shop.db.list(orderItems, { order_id: body.order_id });
  // The slip has two lines, and both must carry who agreed.
  expect(lines.map((line) => Boolean(line.cancel_approved_by_user_id))).toEqual([true, true]);
});

test('a payment that never came, or was mistyped, leaves the drawer’s sum and is owed again', async () => {
  const shop = await laundry();
  // The two deposits make 72,000, so 800 is still owed before the first is taken back.
  const { body } = await shop.deposit(shop.order_id, 70_000);
  await shop.deposit(shop.order_id, 2_000);
  const path = `/v1/orders/${shop.order_id}/payments/${body.payment_id}/take-back`;
  expect((await shop.till.post(path, event())).status).toBe(403);
  // One event for both calls, as when a till sends again after a lost answer: both succeed, and
  // the sums below show that the money left once.
  const taken = event();
  for (const _ of [1, 2])
    expect((await shop.till.post(path, taken, await shop.agreed())).status).toBeLessThan(300);
  // A new event is a new wish, and this payment is already taken back.
  expect((await shop.till.post(path, event(), await shop.agreed())).status).toBe(422);
  // 72,800 less the 2,000 that stays is 70,800, and the drawer holds 300,000 and 2,000.
  expect(await shop.row(shop.order_id)).toMatchObject({ paid_minor: 2_000, balance_minor: 70_800 });
  expect(await shop.shift()).toMatchObject({ expected_cash: 302_000 });
});

// Both ends leave the second shift at its opening 320,000 after here-again: either 52,800 came in
// and went out, or 20,000 went out and is asked back.
test.each([
  ['fetched', { action: 'collect', body: cash(52_800) }],
  ['called off', cancel(back)],
])('a deposit of goods that were brought back stays in the shift that has counted it: %s', async (_, end) => {
  const { till, outlet, order_id, deposit, act, owner, row, agreed } = await laundry();
  await deposit(order_id, 20_000);
  const close = { ...event(), counted_cash: 320_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, close);
  const who = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  const { body: next } = await till.post('/v1/shifts', { ...event(), ...who, opening_float: 320_000 });
  const ended = await till.post(
    `/v1/titipan/${order_id}/${end.action}`,
    { ...event(), ...end.body },
    await agreed(),
  );
  expect(ended.status).toBeLessThan(300);
  const { body: back } = await act(order_id, 'here-again', {}, owner);

  const { orders } = (await till.get(`/v1/orders/recent?outlet_id=${outlet.id}`)).body;
  // The payment is looked up on the order that here-again answered, since its id is needed for the
  // paths below.
  const open = orders.find(({ id }: { id: string }) => id === back.order_id);
  const path = `/v1/orders/${back.order_id}/payments/${open.payments[0].id}`;
  const toCard = { ...event(), to_method: 'manual_edc', reason: 'Kartu' };
  // A counted shift keeps its split by method, so the deposit can't become a card payment any
  // more.
  expect((await owner.post(`${path}/method`, toCard)).body.error).toBe('shift_already_closed');
  // Taking it back is still allowed, and what follows shows where that is booked.
  expect((await owner.post(`${path}/take-back`, event())).status).toBeLessThan(300);
  expect(await row(back.order_id)).toMatchObject({ paid_minor: 0, balance_minor: 72_800 });
  // The shift that is open now didn't take in the 20,000, so its drawer must not lose them.
  expect((await till.get(`/v1/shifts/${next.id}/x-report`)).body.expected_cash).toBe(320_000);
  const { events } = (await owner.get(`/v1/shifts/${till.shiftId}/z-report`)).body;
  // The closed shift bears it instead, as an event on its own report.
  expect(events).toMatchObject([{ event_type: 'payment_taken_back', amount_minor: 20_000 }]);
});

// The compensation lowers 72,800 to 60,600, so 12,200 of the full deposit is too much. Kept by the
// shop, nothing moves at here-again; handed out in cash, it is asked back.
test.each([
  ['kept', 0],
  ['cash', 12_200],
])('what was paid too much for goods that were called fetched is as it was: %s', async (method, asked) => {
  const { till, owner, order_id, deposit, act, row, shift, agreed } = await laundry();
  await deposit(order_id, 72_800);
  await act(order_id, 'issues', { kind: 'rusak', note: '', compensation_minor: 12_200 }, owner);
  const wish = { ...event(), ...cash(0), hand_back: { method }, hand_back_minor: 12_200 };
  expect((await till.post(`/v1/titipan/${order_id}/collect`, wish, await agreed())).status).toBe(200);
  const { body: back } = await act(order_id, 'here-again', {}, owner);
  expect(back).toMatchObject({ hand_back_minor: 0, ask_back_minor: asked, returned_minor: 0 });
  // Both ways end alike: the whole deposit is on the slip, and the shop owes 12,200 again.
  expect(await row(back.order_id)).toMatchObject({ paid_minor: 72_800, balance_minor: -12_200 });
  // 300,000 and the 72,800 paid ahead, with no sale left in the shift.
  expect(await shift()).toMatchObject({ expected_cash: 372_800, gross_sales: 0 });
});

// The deposit is counted in a first shift, and sold and ahead are what the last shift must report.
// Fetching brings 52,800, bringing back takes it away, and if a count lies between them the later
// shift stands at -52,800. A void or a full refund returns the deposit as well, which shows as
// 20,000 less ahead and not as a lower sale.
test.each([
  { does: ['fetched', 'brought back'], sold: 0, ahead: 0 },
  { does: ['fetched', 'brought back', 'fetched'], sold: 52_800, ahead: 0 },
  { does: ['fetched', 'brought back', 'fetched', 'brought back'], sold: 0, ahead: 0 },
  { does: ['fetched', 'counted', 'brought back'], sold: -52_800, ahead: 0 },
  { does: ['fetched', 'counted', 'brought back', 'fetched'], sold: 0, ahead: 0 },
  { does: ['fetched', 'taken back'], sold: 0, ahead: -20_000 },
  { does: ['fetched', 'refunded'], sold: 0, ahead: -20_000 },
])(
  'what an earlier shift was paid ahead is no cash sale of this one: $does',
  async ({ does, sold, ahead }) => {
    const { till, outlet, order_id, deposit, act, owner } = await laundry();
    // Follows the slip from one here-again to the next, so that each step works on the order that
    // is open now.
    let id = order_id;
    let shift = { id: till.shiftId, holds: 320_000 };
    const report = async () => (await owner.get(`/v1/shifts/${shift.id}/x-report`)).body;
    // Closes with just what the report expects, so that no difference arises, and opens the next
    // shift with the same sum. From then on shift names the new one, which the steps and the final
    // report use.
    const count = async () => {
      const { expected_cash } = await report();
      const close = { ...event(), counted_cash: expected_cash, closed_by_user_id: till.user.id };
      await till.post(`/v1/shifts/${shift.id}/close`, close);
      const who = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
      const next = await till.post('/v1/shifts', { ...event(), ...who, opening_float: expected_cash });
      shift = { id: next.body.id, holds: expected_cash };
    };
    await deposit(id, 20_000);
    // This puts the deposit into an earlier shift before the first step, without which no case
    // would test what the title says.
    await count();
    for (const step of does) {
      if (step === 'counted') await count();
      else if (step === 'fetched') expect((await act(id, 'collect', cash(52_800))).status).toBe(200);
      else if (step === 'brought back') id = (await act(id, 'here-again', {}, owner)).body.order_id;
      else if (step === 'taken back')
        await owner.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Batal' });
      else await owner.post(`/v1/orders/${id}/refund`, { ...event(), reason: 'Rusak', amount: 72_800 });
    }
    // A shift with no such money may leave the field out, which counts as zero.
    const { expected_cash, payment_breakdown, cash_not_sold: { rental_dp = 0 } = {} } = await report();
    // The cash figure includes the deposit's share, so it is taken out to leave the sales: -20,000
    // of cash with -20,000 ahead is a sale of 0.
    expect({ sold: (payment_breakdown.cash ?? 0) - rental_dp, ahead: rental_dp }).toEqual({ sold, ahead });
    // For a refund that is 320,000 + 0 - 20,000 = 300,000. Where a count followed the fetching,
    // the last shift opened with 372,800 and ends at 320,000.
    expect(expected_cash).toBe(shift.holds + sold + ahead);
  },
);

test('goods that were brought back and then called off are no sale of the shift that gives their deposit back', async () => {
  const { till, outlet, order_id, deposit, act, owner } = await laundry();
  await deposit(order_id, 20_000);
  await act(order_id, 'collect', cash(52_800));
  // Sale and return fall into the first shift and cancel out there, leaving 320,000 to count.
  const { body: back } = await act(order_id, 'here-again', {}, owner);
  const close = { ...event(), counted_cash: 320_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, close);
  const who = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  const { body: next } = await till.post('/v1/shifts', { ...event(), ...who, opening_float: 320_000 });
  // With no fee kept, the whole 20,000 leaves the second shift's drawer.
  await act(
    back.order_id,
    'cancel',
    { reason: 'Salah catat', fee_minor: 0, hand_back: { method: 'cash' } },
    owner,
  );
  const report = (await till.get(`/v1/shifts/${next.id}/x-report`)).body;
  // The drawer falls by the deposit while net sales stay at zero, as the sale was undone before
  // this shift began.
  expect(report).toMatchObject({ expected_cash: 300_000, net_sales: 0 });
});
