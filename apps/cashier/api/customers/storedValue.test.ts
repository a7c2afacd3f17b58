/*
 * Plays a cash-out whose answer gets lost, against a started server. The write stays open under
 * its member, and settling it must learn the outcome without moving the money twice.
 */
import { openTill } from '@meradin/server/testing/bills';
import { expect, test } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { ownUnsentCount } from '../outbox/queue/counts';
import { newClientEventId } from '../write/clientEventId';
import { settleMemberWrite } from './memberWrites';
import { cashOutSaldo, getSaldo } from './storedValue';
import { topUpBalance } from './topUp';

const server = await startTillServer();

test('cash that was paid out of a balance without an answer is asked about, not paid out again', async () => {
  const { shop } = await openShop(server);
  await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Ayu', tier: 'reguler', loyalty_points: 0, notes: '' });
  const member = { customerId: id, outletId: shop.outlet.id };
  await topUpBalance({
    clientEventId: newClientEventId(),
    customerId: id,
    customerName: 'Ayu',
    body: { outlet_id: shop.outlet.id, payment: { method: 'cash', amount: 100_000 } },
  });
  const payOut = () => cashOutSaldo({ ...member, amount: 40_000, reason: 'Pindah kota' }, undefined);

  // Only the first request to this path loses its answer; the one that settles it gets through.
  server.fail(/cash-out$/, { dropAnswer: true }, { times: 1 });
  await expect(payOut()).rejects.toThrow();
  expect(await ownUnsentCount()).toBe(1);
  expect(await settleMemberWrite(id)).toBe(true);
  expect(await ownUnsentCount()).toBe(0);
  // Nothing is open any more, so this returns false without a request.
  expect(await settleMemberWrite(id)).toBe(false);
  // 100,000 paid in less 40,000 paid out leaves 60,000. Booked twice, it would be 20,000.
  expect((await getSaldo(id)).balance_minor).toBe(60_000);
});
