import { openTill } from '@meradin/server/testing/bills';
import { expect, test } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { openWriteOf, settleMemberWrite } from './memberWrites';
import { cashOutSaldo, getSaldo, topUpSaldo } from './storedValue';

const server = await startTillServer();

test('a top-up whose answer got lost goes out again as it was, and counts once', async () => {
  const { shop } = await openShop(server);
  await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  const topUp = (amount: number) =>
    topUpSaldo({ customerId: id, outletId: shop.outlet.id, payment: { method: 'cash', amount } });

  server.fail(/topup$/, { dropAnswer: true }, { times: 1 });
  await expect(topUp(100_000)).rejects.toThrow();
  expect(openWriteOf(id)?.amount).toBe(100_000);
  // Whatever is asked for meanwhile: the money in the drawer comes first.
  expect((await topUp(50_000)).balance).toBe(100_000);
  expect(openWriteOf(id)).toBeUndefined();

  await expect(topUp(1_000)).rejects.toMatchObject({ body: { error: 'stored_value_below_minimum' } });
  expect(openWriteOf(id)).toBeUndefined();
  expect((await getSaldo(id)).entries).toHaveLength(1);
});

test('cash that was paid out of a balance without an answer is asked about, not paid out again', async () => {
  const { shop } = await openShop(server);
  await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Ayu', tier: 'reguler', loyalty_points: 0, notes: '' });
  const member = { customerId: id, outletId: shop.outlet.id };
  await topUpSaldo({ ...member, payment: { method: 'cash', amount: 100_000 } });
  const payOut = () => cashOutSaldo({ ...member, amount: 40_000, reason: 'Pindah kota' }, undefined);

  server.fail(/cash-out$/, { dropAnswer: true }, { times: 1 });
  await expect(payOut()).rejects.toThrow();
  expect(await settleMemberWrite(id)).toBe(true);
  expect(await settleMemberWrite(id)).toBe(false);
  expect((await getSaldo(id)).balance_minor).toBe(60_000);
});
