/*
 * Plays a close in which a discount takes the bill below what its guests have already paid. The
 * sale is refused until a manager's PIN has been exchanged for a token and that token is armed for
 * the bill; the same sale then goes through.
 */
import { expect, test } from 'vitest';
import { pins, users } from '../../../server/src/core/identity';
import { aCartLine } from '../../order/cartLine.fixture';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();

test('what was paid beyond a bill goes back once a manager agreed, and only for the payment that they saw', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { armOverpaidHandBack, overpaidHandBackToken } = await import('./overpaidHandBack');
  const { exchangeManagerPin } = await import('../../session/approval/exchangeManagerPin');
  const meal = [aCartLine({ price: 60_000 })];
  const { order_id: orderId } = await till.openBill(shop.paid(meal));
  await till.submitTabPayment({
    orderId,
    tender: { method: 'cash', amount: 40_000 },
    clientEventId: 'deposit',
    bill: { bill_total_minor: 60_000, bill_breakdown: {} },
  });
  // The discount leaves 60,000 - 45,000 = 15,000 to pay against a deposit of 40,000, so 25,000 is
  // over. The tender of 0 brings no new money.
  const sale = {
    ...shop.paid(meal, { orderId, baseline: 1, discount: { amount: 45_000, reason: 'Salah masak' } }),
    tenders: [{ method: 'cash', amount: 0 }],
    terms: { dp_change_method: 'cash' as const },
  };
  await expect(till.submitSale(sale)).rejects.toThrow('manager_override_required');
  // The refusal books nothing: the deposit still stands alone.
  expect(shop.booked()).toEqual([{ status: 'partial_paid', paid: [40_000] }]);

  const { id: userId } = shop.db.insert(users, { display_name: 'Maya', role: 'manager', outlet_ids: [] });
  shop.db.insert(pins, { id: userId, hash: await server.hasher.pin.hash('4711') });
  const { token } = await exchangeManagerPin({ userId, outletId: shop.outletId, pin: '4711' });
  armOverpaidHandBack(orderId, token);
  await till.submitSale(sale);
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [40_000, -25_000] }]);
  // One close uses the token up, so a later one can't go through on it.
  expect(overpaidHandBackToken(orderId)).toBeNull();
});
