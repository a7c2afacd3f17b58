/*
 * Runs a drop-off against a started server while its customer still waits in the till's queue, and
 * checks that both arrive and are linked.
 */
import { expect, test } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../outbox/shop.fixture';

const server = await startTillServer();

test('takes in the goods of a customer whom the server doesn’t know yet', async () => {
  const shop = await openShop(server);
  const till = await shop.startTill();
  // Loaded only once the till has started, because importing it also runs the subscriptions in
  // `pendingWrites`.
  const { openDropOff } = await import('./titipanWrites');
  const localCustomerId = 'cust-local-1';
  const body = { name: 'Bu Rina', phone: '081234567890' };
  await till.enqueue({ kind: 'createCustomer', ...shop.written(), localCustomerId, body });
  const dropOff = {
    ...shop.aBill().body,
    customer_id: localCustomerId,
    titipan: {
      device_id: shop.deviceId,
      nota_letter: 'A',
      nota_seq: 1,
      bags: 3,
      pay_timing: 'pickup' as const,
      customer_name: 'Bu Rina',
      ready_at: '2026-03-21T03:00:00.000Z',
    },
  };
  await openDropOff(dropOff, { notaNumber: 'A-0001', lineIds: [] });
  await till.drain();
  // An empty quarantine matters as much as an empty queue: a refused write would have ended there.
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  // The array pattern also demands exactly one order.
  expect(shop.db.list(orders)).toMatchObject([{ customer_id: expect.not.stringContaining('local') }]);
});
