/*
 * Plays an evening at a till where orders go to the kitchen before they are paid. Bills are opened
 * and read while there is a connection, then a split, a merge and several payments are made
 * offline. The queued entries are read back and turned into sales, which must still tell their
 * lines, table and customer.
 */
import { expect, test } from 'vitest';
import { floorTables } from '../../../server/src/tables/tables';
import { aCartLine } from '../../order/cartLine.fixture';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();

const rice = aCartLine({ name: 'Nasi Goreng', price: 60_000 });
const tea = aCartLine({ name: 'Teh', price: 25_000, qty: 2 });
const cake = aCartLine({ name: 'Bolu', price: 20_000 });

test('where the kitchen hears first, a sale that waits says what was ordered, where and for whom', async () => {
  const shop = await openCounter(server, { pay_mode: 'order_first' });
  const till = { ...(await shop.startSelling()), ...(await import('../../api/bills/tabsMerge')) };
  const { readUnsentSales, unsentSale } = await import('./unsentSales');
  const { id, code } = shop.db.insert(floorTables, {
    outlet_id: shop.outletId,
    code: 'T1',
    cleaning_status: 'clean',
  });
  const table = { id, code };
  const seated = await till.openBill(shop.paid([rice, tea], { table }));
  // The payments queued below don't carry all that was ordered, so the bills must be known on the
  // device before the connection goes.
  await till.fetchActiveTabs(shop.outletId);
  till.setForcedOffline(true);

  // One of them pays for a tea and leaves, the others pay for the rest.
  const lines = [{ order_item_id: seated.line_ids![1]!, units: 1 }];
  const split = { parent_id: seated.order_id, client_event_id: 'split-1', lines };
  const own = { orderId: 'c0000000-0000-4000-8000-000000000001', baseline: 1, table };
  const oneTea = { ...tea, id: 'own', qty: 1 };
  await till.submitSale({ ...shop.paid([oneTea], own), terms: { split } });
  // One of the two teas has left with the split, so rice and one tea remain: 60,000 and 25,000.
  await till.submitSale(shop.paid([rice, oneTea], { orderId: seated.order_id, baseline: 2, table }));

  const away = { orderType: 'takeaway', customerName: 'Ani' } as const;
  const { order_id: orderId } = await till.openBill(shop.paid([cake], away));
  const { order_id: friend } = await till.openBill(shop.paid([tea], { orderType: 'takeaway' }));
  // The friend's two teas move to Ani's bill, which is why her sale lists 2 Teh at 50,000 beside
  // the cake.
  await till.mergeTabInto(orderId, friend);
  await till.submitSale(shop.paid([cake, tea], { ...away, orderId, baseline: 2 }));
  // Ordered but not paid, so it waits in the queue without becoming a fourth sale.
  await till.openBill(shop.paid([cake], { table }));

  // Finds no table by its id, so T1 has to come from the entry or the bill.
  const look = { tableCode: () => null, staffName: () => null };
  const sales = (await readUnsentSales()).map((entry) => unsentSale(entry, look));
  const told = sales.map((sale) => [
    sale.fulfillment_type,
    sale.table_code,
    sale.customer_name,
    ...sale.lines.map(({ name, quantity, line_total }) => `${quantity} ${name} ${line_total}`),
  ]);
  expect(told).toEqual([
    ['dine_in', 'T1', undefined, '1 Teh 25000'],
    ['dine_in', 'T1', undefined, '1 Nasi Goreng 60000', '1 Teh 25000'],
    ['takeaway', undefined, 'Ani', '1 Bolu 20000', '2 Teh 50000'],
  ]);
});
