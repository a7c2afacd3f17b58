/*
 * Runs the till's own code against a test server and checks that the X report kept on the device
 * agrees with what the server knows. Most of the danger is in money counted twice or not at all: a
 * sale can be in a fetched report, in a late answer and in the queue at once. The tests therefore
 * steer the order of opening, selling, cutting the connection, draining and fetching. As fetching
 * a report replaces the device's copy, that copy is read before the fetch it is compared with.
 */
import { aClose, aLine, anOrder, aSale } from '@meradin/server/testing/bills';
import { beforeEach, expect, test } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { shifts } from '../../../server/src/shift/shiftRows';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { floatPresets, isDrawerCounted, priorDrawerCount } from '../../shift/open/openingFloat';
import { withUnsentCash } from '../../shift/open/withUnsentCash';
import { queuedOfShift, withQueuedShiftCash } from '../../shift/running/queuedWrites';
import { startTillServer } from '../../testing/startTillServer';
import { createSale } from '../bills/sales';
import { getPairing } from '../device/pairing';
import { drain } from '../outbox/drain';
import type { EntryOf, NewOutboxEntry } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { type QueuedWrite, raceOrEnqueue } from '../write/raceOrEnqueue';
import { closeShift } from './closeShift';
import { beginXReport, fetchXReport, getCachedXReportSync } from './shiftReports';
import { openShift, type Shift } from './shifts';

/**
 * One server serves the whole file, while the shop and the signed-in person are new for each test.
 */
const server = await startTillServer();

let opened: Awaited<ReturnType<typeof openShop>>;
let outletId: string;
let shift: Shift;
/**
 * Reads the shop, the outlet and the pairing when it is called, so it works only after beforeEach
 * has run.
 */
const open = () =>
  openShift({
    outlet_id: outletId,
    device_id: getPairing()!.deviceId,
    cashier_user_id: opened.person.id,
    opening_float: 100_000,
  });
beforeEach(async () => {
  opened = await openShop(server);
  outletId = opened.shop.outlet.id;
  await signInWith(opened.person, '1234');
});

/**
 * The entry takes over the client_event_id of its body, so both name the same write. Unless more
 * says otherwise, the sale brings 28,000 in cash.
 */
const saleEntry = (more: Parameters<typeof aSale>[1] = {}): NewOutboxEntry => {
  const body = aSale(outletId, more);
  return { kind: 'sale', ...newWrite(body.client_event_id), body };
};

/**
 * Needs an open shift for its timestamp. It inserts a row at each call, so the two payouts below
 * go to two staff rows of the same name.
 */
const andi = () =>
  opened.shop.db.insert(serviceStaff, {
    outlet_id: outletId,
    name: 'Andi',
    color: '1',
    serves: true,
    days: [],
    regular_days_off: [],
    client_updated_at: shift.opened_at,
  });

/** One write of each kind that a shift's report shows. */
function aDayOfWrites(billId: string): NewOutboxEntry[] {
  const by = { actorUserId: opened.person.id };
  const lines = [aLine({ unit_price_minor: 50_000 })];
  // The other 20,000 of this 50,000 bill come from the partialPayment that is queued before the
  // close.
  const closing = aClose(lines, { payment: { method: 'cash', amount: 30_000 } });
  const split = [
    { method: 'cash', amount: 20_000 },
    { method: 'qris', amount: 7_100, custom_method_id: '7', custom_method_name: 'QRIS Toko' },
  ];
  // These must agree with the split: 28,000 - 3,000 + 2,500 - 400 is 27,100, paid as 20,000 in
  // cash and 7,100 by QRIS.
  const charges = { discount_total: 3_000, tax_total: 2_500, rounding_adjustment: -400 };
  return [
    saleEntry(),
    saleEntry({ ...charges, payments: split }),
    {
      kind: 'partialPayment',
      ...newWrite(),
      ...by,
      orderId: billId,
      amountMinor: 20_000,
      paymentMethod: 'cash',
    },
    { kind: 'closeAndPay', ...newWrite(closing.client_event_id), localOrderId: billId, body: closing },
    {
      kind: 'tillMovement',
      ...newWrite(),
      ...by,
      shiftId: shift.id,
      movementType: 'pay_in',
      amountMinor: 15_000,
      reason: 'Receh',
    },
    {
      kind: 'tillMovement',
      ...newWrite(),
      ...by,
      shiftId: shift.id,
      movementType: 'drop',
      amountMinor: 60_000,
      reason: 'Setor',
    },
    ...[shift.id, undefined].map(
      (shiftId): NewOutboxEntry => ({
        kind: 'staffPayout',
        ...newWrite(),
        ...by,
        outletId,
        staffId: andi().id,
        name: 'Andi',
        commissionMinor: 7_000,
        tipsMinor: 2_000,
        owedSeenMinor: 9_000,
        ...(shiftId && { shiftId }),
        managerOverrideUserId: opened.shop.owner.user.id,
        authoredOffline: true,
      }),
    ),
    ...(['drawer', 'bank'] as const).map(
      (paymentSource): NewOutboxEntry => ({
        kind: 'expense',
        ...newWrite(),
        ...by,
        outletId,
        paymentSource,
        category: 'bahan',
        amountMinor: 4_000,
        note: 'Gula',
      }),
    ),
  ];
}

// From the float of 100,000 cash grows by 28,000, 20,000, 20,000, 30,000 and 15,000, then loses
// 60,000 to the safe, 9,000 to staff and 4,000 to an expense, which makes 140,000. The payout
// without a shift and the expense from the bank leave the drawer alone.
test('knows by itself what the server will report of this till', async () => {
  shift = await open();
  // The device needs a first report, as taken writes are added to one it already knows.
  await fetchXReport(shift.id);
  const lines = [aLine({ unit_price_minor: 50_000 })];
  const bill = await opened.shop.owner.post('/v1/orders', anOrder(outletId, { lines }));
  for (const write of aDayOfWrites(bill.body.order_id)) await enqueue(write);
  await drain();
  // Has to be read before the next fetch, which would overwrite the device's own sum with the
  // server's and leave nothing to compare.
  const known = getCachedXReportSync(shift.id)?.report;
  const { report } = await fetchXReport(shift.id);
  expect(report.expected_cash).toBe(140_000);
  expect(known).toEqual({ ...report, taken_writes: expect.any(Array) });
});

test('counts a sale once whose answer comes after a report that has it', async () => {
  shift = await open();
  const entry = saleEntry() as EntryOf<'sale'>;
  // Fetches the report after the server has the sale but before the till gets its answer. The sale
  // must then be recognised by its id, or 28,000 would be added again to make 156,000.
  const send = async () => {
    const answer = await createSale(entry);
    await fetchXReport(shift.id);
    return answer;
  };
  await raceOrEnqueue(entry, send, 5_000);
  expect(getCachedXReportSync(shift.id)?.report.expected_cash).toBe(128_000);
});

test('counts a sale once that was answered late and still waits in the queue', async () => {
  shift = await open();
  await fetchXReport(shift.id);
  const entry = saleEntry() as EntryOf<'sale'>;
  const sent = await raceOrEnqueue(entry, () => createSale(entry), 0);
  // Only after the late answer has the cached report taken in the sale.
  await (sent as QueuedWrite<unknown>).late;
  const { queue } = getLists();
  // Makes sure the entry is still queued, since the last check would prove nothing about double
  // counting with an empty queue.
  expect(queue.map(({ clientEventId }) => clientEventId)).toContain(entry.clientEventId);
  const known = getCachedXReportSync(shift.id)!.report;
  expect(withQueuedShiftCash(known, queuedOfShift(queue, shift)).expected_cash).toBe(128_000);
});

// The hours place the prior close before or after the moment the sale was queued. A real count
// made after it has the 28,000 in its 100,000 already; a count made before it, or an automatic
// close, has not, so they are added.
test.each([
  ['a count came before it', { hours: -1, auto_closed: false }, 128_000],
  ['a count has found it', { hours: 1, auto_closed: false }, 100_000],
  ['nobody has counted', { hours: 1, auto_closed: true }, 128_000],
])('what waits for the next shift lies in its drawer: %s', async (_, { hours, auto_closed }, inDrawer) => {
  cutConnection(server);
  await enqueue(saleEntry());
  const { queue } = getLists();
  const prior = {
    shift_id: 'before',
    closed_at: new Date(Date.parse(queue[0]!.enqueuedAt) + hours * 3_600_000).toISOString(),
    cashier_name: 'Dimas',
    closed_by_name: 'Dimas',
    auto_closed,
    opening_float: 50_000,
    counted_cash: auto_closed ? 0 : 100_000,
    in_drawer_minor: 100_000,
    variance: 0,
  };
  const shown = withUnsentCash(prior, outletId, queue);
  expect(floatPresets(null, priorDrawerCount(shown)).drawer).toBe(inDrawer);
  // Of the three cases only the second may pass as counted: there the drawer holds just what
  // somebody found in it.
  expect(isDrawerCounted(shown)).toBe(inDrawer === 100_000);
});

// Two pickups of 50,000 in cash, the second with 5,000 handed back, bring the float of 100,000 to
// 195,000.
test('knows the cash that came and went as goods were handed over', async () => {
  opened.shop.db.update(outlets, outletId, { modules: ['titipan'] });
  shift = await open();
  await fetchXReport(shift.id);
  const about = {
    device_id: getPairing()!.deviceId,
    nota_letter: 'A',
    bags: 1,
    pay_timing: 'pickup',
  } as const;
  const payment = { method: 'cash' as const, amount: 50_000 };
  const fetched: EntryOf<'titipanCollect'>['body'][] = [
    { payment },
    { payment, hand_back: { method: 'cash' }, hand_back_minor: 5_000 },
  ];
  for (const [at, body] of fetched.entries()) {
    // Each drop-off gets its own number, 1 and 2, under the same letter.
    const titipan = { ...about, nota_seq: at + 1, customer_name: 'Bu Rina', ready_at: shift.opened_at };
    const lines = [aLine({ unit_price_minor: 50_000 })];
    const dropOff = await opened.shop.owner.post('/v1/orders', anOrder(outletId, { lines, titipan }));
    const orderId: string = dropOff.body.order_id;
    await enqueue({ kind: 'titipanCollect', ...newWrite(), orderId, amountMinor: 50_000, body });
  }
  await drain();
  const known = getCachedXReportSync(shift.id)?.report;
  const { expected_cash, cash_sales, payment_breakdown } = (await fetchXReport(shift.id)).report;
  expect(expected_cash).toBe(195_000);
  // Compares the cash and payment figures alone: for a titipanCollect the device doesn't work out
  // what was sold, so the sales figures may differ.
  expect(known).toMatchObject({ expected_cash, cash_sales, payment_breakdown });
});

const shiftRows = () => opened.shop.db.list(shifts, {});

// No report is fetched here, so 128,000 can only come from beginXReport and the sale added to it.
// The shift was begun under its local id and is looked up by the server's, which must lead to the
// same entry.
test('knows a shift that was opened offline from its first sale on, also by its later id', async () => {
  const mend = cutConnection(server);
  shift = await open();
  beginXReport(shift, opened.person.name);
  await enqueue(saleEntry());
  mend();
  await drain();
  const known = getCachedXReportSync(shiftRows()[0]!.id)?.report;
  expect(known).toMatchObject({ expected_cash: 128_000, gross_sales: 28_000, cashier_name: 'Sari' });
});

test('who joins a drawer without a connection knows what was in it', async () => {
  const running = await open();
  await fetchXReport(running.id);
  const mend = cutConnection(server);
  const joined = await open();
  // The float is set to 0 so that the expected 100,000 can't come from the joining shift itself;
  // it has to be copied from the running one.
  beginXReport({ ...joined, opening_float: 0 }, opened.person.name, running.id);
  expect(getCachedXReportSync(joined.id)?.report.expected_cash).toBe(100_000);
  mend();
});

// The server still has the first shift open when the connection is back. A sale sent straight away
// would land in that shift, though its drawer was counted at 100,000 without it, so it has to
// follow the queued close and opening.
test('a sale waits behind the close of the shift before it, whose drawer has been counted', async () => {
  const first = await open();
  const mend = cutConnection(server);
  const count = { shiftId: first.id, countedCash: 100_000, closedByUserId: opened.person.id };
  await enqueue({ kind: 'closeShift', ...newWrite(), ...count });
  await open();
  mend();
  const entry = saleEntry() as EntryOf<'sale'>;
  await raceOrEnqueue(entry, () => createSale(entry), 5_000);
  await drain();
  const paidIn = (id: string) => opened.shop.db.list(payments, { shift_id: id }).map(({ amount }) => amount);
  // The first shift closes with 100,000 and no payments; the second is still open, hence null, and
  // has the 28,000.
  const found = shiftRows().map(({ id, expected_cash }) => [id === first.id, expected_cash, paidIn(id)]);
  // arrayContaining would let a third shift pass, so the number is checked on its own.
  expect(found).toHaveLength(2);
  expect(found).toEqual(
    expect.arrayContaining([
      [true, 100_000, []],
      [false, null, [28_000]],
    ]),
  );
});

test.each(['this till', 'another'])('asks no more how a shift runs that %s has closed', async (who) => {
  const { id } = await open();
  const count = { client_event_id: crypto.randomUUID(), counted_cash: 100_000 };
  const isClosed = { body: { error: 'shift_already_closed' } };
  if (who === 'this till')
    await closeShift({
      kind: 'closeShift',
      ...newWrite(count.client_event_id),
      shiftId: id,
      countedCash: count.counted_cash,
      closedByUserId: opened.person.id,
    });
  else {
    await opened.shop.owner.post(`/v1/shifts/${id}/close`, { ...count, closed_by_user_id: opened.person.id });
    // This refusal is what tells the device that the shift was closed elsewhere.
    await expect(fetchXReport(id)).rejects.toMatchObject(isClosed);
  }
  // From here on a request would end in a 503. That the rejection still says shift_already_closed
  // shows that it was answered from memory, without asking.
  const mend = server.fail(/x-report/, { status: 503 });
  await expect(fetchXReport(id)).rejects.toMatchObject(isClosed);
  mend();
});
