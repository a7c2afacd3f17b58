import { expect, test } from 'vitest';
import { orders } from '../../../../server/src/bills/rows';
import { startTillServer } from '../../../testing/startTillServer';
import type { EntryOf } from '../queue/entry';
import { openShop } from '../shop.fixture';

const server = await startTillServer();

test('what guests ordered after another till took their payment gets a bill of its own, once', async () => {
  const shop = await openShop(server);
  const till = await shop.startTill();
  const { billLateRound } = await import('./lateLines');
  const bill = shop.aBill();
  await till.enqueue(bill);
  await till.drain();
  const [paid] = shop.bills();
  shop.db.update(orders, paid!.id, { status: 'closed' });
  await till.enqueue({ ...shop.aRound(paid!.id, 1), billName: { number: 'L1', tableCode: '7' } });
  await till.drain();
  const [late] = till.loadLists().quarantine as [EntryOf<'addLines'>];
  expect(late.lastError).toContain('order_not_open');

  expect(await billLateRound(late, shop.outletId)).toBe(true);
  expect(await billLateRound(late, shop.outletId)).toBe(false);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  const [, opened, ...more] = shop.bills();
  expect(more).toEqual([]);
  expect(opened).toMatchObject({ status: 'open', outlet_id: shop.outletId });
  expect(shop.linesOf(opened!.id)).toEqual(['round 1']);
});
