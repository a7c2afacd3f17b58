import { randomUUID } from 'node:crypto';
import type { ClassifyResult, PengeluaranEntry } from '@meradin/wire/shift/spending';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { supplierInvoices } from '../stock/supplierInvoices.ts';
import { suppliers } from '../stock/suppliers.ts';
import { openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { expenseCategories } from './expenseCategories.ts';
import { recurringExpenses } from './recurringExpenses.ts';
import { shifts, tillMovements } from './shiftRows.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

const DAY_MS = 86_400_000;
const food = { kind: 'expense', category_id: expenseCategories[0]!.id };
const dayOf = (ago: number) => new Date(Date.now() + 7 * 3_600_000 - ago * DAY_MS).toISOString().slice(0, 10);

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop, 'cashier', 500_000);
});

async function payOut(reason: string, amount: number, more: object = {}) {
  const movement = {
    client_event_id: randomUUID(),
    type: 'pay_out',
    actor_user_id: '',
    reason,
    amount,
    ...more,
  };
  const { body } = await shop.owner.post(`/v1/shifts/${till.shiftId}/till-movements`, movement);
  return body;
}

async function explain(ids: string[], purpose: object, more: object = {}, by: Client = shop.owner) {
  const { body } = await by.post('/v1/pengeluaran/classify', {
    client_event_id: randomUUID(),
    purpose,
    items: ids.map((till_movement_id) => ({ till_movement_id, expected_seq: 0 })),
    ...more,
  });
  return body.error ?? body.results.map(({ status, seq }: ClassifyResult) => [status, seq]);
}

async function ledger(query = `from=${dayOf(0)}&to=${dayOf(0)}`): Promise<PengeluaranEntry[]> {
  return (await shop.owner.get(`/v1/pengeluaran/entries?outlet_id=${shop.outlet.id}&${query}`)).body.entries;
}
const total = (entries: PengeluaranEntry[]) =>
  entries.reduce((sum, { counts, amount_minor }) => sum + (counts ? amount_minor : 0), 0);

const expectedCash = async () =>
  (await shop.owner.get(`/v1/shifts/${till.shiftId}/x-report`)).body.expected_cash;

test('pay-outs are explained together, and whoever comes second is told', async () => {
  const [first, second] = [await payOut('Es batu', 20_000), await payOut('es batu ', 25_000)];
  expect(await explain([first.id, second.id], food)).toEqual([
    ['ok', 1],
    ['ok', 1],
  ]);
  expect(await explain([first.id, randomUUID()], { kind: 'transfer', to: 'bank' })).toEqual([
    ['classification_changed', 1],
    ['movement_unknown', undefined],
  ]);
  const bucketsOf = (entries: PengeluaranEntry[]) => entries.map(({ bucket, seq }) => [bucket, seq]);
  expect(bucketsOf(await ledger())).toEqual([
    ['expense', 1],
    ['expense', 1],
  ]);
  // The next one like it knows what it was the last time.
  await payOut('Es batu 3kg', 30_000);
  const [third] = await ledger();
  expect(third).toMatchObject({ bucket: 'uncategorised' });
  expect(third!.earlier).toBeUndefined();
  await payOut('ES BATU!', 30_000);
  expect((await ledger())[0]!.earlier?.purpose).toEqual(food);
});

test('an expense becomes an advance, and then somebody else’s: who said so stays known', async () => {
  const [rani, maya] = [await shop.staff('cashier'), await shop.staff('manager')];
  const { id } = await payOut('Belanja', 200_000, { purpose: food });
  const cash = await expectedCash();
  const advanceOf = ({ user: { id: staff_user_id } }: typeof rani) => ({
    kind: 'staff_advance',
    staff_user_id,
  });
  const change = async (purpose: object, expected_seq: number, by: Client) =>
    explain([], purpose, { items: [{ till_movement_id: id, expected_seq }] }, by);
  await change(advanceOf(rani), 0, shop.owner);
  await change(advanceOf(maya), 1, maya);
  expect(await expectedCash()).toBe(cash);
  expect((await shop.owner.get('/v1/pengeluaran/staff-advances')).body.people).toEqual([
    { staff_user_id: maya.user.id, name: maya.user.display_name, balance_minor: 200_000 },
  ]);
  expect((await ledger())[0]!.changes).toMatchObject([
    { before: food, purpose: advanceOf(rani), by_name: shop.owner.user.display_name },
    {
      before: advanceOf(rani),
      purpose: advanceOf(maya),
      by_name: 'Staf manager',
    },
  ]);
});

test('a pay-out that never happened is in the drawer again, and stays on a report that is printed', async () => {
  const gone = await payOut('Gas', 50_000);
  expect(await expectedCash()).toBe(450_000);
  expect(await explain([gone.id], { kind: 'not_happened' }, { reason: 'x' })).toBe('reason_missing');
  expect(await explain([gone.id], { kind: 'not_happened' }, { reason: 'Salah ketik' })).toEqual([['ok', 1]]);
  expect(await expectedCash()).toBe(500_000);
  expect(total(await ledger())).toBe(0);

  const late = await payOut('Galon', 60_000);
  const closed = await shop.owner.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: randomUUID(),
    counted_cash: 440_000,
    closed_by_user_id: shop.owner.user.id,
  });
  expect(closed.status).toBe(200);
  const report = () => shop.owner.get(`/v1/shifts/${till.shiftId}/z-report`);
  const printed = (await report()).body;
  // Yesterday's, by now.
  const yesterday = new Date(Date.now() - DAY_MS).toISOString();
  shop.db.update(tillMovements, late.id, { created_at: yesterday });
  shop.db.update(shifts, till.shiftId, { closed_at: yesterday });
  await explain([late.id], { kind: 'not_happened' }, { reason: 'Tidak jadi beli' });
  const { variance_now: _, ...kept } = (await report()).body;
  expect(kept).toEqual({ ...printed, closed_at: yesterday });
  expect(total(await ledger(`from=${dayOf(1)}&to=${dayOf(1)}`))).toBe(60_000);
  expect(await ledger()).toMatchObject([
    { kind: 'till_void', amount_minor: -60_000 },
    { amount_minor: 50_000 },
  ]);
});

test('electricity typed twice counts once, and is voided once', async () => {
  const expense = (more: object = {}) => ({
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    category: 'listrik',
    amount_minor: 250_000,
    note: 'Token PLN',
    payment_source: 'bank',
    actor_user_id: '',
    ...more,
  });
  expect((await till.post('/v1/expenses', expense({ category_id: randomUUID() }))).body.error).toBe(
    'expense_category_unknown',
  );
  await till.post('/v1/expenses', expense());
  const { body: double } = await till.post('/v1/expenses', expense());
  const undo = (by: Client) =>
    by.post(`/v1/expenses/${double.id}/void`, { client_event_id: randomUUID(), reason: 'Dobel' });
  expect((await undo(till)).body.error).toBe('manager_override_required');
  expect((await undo(shop.owner)).status).toBe(200);
  expect((await undo(shop.owner)).body.error).toBe('expense_already_voided');
  const entries = await ledger();
  expect([entries.length, total(entries)]).toEqual([2, 250_000]);
});

test('the ledger goes on where it stopped, whatever has come since', async () => {
  for (const amount of [1, 2, 3, 4, 5]) await payOut('Es', amount * 1_000);
  const page = async (more = '') =>
    (
      await shop.owner.get(
        `/v1/pengeluaran/entries?from=${dayOf(0)}&to=${dayOf(0)}&limit=3${more && `&cursor=${encodeURIComponent(more)}`}`,
      )
    ).body;
  const first = await page();
  await payOut('Es', 6_000);
  const second = await page(first.next_cursor);
  const amounts = [...first.entries, ...second.entries].map((entry: PengeluaranEntry) => entry.amount_minor);
  expect(amounts.sort()).toEqual([1_000, 2_000, 3_000, 4_000, 5_000]);
  expect(second.next_cursor).toBeUndefined();
  expect((await till.get(`/v1/pengeluaran/entries?from=${dayOf(0)}&to=${dayOf(0)}`)).status).toBe(403);
});

test('a recurring expense is due until somebody pays it, at one till', async () => {
  const { id: template_id } = shop.db.insert(recurringExpenses, {
    outlet_id: shop.outlet.id,
    name: 'Air galon',
    category_id: food.category_id,
    amount_minor: 60_000,
    amount_varies: false,
    payment_source: 'drawer',
    schedules: [{ starts_on: dayOf(1), effective_from: dayOf(1), freq: 'every_n_days', every_n_days: 20 }],
  });
  const due = async () =>
    (await till.get(`/v1/pengeluaran/recurring/due?outlet_id=${shop.outlet.id}`)).body.due;
  const recurring = { template_id, due_date: dayOf(1) };
  expect(await due()).toMatchObject([{ ...recurring, name: 'Air galon', amount_minor: 60_000 }]);

  const wrong = await payOut('Air galon', 60_000, { recurring, purpose: { kind: 'transfer', to: 'bank' } });
  expect(wrong.recurring_link_dropped).toBe(true);
  const paid = await payOut('Air galon', 60_000, { recurring, purpose: food });
  expect(paid.recurring).toEqual(recurring);
  expect(await due()).toEqual([]);
  expect((await payOut('Air galon', 60_000, { recurring, purpose: food })).recurring_link_dropped).toBe(true);

  await explain([paid.id], { kind: 'not_happened' }, { reason: 'Galon kosong' });
  expect(await due()).toMatchObject([recurring]);
});

test('money for a supplier with a mistyped amount is put right like any other, and what their bill still asks for follows', async () => {
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'CV Sumber' });
  const about = { outlet_id: shop.outlet.id, invoice_number: 'TB-1', due_date: '2030-01-31' };
  const sums = { total_minor: 90_000, paid_minor: 0, status: 'open' as const };
  const bill = shop.db.insert(supplierInvoices, { supplier_id, ...about, ...sums });
  const purpose = { kind: 'supplier_payment', supplier_invoice_id: bill.id };
  const paid = await payOut('CV Sumber', 4_000, { purpose });
  const say = async (amount_minor: number) => {
    const said = { client_event_id: randomUUID(), amount_minor };
    const { body } = await shop.owner.post(`/v1/till-movements/${paid.id}/amount`, said);
    return [body.error, shop.db.get(supplierInvoices, bill.id).paid_minor, await expectedCash()];
  };
  expect(await say(40_000)).toEqual([undefined, 40_000, 460_000]);
  expect(await say(400_000)).toEqual(['supplier_bill_overpaid', 40_000, 460_000]);
  expect(await say(0)).toEqual([undefined, 0, 500_000]);
});

test('the address of a receipt photo works for whoever has it, and not for long', async () => {
  const { id } = await payOut('Es', 1_000);
  const form = new FormData();
  form.set('client_upload_id', randomUUID());
  form.set('till_movement_id', id);
  form.set('file', new Blob([new Uint8Array([0xff, 0xd8, 0xff, 0xe0])]), 'a.jpg');
  const headers = { Authorization: `Bearer ${shop.owner.token}` };
  await fetch(`${server.url}/v1/pengeluaran/attachments/image`, { method: 'POST', headers, body: form });
  const path = `/v1/pengeluaran/attachments?till_movement_id=${id}`;
  expect((await (await shop.staff('waiter')).get(path)).status).toBe(403);
  const { body } = await till.get(path);
  const [{ url }] = body.attachments;
  const statusOf = async (address: string) => (await fetch(address)).status;
  expect(await statusOf(url)).toBe(200);
  expect(await statusOf(url.replace(/until=\d/, 'until=9'))).toBe(404);
  expect(await statusOf(url.replace(/key=...../, 'key=aaaaa'))).toBe(404);
  expect((await ledger())[0]!.has_receipt_photo).toBe(true);
});

test('a manager of another outlet neither sees nor changes what was spent here', async () => {
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const manager = await shop.staff('manager', { outlet_ids: [depok] });
  const { id } = await payOut('Es batu', 5_000);
  const ledger = `/v1/pengeluaran/entries?from=${dayOf(1)}&to=${dayOf(0)}`;
  const seen = async (by: Client) => [
    (await by.get(`${ledger}&outlet_id=${shop.outlet.id}`)).status,
    (await by.get(ledger)).body.entries.length,
    await explain([id], food, {}, by),
  ];
  expect(await seen(manager)).toEqual([403, 0, [['movement_unknown', undefined]]]);
  expect(await seen(shop.owner)).toEqual([200, 1, [['ok', 1]]]);
  const path = `/v1/shifts/${till.shiftId}/till-movements`;
  const movement = {
    client_event_id: randomUUID(),
    type: 'pay_out',
    actor_user_id: '',
    reason: 'Es',
    amount: 1,
  };
  expect((await manager.post(path, movement)).body.error).toBe('outlet_not_accessible');
});

test('whoever pays out sees the receipts of the running shift, and no others', async () => {
  const [cashier, paid] = [await shop.staff('cashier'), await payOut('Es batu', 10_000)];
  const spent = await shop.owner.post('/v1/expenses', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    category: 'gaji',
    amount_minor: 3_000_000,
    note: '',
    payment_source: 'bank',
    actor_user_id: '',
    paid_at: new Date().toISOString(),
  });
  const photos = async (of: string, by: Client = cashier) =>
    (await by.get(`/v1/pengeluaran/attachments?${of}`)).status;
  const [movement, expense] = [`till_movement_id=${paid.id}`, `expense_id=${spent.body.id}`];
  expect([await photos(movement), await photos(expense), await photos(expense, shop.owner)]).toEqual([
    200, 403, 200,
  ]);
  expect(await photos(`${movement}&${expense}`)).toBe(403);
  shop.db.update(shifts, till.shiftId, { closed_at: new Date().toISOString() });
  expect(await photos(movement)).toBe(403);
});

test.each([
  ['today by a clock of 2020', '2020-01-01T00:05:00.000Z', 0, 0],
  ['yesterday by a clock of 2020', '2020-01-01T00:05:00.000Z', 1, 1],
  ['today, and sent later', new Date(Date.now() - 3_600_000).toISOString(), 0, 1 / 24],
  ['before the till was there', new Date().toISOString(), 20, 20],
])(
  'an expense without a connection stands on the day on which it was paid: %s',
  async (_when, written, back, ago) => {
    const spent = {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      category: 'bahan',
      amount_minor: 5_000,
      note: '',
      payment_source: 'bank',
      actor_user_id: '',
      device_id: till.deviceId,
      paid_at: new Date(Date.parse(written) - back * DAY_MS).toISOString(),
    };
    const { body } = await shop.owner.outbox.post('/v1/expenses', spent, { 'X-Queued-At': written });
    const daysAgo = (Date.now() - Date.parse(body.paid_at)) / DAY_MS;
    expect(daysAgo).toBeCloseTo(ago, 2);
  },
);

test('who isn’t in the team owes an advance by name, until it is paid back or kept from their wages', async () => {
  const owed = async () =>
    (await shop.owner.get('/v1/pengeluaran/staff-advances')).body.people.filter(
      (each: { person_name?: string }) => each.person_name,
    );
  await payOut('Kasbon', 100_000, { purpose: { kind: 'staff_advance', person_name: 'Budi' } });
  await payOut('Kasbon', 20_000, { purpose: { kind: 'staff_advance', person_name: 'budi ' } });
  expect(await owed()).toEqual([{ person_name: 'Budi', balance_minor: 120_000 }]);
  const kept = await shop.owner.post('/v1/expenses', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    category: 'gaji',
    amount_minor: 120_000,
    note: '',
    payment_source: 'advance',
    actor_user_id: '',
    person_name: 'Budi',
  });
  expect([kept.status, await owed()]).toEqual([200, []]);
});

test('whoever gets an account after they took an advance is still one person', async () => {
  const { id: service_staff_id } = shop.db.insert(serviceStaff, {
    outlet_id: shop.outlet.id,
    name: 'Rani',
  } as never);
  await payOut('Kasbon', 100_000, { purpose: { kind: 'staff_advance', service_staff_id } });
  const { id: staff_user_id } = (await shop.staff('cashier', { display_name: 'Rani' })).user;
  shop.db.update(serviceStaff, service_staff_id, { user_id: staff_user_id });
  await payOut('Kasbon', 50_000, { purpose: { kind: 'staff_advance', staff_user_id } });
  expect((await shop.owner.get('/v1/pengeluaran/staff-advances')).body.people).toEqual([
    { staff_user_id, name: 'Rani', balance_minor: 150_000 },
  ]);
});

test('wages that are kept back for an advance are a cost in full, and the advance is gone', async () => {
  const rani = await shop.staff('cashier');
  const { id: staff_user_id } = rani.user;
  const owed = async () => {
    const { people } = (await shop.owner.get('/v1/pengeluaran/staff-advances')).body;
    return people.find((each: { staff_user_id: string }) => each.staff_user_id === staff_user_id)
      ?.balance_minor;
  };
  await payOut('Kasbon', 100_000, { purpose: { kind: 'staff_advance', staff_user_id } });
  expect(await owed()).toBe(100_000);
  const cash = await expectedCash();
  const keep = (who: Client, person: object = { staff_user_id }) =>
    who.post('/v1/expenses', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      category: 'gaji',
      amount_minor: 60_000,
      note: '',
      payment_source: 'advance',
      actor_user_id: '',
      ...person,
    });
  // Nobody writes off their own.
  expect((await keep(rani)).status).toBe(403);
  expect((await keep(shop.owner, {})).body.error).toBe('person_missing');
  const { body: wages } = await keep(shop.owner);
  expect([await owed(), await expectedCash()]).toEqual([40_000, cash]);
  const undo = (id: string) =>
    shop.owner.post(`/v1/expenses/${id}/void`, { client_event_id: randomUUID(), reason: 'Salah' });
  await undo(wages.id);
  expect(await owed()).toBe(100_000);
  // Of wages that were never paid, nothing was kept back either: from the bank, or out of the drawer.
  const paid = {
    category: 'gaji',
    amount_minor: 500_000,
    note: '',
    payment_source: 'bank',
    actor_user_id: '',
  };
  const rest = { client_event_id: randomUUID(), outlet_id: shop.outlet.id, ...paid };
  const { body: fromBank } = await shop.owner.post('/v1/expenses', rest);
  await keep(shop.owner, { staff_user_id, kept_from: rest.client_event_id });
  expect(await owed()).toBe(40_000);
  await undo(fromBank.id);
  expect(await owed()).toBe(100_000);
  const drawer = await payOut('Gaji', 50_000, { purpose: { kind: 'expense' } });
  await keep(shop.owner, { staff_user_id, kept_from: drawer.client_event_id });
  expect(await owed()).toBe(40_000);
  await explain([drawer.id], { kind: 'not_happened' }, { reason: 'Salah' });
  expect(await owed()).toBe(100_000);
});
