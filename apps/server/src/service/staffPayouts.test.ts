import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { shifts } from '../shift/shiftRows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { openBarber } from './barber.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => void vi.useRealTimers());

test('two people who pay the same money at once: one does, and the other reads that it was paid', async () => {
  const { sell, line, owed, drawer, pay } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Budi Hartono')]);
  const seen = { owed_seen_minor: 20_000 };
  expect((await pay('Budi Hartono', 20_000, seen)).body.balance.owed_minor).toBe(0);
  expect(await pay('Budi Hartono', 20_000, seen)).toMatchObject({
    status: 409,
    body: { error: 'payout_balance_changed', balance: { owed_minor: 0 } },
  });
  expect([await owed(), await drawer()]).toEqual([{}, 530_000]);
  expect(await pay('Budi Hartono', 0)).toMatchObject({ status: 400, body: { fields: ['commission_minor'] } });
});

test('a payout beyond all that a till can hold is refused, and the drawer stays readable', async () => {
  const { owed, drawer, pay } = await openBarber(server);
  const tooLarge = { status: 422, body: { error: 'amount_too_large' } };
  expect(await pay('Andi', 1e12)).toMatchObject(tooLarge);
  expect(await pay('Andi', 6e11, { tips_minor: 6e11 })).toMatchObject(tooLarge);
  expect((await pay('Andi', 6e11)).status).toBe(200);
  // Somebody else's money comes out of the same drawer.
  expect(await pay('Budi Hartono', 6e11)).toMatchObject(tooLarge);
  expect([await owed(), await drawer()]).toEqual([{ Andi: -6e11 }, 500_000 - 6e11]);
});

test('a cashier sees and pays with one PIN of a manager; out of a queue it was paid', async () => {
  const { shop, till, manager, sell, line, owed, pay } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Andi')]);
  const path = `/v1/staff-payouts/balances?outlet_id=${shop.outlet.id}`;
  expect((await till.get(path)).status).toBe(403);
  const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const capability = 'service.commission.pay';
  const { token } = (await till.post('/v1/auth/manager-override', { ...ask, capability })).body;
  const approved = { 'X-Manager-Override': `Bearer ${token}` };
  expect((await till.get(path, approved)).status).toBe(200);

  const late = { queued: true, owed_seen_minor: 99_000, actor_authenticated_offline: true };
  const paid = await pay(
    'Andi',
    5_000,
    { ...late, manager_override_user_id: manager.user.id },
    till.outbox as never,
  );
  expect(paid.status).toBe(200);
  expect(await owed()).toEqual({ Andi: 20_000 });
});

test('the report of a shift names who did what, and what left its drawer for them', async () => {
  const { till, sell, line, pay } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Andi'), line('Keramas', 25_000, '')]);
  await pay('Andi', 15_000);
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  expect(body).toMatchObject({
    staff_summary: { people: [{ name: 'Andi', services: 1 }], unassigned: { lines: 1, total: 25_000 } },
    staff_payout_cash_minor: 15_000,
    cash_terms: { staffPayout: -15_000 },
    expected_cash: 560_000,
  });
  // Whoever may not see what others earn reads no amounts.
  expect(body.staff_summary.people[0]).not.toHaveProperty('commission');
});

test('whoever is square since yesterday still sees what they were paid, and what for', async () => {
  const { shop, till, idOf, sell, line, pay } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Andi')]);
  await pay('Andi', 25_000);
  shop.db.update(shifts, till.shiftId, { closed_at: new Date().toISOString() });
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 });
  const manager = await shop.staff('manager');
  const { body } = await manager.get(`/v1/staff-payouts/people/${idOf('Andi')}`);
  expect(body).toMatchObject({
    balance: { owed_minor: 0 },
    carried_minor: 0,
    work: [{ name: 'Potong dewasa', amount: 25_000 }],
    payouts: [{ commission_minor: 25_000, is_counted: true }],
  });
});
