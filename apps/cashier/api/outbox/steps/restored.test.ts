/*
 * Lets a till send writes about two bills and a shift whose ids the server has no rows for, and
 * checks what gets booked. The shop fixture provides ids and bodies, the till queues eight writes
 * in order, and one drain sends them all. Afterwards the till's lists and the server's tables are
 * read directly.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../../server/src/bills/rows';
import { shifts, tillMovements } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { openShop } from '../shop.fixture';

const server = await startTillServer();

test('after a restore, money for bills and shifts that are gone is booked, and nothing waits for ever', async () => {
  const shop = await openShop(server);
  const till = await shop.startTill();
  const { cashierId: actorUserId, deviceId } = shop;
  // The till knows their ids, and the restored data doesn't.
  const [paid, begun, shiftId] = [randomUUID(), randomUUID(), randomUUID()];
  const close = shop.aClose(paid, 2);
  await till.enqueue({ ...close, body: { ...close.body, lines_gross_minor: 20_000 } });
  await till.enqueue({ kind: 'receiptLink', ...shop.written(), token: 'a'.repeat(22), orderId: paid });
  // No sale with this order id is ever queued, so the link has nothing to belong to; it must still
  // leave the queue without quarantine.
  await till.enqueue({
    kind: 'receiptLink',
    ...shop.written(),
    token: 'b'.repeat(22),
    orderId: randomUUID(),
  });
  const part = { orderId: begun, amountMinor: 4_000, paymentMethod: 'cash', billTotalMinor: 10_000 } as const;
  await till.enqueue({ kind: 'partialPayment', ...shop.written(), ...part, actorUserId });
  // The partial payment has already brought 4,000 of the 10,000, so the close pays only the
  // remaining 6,000.
  const rest = shop.aClose(begun, 1);
  await till.enqueue({ ...rest, body: { ...rest.body, payment: { method: 'cash', amount: 6_000 } } });
  await till.enqueue({ kind: 'setTabGuestCount', ...shop.written(), orderId: randomUUID(), guestCount: 2 });
  const ice = { movementType: 'pay_out', amountMinor: 5_000, reason: 'Es', actorUserId, deviceId } as const;
  await till.enqueue({ kind: 'tillMovement', ...shop.written(), shiftId, ...ice });
  const count = { countedCash: 21_000, closedByUserId: actorUserId };
  // This count is for the lost shift. The one that is running must stay open, as its closed_at of
  // null shows below.
  await till.enqueue({ kind: 'closeShift', ...shop.written(), shiftId, ...count });
  await till.drain();

  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  const [running, ...others] = shop.db.list(shifts);
  expect([running!.closed_at, others]).toEqual([null, []]);
  expect(shop.db.list(orders, {}, { order: 'sequence' })).toMatchObject([
    { id: paid, status: 'closed', grand_total: 20_000, sold_shift_id: running!.id },
    { id: begun, status: 'closed', grand_total: 10_000 },
  ]);
  expect(shop.db.list(orderItems).map(({ line_total }) => line_total)).toEqual([20_000, 10_000]);
  expect(shop.db.list(payments).map(({ amount }) => amount)).toEqual([20_000, 4_000, 6_000]);
  // The pay-out named the lost shift and has to end up in the running one.
  expect(shop.db.list(tillMovements)).toMatchObject([{ amount: 5_000, shift_id: running!.id }]);
});
