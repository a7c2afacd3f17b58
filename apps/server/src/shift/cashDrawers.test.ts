import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { shifts, tillMovements } from './shiftRows.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

function takeCash(outletId: string, amount: number, paidOut: number) {
  const { db, owner } = shop;
  const now = new Date().toISOString();
  const shift = db.insert(shifts, {
    outlet_id: outletId,
    device_id: crypto.randomUUID(),
    cashier_user_id: owner.user.id,
    opening_float: 0,
    opened_at: now,
    cash_count_skipped: false,
    is_end_of_day: false,
  });
  for (const method of ['cash', 'qris']) {
    const payment = { order_id: crypto.randomUUID(), shift_id: shift.id, user_id: owner.user.id };
    db.insert(payments, { ...payment, method, amount, deposit: false, processed_at: now });
  }
  const movement = { shift_id: shift.id, reason: 'Es batu', actor_user_id: owner.user.id };
  db.insert(tillMovements, { ...movement, type: 'pay_out', amount: paidOut });
}

test('an outlet has one open drawer, which a manager closes', async () => {
  const cashier = await shop.staff('cashier');
  const open = () =>
    cashier.post('/v1/cash-drawers/open', { outlet_id: shop.outlet.id, opening_balance_minor: 200_000 });
  const active = async () =>
    (await cashier.get(`/v1/cash-drawers/active?outlet_id=${shop.outlet.id}`)).body.cash_drawer;
  expect(await active()).toBeNull();

  const { id } = (await open()).body.cash_drawer;
  expect(await open()).toMatchObject({ status: 409, body: { error: 'drawer_already_open' } });
  takeCash(shop.outlet.id, 50_000, 15_000);
  const cash = { cash_sales_since_open_minor: 50_000, cash_adjustments_since_open_minor: -15_000 };
  expect(await active()).toMatchObject({ id, opening_balance_minor: 200_000, ...cash });

  const count = { counted_closing_minor: 235_000, notes: '' };
  expect((await cashier.post(`/v1/cash-drawers/${id}/close`, count)).body.error).toBe(
    'manager_override_required',
  );
  const manager = await shop.staff('manager');
  const closed = await manager.post(`/v1/cash-drawers/${id}/close`, count);
  expect(closed.body.cash_drawer).toMatchObject({ ...count, ...cash, closed_at: expect.any(String) });
  expect(await active()).toBeNull();

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 1000 });
  expect((await open()).body.cash_drawer.cash_sales_since_open_minor).toBe(0);
  vi.useRealTimers();
});
