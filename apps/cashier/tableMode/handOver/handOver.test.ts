/*
 * Checks against a started server and its database that the customer in the cart at hand-over is
 * attached to the first bill at the table and not to the one after it. Two tills take part: this
 * one hands over and places guest orders, the other closes the first bill in between. The steps
 * build on each other, so their order can't be changed.
 */
import { randomUUID } from 'node:crypto';
import { act, renderHook } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { orderItems, orders } from '../../../server/src/bills/rows';
import { items } from '../../../server/src/catalog/itemRows';
import { customers } from '../../../server/src/customers/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { aClose, aLine, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { swapCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { TillRoot } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { placeOrder } from '../rounds/guestRounds';
import { endRun } from '../run';
import { useHandOver } from './handOver';

const server = await startTillServer();

test('a member for whom the order was begun has what her table orders, and the next guests there don’t', async () => {
  const { shop, person } = await openShop(server, { pay_mode: 'order_first' });
  const { db, outlet } = shop;
  const tea = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 18_000 } as const;
  const { id: itemId } = db.insert(items, { ...tea, is_sellable: true });
  const table = db.insert(floorTables, { outlet_id: outlet.id, code: '5', cleaning_status: 'clean' });
  const about = { phone: '+6281234567002', tier: 'reguler', loyalty_points: 0, notes: '' } as const;
  const dewi = db.insert(customers, { ...about, name: 'Dewi' });
  const other = await openTill(shop);
  await signInWith(person, '1234');
  await Promise.all([refreshOutletsCache(), refreshCatalog()]);

  // The cart must hold the member before the hand-over, as the destination passed below names no
  // customer.
  swapCart({ orderType: 'dinein', table, customer: { id: dewi.id, name: dewi.name } });
  const { result } = renderHook(useHandOver, { wrapper: TillRoot });
  // Registered before the hand-over, so the run is ended even if an expectation fails.
  onTestFinished(() => act(endRun));
  await act(async () =>
    expect(await result.current({ outletId: outlet.id, table, billId: null })).toBe(true),
  );
  // Each call has a fresh cid, which keeps the second order from being a repeat of the first.
  const order = () =>
    act(() => placeOrder({ cid: randomUUID(), lines: [{ itemId, qty: 1, modifierIds: [] }] }));
  await order();
  const [bill] = db.list(orders);
  const lines = db.list(orderItems).map(({ line_total }) => aLine({ unit_price_minor: line_total }));
  await other.post(`/v1/orders/${bill!.id}/close-and-pay`, aClose(lines));
  // Brings this till's list of active bills up to date after the other till's payment, before the
  // next guests order.
  await fetchActiveTabs(outlet.id);
  await order();
  // Sorted by sequence, so the member's bill comes first. A missing customer_id is read as null.
  expect(db.list(orders, {}, { order: 'sequence' }).map(({ customer_id }) => customer_id ?? null)).toEqual([
    dewi.id,
    null,
  ]);
});
