import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
});

const move = async (movement: object, by: Client = till, headers = {}) => {
  const body = { client_event_id: randomUUID(), reason: 'Es batu', actor_user_id: '', ...movement };
  const answer = await by.post(`/v1/shifts/${till.shiftId}/till-movements`, body, headers);
  return answer.status < 300 ? 'taken' : answer.body.error;
};
/** A manager's PIN at the till. */
async function approval(capability?: string): Promise<{ 'X-Manager-Override': string }> {
  const { user } = await shop.staff('manager');
  const asked = { user_id: user.id, outlet_id: shop.outlet.id, pin: '1234', capability };
  const { body } = await till.post('/v1/auth/manager-override', asked);
  return { 'X-Manager-Override': `Bearer ${body.token}` };
}

const expense = { kind: 'expense' };

test.each([
  ['cash that comes in', { type: 'pay_in', amount: 5_000_000 }, 'taken'],
  ['the drawer opened for change', { type: 'no_sale', amount: 0 }, 'taken'],
  ['cash that goes out', { type: 'pay_out', amount: 10_000 }, 'capability_denied'],
  ['a cost below the limit', { type: 'pay_out', amount: 49_999, purpose: expense }, 'taken'],
  ['a cost at the limit', { type: 'pay_out', amount: 50_000, purpose: expense }, 'capability_denied'],
  [
    'an advance below it',
    { type: 'pay_out', amount: 1, purpose: { kind: 'staff_advance', person_name: 'Pak Udin' } },
    'capability_denied',
  ],
  ['some cash for the safe', { type: 'drop', amount: 999_999 }, 'taken'],
  ['much cash for the safe', { type: 'drop', amount: 1_000_000 }, 'manager_override_required'],
  ['nothing at all', { type: 'pay_in', amount: 0 }, 'invalid_request'],
])('a cashier alone moves %s', async (_what, movement, outcome) => {
  shop.db.update(outlets, shop.outlet.id, { pay_out_pin_threshold_minor: 50_000 });
  expect(await move(movement)).toBe(outcome);
});

test('a manager agrees to what the cashier may not do alone, and the owner sees it', async () => {
  expect(await move({ type: 'pay_out', amount: 75_000 }, till, await approval())).toBe('taken');
  expect(await move({ type: 'drop', amount: 2_000_000 }, till, await approval())).toBe('taken');
  const events = shop.db.list(auditEvents, {}, { order: 'occurred_at' });
  expect(events.map(({ event_type, is_unproven }) => [event_type, is_unproven])).toEqual([
    ['pay_out', false],
    ['drop', false],
  ]);
});

test('the cashier brings a million to the safe alone, however often, and the report names it', async () => {
  const drop = { type: 'drop', amount: 900_000 };
  expect(await move(drop)).toBe('taken');
  expect(await move(drop)).toBe('manager_override_required');
  expect(await move(drop, till, await approval())).toBe('taken');
  expect(await move({ ...drop, amount: 99_999 })).toBe('taken');
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  expect(body).toMatchObject({ cash_out: 0, cash_terms: { toSafe: -1_899_999 } });
});

test('cash that was brought to the safe without a connection is booked, and the owner hears of it', async () => {
  const client_created_at = new Date(Date.now() - 30 * 60_000).toISOString();
  const by = { actor_user_id: till.user.id, client_created_at, queued: true };
  const drop = { type: 'drop', amount: 900_000, reason: '', ...by };
  for (const _each of [1, 2]) {
    const body = { ...drop, client_event_id: randomUUID() };
    await till.outbox.post(`/v1/shifts/${till.shiftId}/till-movements`, body);
  }
  expect(shop.db.list(auditEvents)).toMatchObject([
    { event_type: 'drop', is_unproven: true, occurred_at: client_created_at, details: { amount: 900_000 } },
  ]);
});

test('a count of which the server hears late says nothing of the next drawer', async () => {
  const { shiftId } = till;
  const client_created_at = new Date().toISOString();
  const counted = { type: 'no_sale', amount: 0, counted_minor: 16_000, client_created_at, queued: true };
  await till.post(`/v1/shifts/${shiftId}/close`, {
    client_event_id: randomUUID(),
    counted_cash: 0,
    closed_by_user_id: till.user.id,
  });
  const next = await openTill(shop);
  expect(await move(counted)).toBe('shift_already_closed');
  expect(await move(counted, till.outbox)).toBe('taken');
  const countsOf = async (id: string) =>
    (await till.get(`/v1/shifts/${id}/till-movements`)).body.movements.map(
      (row: { counted_minor: number; expected_minor: number }) => [row.counted_minor, row.expected_minor],
    );
  expect([await countsOf(shiftId), await countsOf(next.shiftId)]).toEqual([[[16_000, 0]], []]);
});

test('a business may want a manager for each opening of the drawer', async () => {
  const change = { role: 'cashier', capability: 'cash.drawer.open_no_sale', mode: 'approval' };
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  expect(await move({ type: 'no_sale', amount: 0 })).toBe('capability_denied');
  expect(await move({ type: 'no_sale', amount: 0 }, till, await approval())).toBe('taken');
});

test('whoever serves at another outlet pays back here what they took in advance there', async () => {
  const { id: outlet_id } = shop.db.insert(outlets, { name: 'Depok', vertical: 'service' });
  const rani = shop.db.insert(serviceStaff, { outlet_id, name: 'Rani' } as never);
  const purpose = { kind: 'staff_advance_repayment', service_staff_id: rani.id };
  const by = await approval('staff.advance.settle');
  expect(await move({ type: 'pay_in', amount: 30_000, purpose }, till, by)).toBe('taken');
});

test('lists the movements of a shift, and what people still owe on their advances', async () => {
  const { user: dimas } = await shop.staff('waiter');
  const purpose = { kind: 'staff_advance', staff_user_id: dimas.id };
  await move({ type: 'pay_out', amount: 100_000, purpose }, shop.owner);
  const repaid = { ...purpose, kind: 'staff_advance_repayment' };
  // Nobody says alone that they have paid back what they owe.
  expect(await move({ type: 'pay_in', amount: 30_000, purpose: repaid })).toBe('capability_denied');
  await move(
    { type: 'pay_in', amount: 30_000, purpose: repaid },
    till,
    await approval('staff.advance.settle'),
  );
  await move({ type: 'no_sale', amount: 7_000 });
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/till-movements`);
  expect(body.movements.map(({ type, amount }: { type: string; amount: number }) => [type, amount])).toEqual([
    ['pay_out', 100_000],
    ['pay_in', 30_000],
    ['no_sale', 0],
  ]);
  const owed = await till.get('/v1/pengeluaran/staff-advances');
  expect(owed.body.people).toEqual([
    { staff_user_id: dimas.id, name: dimas.display_name, balance_minor: 70_000 },
  ]);
});

test.each([
  [
    'money in as an advance',
    { type: 'pay_in' },
    { kind: 'staff_advance', person_name: 'Udin' },
    'purpose_mismatch',
  ],
  ['an advance to nobody', { type: 'pay_out' }, { kind: 'staff_advance' }, 'person_missing'],
  [
    'one to a stranger',
    { type: 'pay_out' },
    { kind: 'staff_advance', staff_user_id: randomUUID() },
    'person_missing',
  ],
  [
    'an unknown cost',
    { type: 'pay_out' },
    { kind: 'expense', category_id: randomUUID() },
    'expense_category_unknown',
  ],
])('refuses %s, but what a queue brings has left the drawer', async (_what, movement, purpose, code) => {
  const body = { ...movement, amount: 5_000, purpose };
  expect(await move(body, shop.owner)).toBe(code);
  const queued = { client_event_id: randomUUID(), reason: 'Es', actor_user_id: shop.owner.user.id, ...body };
  const path = `/v1/shifts/${till.shiftId}/till-movements`;
  expect((await shop.owner.outbox.post(path, queued)).status).toBe(200);
  const { body: list } = await till.get(path);
  expect(list.movements).toMatchObject([{ amount: 5_000, reason: 'Es' }]);
  expect(list.movements[0].purpose).toBeUndefined();
});
