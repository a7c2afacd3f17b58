import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { bookCount } from '../stock/ledger.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry, wash } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let laundry: Awaited<ReturnType<typeof openLaundry>>;
beforeEach(async () => {
  laundry = await openLaundry(server);
});

test('the sum on the customer’s paper holds, though the taxes have changed before it arrives', async () => {
  const { anIntake, owner, outlet, till } = laundry;
  const total = 72_800;
  const lines = [
    aLine({ open_name: 'Jas', unit_price_minor: total, open_taxable: true, open_tax_inclusive: false }),
  ];
  await owner.patch(`/v1/outlets/${outlet.id}`, { ppn_rate: '11' });
  const late = anIntake({ pay_timing: 'pickup' }, { lines, bill_total_minor: total });
  expect((await till.outbox.post('/v1/orders', late)).body.titipan).toMatchObject({ balance_minor: total });
  const now = anIntake({}, { lines });
  expect((await till.post('/v1/orders', now)).body.titipan).toMatchObject({ balance_minor: 80_800 });
});

test('goods come in with a deposit, stand on the board alone, and are a sale once they are fetched', async () => {
  const { till, takeIn, deposit, row, act, shift, outlet } = laundry;
  const taken = await takeIn();
  expect(taken).toMatchObject({
    nota_number: 'LDY-A-0142',
    customer_phone_e164: '+628120000142',
    grand_total_minor: 72_800,
    status: 'received',
  });
  const id = taken.order_id;
  await deposit(id, 50_000);
  expect(await row(id)).toMatchObject({
    paid_minor: 50_000,
    balance_minor: 22_800,
    grand_total_minor: 72_800,
  });
  expect((await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body.orders).toEqual([]);
  expect(await shift()).toMatchObject({ expected_cash: 350_000, gross_sales: 0 });

  expect((await act(id, 'collect', cash(22_800))).body).toMatchObject({ already_collected: false });
  expect(await row(id)).toMatchObject({ status: 'collected', balance_minor: 0, bags_collected: 3 });
  expect(await shift()).toMatchObject({ expected_cash: 372_800, gross_sales: 72_800 });
});

test('a receipt is found again by every number on the papers of its goods', async () => {
  const { till, takeIn, act, outlet } = laundry;
  const { order_id: id } = await takeIn({ ref_label: 'B 1234 XY' });
  await act(id, 'collect', cash(72_800));
  await act((await takeIn({ ref_label: 'B 99 Z' })).order_id, 'collect', cash(72_800));
  const found = async (number: string) =>
    (await till.get(`/v1/orders/recent?outlet_id=${outlet.id}&number=${number}`)).body.orders.map(
      (order: { id: string }) => order.id,
    );
  for (const number of ['LDY-A-0142', 'a-0142', '142', 'b1234xy', '1234'])
    expect(await found(number)).toEqual([id]);
});

test('a member may fetch the goods now and pay later', async () => {
  const { db, takeIn, act, row } = laundry;
  const { id: customer_id } = db.insert(customers, {
    name: 'Pak Budi',
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  });
  const { order_id } = await takeIn({}, { customer_id });
  const tab = { payment: { method: 'tab', amount: 72_800 }, bon: { customer_id, notes: '' } };
  expect((await act(order_id, 'collect', tab)).status).toBe(200);
  const onAccount = { balance_minor: 0, on_account_minor: 72_800 };
  expect(await row(order_id)).toMatchObject({ status: 'collected', ...onAccount });
  expect(db.list(debts)).toMatchObject([{ customer_id, amount_minor: 72_800 }]);
  // The bag has another name than whoever owes it.
  const paper = (await laundry.till.get(`/v1/orders/${order_id}/receipt`)).body;
  const recent = (await laundry.till.get(`/v1/orders/recent?outlet_id=${laundry.outlet.id}`)).body;
  expect([paper.debtor_name, recent.orders[0].debtor_name]).toEqual(['Pak Budi', 'Pak Budi']);
});

test('a close asks nothing about goods, and the shift that hands them over sells them', async () => {
  const { till, takeIn, deposit, act, outlet } = laundry;
  const { order_id } = await takeIn({}, { lines: [wash] });
  await deposit(order_id, 37_800);
  const close = { ...event(), counted_cash: 337_800, closed_by_user_id: till.user.id };
  expect((await till.post(`/v1/shifts/${till.shiftId}/close`, close)).status).toBe(200);
  const next = await till.post('/v1/shifts', {
    ...event(),
    outlet_id: outlet.id,
    device_id: till.deviceId,
    cashier_user_id: till.user.id,
    opening_float: 0,
  });
  await act(order_id, 'collect', cash(0));
  const { body } = await till.get(`/v1/shifts/${next.body.id}/x-report`);
  expect(body).toMatchObject({ gross_sales: 37_800, expected_cash: 0 });
});

test('what is wrong is refused with its reason, and nothing is written', async () => {
  const { till, takeIn, act, deposit, row, outlet, anIntake, db } = laundry;
  const { order_id: id } = await takeIn();
  const before = await row(id);
  const bill = (await till.post('/v1/orders', anOrder(outlet.id))).body.order_id;
  const refused = async (answer: Promise<{ status: number; body: object }>) => {
    const { status, body } = await answer;
    return [status, (body as { error: string }).error];
  };
  expect([
    await refused(act(id, 'collect', cash(72_799))),
    await refused(act(bill, 'collect', cash(28_000))),
    await refused(act(id, 'pickup', { bags: 4 })),
    await refused(deposit(id, 72_900)),
    await refused(till.post(`/v1/orders/${id}/close-and-pay`, { ...event(), ...NO_SUMS, ...cash(0) })),
    await refused(
      till.patch(`/v1/order-items/${before.lines[0]!.id}/kitchen-state`, { ...event(), state: 'cancelled' }),
    ),
    await refused(till.post('/v1/orders', anIntake({ ready_at: '2099-01-01T00:00:00.000Z' }))),
    await refused(till.post('/v1/orders', anIntake({}, { bill_total_minor: 70_000 }))),
  ]).toEqual([
    [422, 'payment_sum_mismatch'],
    [422, 'titipan_not_open'],
    [422, 'titipan_edit_invalid'],
    [422, 'amount_over_balance'],
    [422, 'titipan_no_bill'],
    [422, 'titipan_no_bill'],
    [422, 'titipan_edit_invalid'],
    [422, 'bill_charges_differ'],
  ]);
  expect([await row(id), db.list(payments), (await laundry.board()).length]).toEqual([before, [], 1]);

  db.update(outlets, outlet.id, { modules: [] });
  expect(await refused(till.post('/v1/orders', anIntake()))).toEqual([422, 'titipan_unavailable']);
  expect((await till.outbox.post('/v1/orders', anIntake())).status).toBe(200);
});
const NO_SUMS = {
  subtotal: 0,
  tax_total: 0,
  discount_total: 0,
  service_charge_total: 0,
  tip_amount: 0,
  rounding_adjustment: 0,
  grand_total: 0,
};

test('a late "started" takes nothing back, and says only who works on it', async () => {
  const { takeIn, act, row, till } = laundry;
  const { order_id: id } = await takeIn();
  await act(id, 'status', { to: 'ready' });
  const people = [{ staff_id: randomUUID(), kind: 'utama', name: 'Sari' }];
  await act(id, 'status', { to: 'started', people, queued: true }, till.outbox);
  expect(await row(id)).toMatchObject({ status: 'ready', people });
  // Said on purpose, it is work again.
  await act(id, 'status', { to: 'started', not_ready: true });
  expect(await row(id)).toMatchObject({ status: 'started', people });
});

test('some bags go home first; a queue takes what is left, and hands over although the price has changed', async () => {
  const { takeIn, act, row, till, db, shift } = laundry;
  const { order_id: id } = await takeIn();
  await act(id, 'pickup', { bags: 1 });
  await act(id, 'pickup', { bags: 5, queued: true }, till.outbox);
  expect(await row(id)).toMatchObject({ bags_collected: 3, status: 'received' });

  const { order_id: short } = await takeIn();
  const answer = await act(short, 'collect', { ...cash(60_000), queued: true }, till.outbox);
  expect(answer.body).toMatchObject({ already_collected: false, due_minor: 12_800 });
  expect(await row(short)).toMatchObject({ status: 'ready', bags_collected: 3, balance_minor: 12_800 });
  expect(db.list(auditEvents, { order_id: short })).toMatchObject([{ event_type: 'bill_figures_differ' }]);
  await act(short, 'collect', cash(12_800));
  expect(await shift()).toMatchObject({ gross_sales: 72_800, expected_cash: 372_800 });

  // A till that knew a lower price has even given change.
  const { order_id: changed } = await takeIn();
  await laundry.deposit(changed, 70_000);
  const change = { ...cash(0), hand_back: { method: 'cash' }, hand_back_minor: 10_000, queued: true };
  expect((await act(changed, 'collect', change, till.outbox)).body).toMatchObject({ due_minor: 12_800 });
  expect(await row(changed)).toMatchObject({ status: 'ready', balance_minor: 12_800 });
  expect(await shift()).toMatchObject({ expected_cash: 432_800 });
  await laundry.deposit(changed, 10_000);
  expect(await row(changed)).toMatchObject({ status: 'ready', balance_minor: 2_800 });
  // With the last of the money, what has left is sold.
  expect((await laundry.deposit(changed, 2_800)).body).toMatchObject({ paid_to_date_minor: 72_800 });
  expect(await row(changed)).toMatchObject({ status: 'collected', balance_minor: 0 });
  expect(await shift()).toMatchObject({ gross_sales: 145_600, expected_cash: 445_600 });
});

test('two tills hand the same bag over without a connection: one sells it, and the other’s money lies in the drawer until it goes back', async () => {
  const { takeIn, act, row, till, shift, agreed } = laundry;
  const { order_id: id } = await takeIn();
  const hand = (more = {}) => act(id, 'collect', { ...cash(72_800), queued: true, ...more }, till.outbox);
  expect((await hand()).body).toMatchObject({ already_collected: false });
  expect((await hand()).body).toMatchObject({ already_collected: false, is_owed_back: true });
  expect(await shift()).toMatchObject({ expected_cash: 445_600, net_sales: 72_800 });
  expect(await row(id)).toMatchObject({ status: 'collected', overpaid_kept_minor: 72_800 });
  await till.post(
    `/v1/titipan/${id}/overpaid-return`,
    { ...event(), method: 'cash', amount_minor: 72_800 },
    await agreed(),
  );
  expect(await shift()).toMatchObject({ expected_cash: 372_800, net_sales: 72_800 });

  // What was paid too much has gone back at both.
  const back = { hand_back: { method: 'cash' }, hand_back_minor: 2_000 };
  expect((await hand({ ...cash(0), ...back })).body).toEqual({
    order_number: expect.any(String),
    already_collected: true,
  });
  expect(await shift()).toMatchObject({ expected_cash: 370_800 });
});

test('the taxes and the rounding are those of the day on which it was taken in', async () => {
  const { takeIn, act, db, outlet, row } = laundry;
  const { order_id: id } = await takeIn();
  db.update(outlets, outlet.id, {
    ppn_rate: '11',
    default_service_charge_pct: '5',
    rounding_strategy: 'nearest_500',
  });
  expect(await row(id)).toMatchObject({ grand_total_minor: 72_800, ppn_bp: 0, rounding_step: 100 });
  expect((await act(id, 'collect', cash(72_800))).status).toBe(200);
  expect(db.get(orders, id)).toMatchObject({ grand_total: 72_800, tax_total: 0 });
});

test('what was taken off is what was typed, to the rupiah, also where prices hold their tax', async () => {
  const { anIntake, till, db, outlet, act } = laundry;
  db.update(outlets, outlet.id, { ppn_rate: '11', rounding_strategy: 'none' });
  const taxed = { open_apply_ppn: true, open_tax_inclusive: true, measured_grams: undefined };
  const takeIn = (price: number, amount: number) =>
    till.post(
      '/v1/orders',
      anIntake(
        {},
        {
          lines: [{ ...wash, ...taxed, unit_price_minor: price }],
          reductions: { discount: { amount, reason: 'Langganan' }, promotions: [] },
          bill_total_minor: price - amount,
        },
      ),
    );
  for (const price of [45_000, 50_000, 56_000, 75_000])
    for (const amount of [1_000, 5_000, 10_000])
      expect((await takeIn(price, amount)).body.titipan?.grand_total_minor).toBe(price - amount);

  const { order_id } = (await takeIn(50_000, 5_000)).body;
  const stain = { kind: 'luntur', note: '', compensation_minor: 0 };
  expect((await act(order_id, 'issues', stain)).body.grand_total_minor).toBe(45_000);
});

test('a number that exists gets a counter behind it; each till has a letter of its own and goes on from its last number', async () => {
  const { takeIn, till, device } = laundry;
  await takeIn({ nota_seq: 7 });
  expect(await takeIn({ nota_seq: 7 })).toMatchObject({ nota_number: 'LDY-A-0007·2', nota_duplicate: true });
  const letterOf = async (id: string) => (await till.post(`/v1/devices/${id}/nota-letter`)).body;
  const other = device().deviceId;
  // "A" stands on papers already.
  expect(await letterOf(till.deviceId)).toEqual({ letter: 'B', last_seq: 0 });
  expect(await letterOf(other)).toEqual({ letter: 'C', last_seq: 0 });
  await takeIn({ nota_letter: 'B', nota_seq: 31 });
  expect(await letterOf(till.deviceId)).toEqual({ letter: 'B', last_seq: 31 });
});

test('money that has come by a code is paid, whatever the till does, and counts once', async () => {
  const { takeIn, till, row, db, outlet, act } = laundry;
  db.insert(paymentMethods, {
    id: outlet.id,
    methods: [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never,
  });
  const { order_id: id } = await takeIn();
  const path = '/v1/payments/midtrans/qris';
  const { body: charge } = await till.post(`${path}/charge`, { order_id: id, amount: 50_000 });
  await fetch(charge.qr_string, { method: 'POST' });
  await vi.waitFor(async () => expect(await row(id)).toMatchObject({ paid_minor: 50_000 }));
  // The till comes back and says what it has seen.
  const told = { ...event(), method: 'qris_dynamic', amount: 50_000 };
  expect((await till.post(`/v1/orders/${id}/partial-pay`, told)).body.paid_to_date_minor).toBe(50_000);
  expect(db.list(payments, { order_id: id })).toHaveLength(1);
  expect((await act(id, 'collect', cash(22_800))).status).toBe(200);

  // Goods that had left without it are sold with the last of their money, however that comes.
  const { order_id: gone } = await takeIn();
  await act(gone, 'collect', { ...cash(22_800), queued: true }, till.outbox);
  const { body: rest } = await till.post(`${path}/charge`, { order_id: gone, amount: 50_000 });
  await fetch(rest.qr_string, { method: 'POST' });
  await vi.waitFor(async () => expect(await row(gone)).toMatchObject({ balance_minor: 0 }));
  expect((await till.post(`/v1/orders/${gone}/partial-pay`, { ...told, ...event() })).status).toBe(200);
  expect(await row(gone)).toMatchObject({ status: 'collected', paid_minor: 72_800 });
});

test('detergent is used when the work begins; what was bought along leaves when it is fetched', async () => {
  const { takeIn, act, db, till, outlet } = laundry;
  const scent = addItem(db, {
    name_localized: { 'id-ID': 'Pewangi' },
    kind: 'good',
    revenue_class: 'goods',
    is_sellable: true,
    is_inventory_tracked: true,
    unit_price_minor: 15_000,
  });
  const size = db.insert(itemVariants, { item_id: scent.id, unit_price_minor: 15_000 });
  bookCount(db, {
    outlet_id: outlet.id,
    item_variant_id: size.id,
    counted: 12,
    at: '2026-01-01T00:00:00.000Z',
  });
  const bottle = aLine({
    is_open_item: false,
    item_id: scent.id,
    item_variant_id: size.id,
    unit_price_minor: 15_000,
    quantity: 2,
  });
  const { order_id: id } = await takeIn({}, { lines: [wash, bottle] });
  const states = () => db.list(orderItems, { order_id: id }).map(({ kitchen_state }) => kitchen_state);
  const level = async () => (await till.get(`/v1/inventory/levels?outlet_id=${outlet.id}`)).body.levels[0];
  expect(states()).toEqual(['held', 'held']);
  await act(id, 'status', { to: 'started' });
  expect(states()).toEqual(['served', 'held']);
  expect(await level()).toMatchObject({
    quantity: '12',
    held_in_open_bills: { qty: '2' },
    held_in_open_titipan: { qty: '2', titipan_count: 1 },
  });
  await act(id, 'collect', cash(67_800));
  expect(await level()).toMatchObject({ quantity: '10', held_in_open_bills: null });
});

test('what was paid too much stays with the shop, or goes back with somebody’s word', async () => {
  const { takeIn, act, deposit, row, agreed, shift, db } = laundry;
  const overpaid = async () => {
    const { order_id: id } = await takeIn();
    await deposit(id, 50_000);
    const [, bedCover] = db.list(orderItems, { order_id: id });
    db.update(orderItems, bedCover!.id, { kitchen_state: 'cancelled' });
    return id;
  };
  const kept = await overpaid();
  expect(await row(kept)).toMatchObject({ balance_minor: -12_200 });
  expect((await act(kept, 'collect', cash(0))).body).toMatchObject({ due_minor: -12_200 });
  await act(kept, 'collect', { ...cash(0), hand_back: { method: 'kept' } });
  expect(await row(kept)).toMatchObject({
    overpaid_kept_minor: 12_200,
    paid_minor: 37_800,
    balance_minor: 0,
  });
  expect(await shift()).toMatchObject({ gross_sales: 37_800, expected_cash: 350_000 });

  const back = await overpaid();
  const wish = { ...cash(0), hand_back: { method: 'cash' }, hand_back_minor: 12_200 };
  expect((await act(back, 'collect', wish)).body.error).toBe('manager_override_required');
  const headers = await agreed();
  const { till } = laundry;
  expect((await till.post(`/v1/titipan/${back}/collect`, { ...event(), ...wish }, headers)).status).toBe(200);
  expect(await shift()).toMatchObject({ gross_sales: 75_600, expected_cash: 387_800 });
});
