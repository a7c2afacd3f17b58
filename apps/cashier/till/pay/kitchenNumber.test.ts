import { expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { aLine, openTill } from '../../../server/src/testing/bills';
import { openTab } from '../../api/bills/tabs';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { newClientEventId } from '../../api/write/clientEventId';
import { emptyCart } from '../../cart/cart';
import { startKitchen } from '../../kitchen/startKitchen';
import { linesFromBytes } from '../../printer/escposPreview';
import { applyStationChanges } from '../../printer/registry';
import { receiptHere } from '../../printer/slips/printReceipt';
import { snapshotOf } from '../../printer/slips/printReceiptForOrder';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { kitchenNumberOf } from './kitchenNumber';

const paper: string[] = [];
vi.mock('../../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async () => ({
    write: async (slip: Uint8Array) => void paper.push(...linesFromBytes(slip).map(({ text }) => text)),
  }),
}));
const server = await startTillServer();

test('whoever takes food away has the number that stands on the kitchen’s ticket, also on a copy of the receipt', async () => {
  const { shop } = await openShop(server);
  const { db, outlet } = shop;
  await saveCachedOutlets([outlet]);
  await openTill(shop);
  startKitchen();
  const dishes = [{ id: '1', name: 'Soto', price: 20_000, qty: 1 }];
  const paidAtOnce = { orderId: null, orderNumber: 'OFFLINE-0007', order: dishes };
  // No ticket has it, so nobody calls it.
  expect(kitchenNumberOf(paidAtOnce)).toBeUndefined();
  applyStationChanges([{ station: '', device: { id: 'till', name: 'Kasir', transport: 'log' } }]);
  expect(kitchenNumberOf(paidAtOnce)).toBe('OFFLINE-0007');
  // In a shop the only printer is for tickets as well, and nobody waits for any.
  await saveCachedOutlets([{ ...outlet, vertical: 'retail' }]);
  expect(kitchenNumberOf(paidAtOnce)).toBeUndefined();
  await saveCachedOutlets([outlet]);
  const mend = cutConnection(server);
  const round = {
    client_event_id: newClientEventId(),
    outlet_id: outlet.id,
    fulfillment_type: 'takeaway' as const,
    lines: [aLine({ open_name: 'Soto' })],
  };
  const { order_id: orderId, order_number: orderNumber } = await openTab(round);
  const cart = { ...emptyCart, orderId, orderNumber, order: dishes };
  await vi.waitFor(() => expect(paper.join('\n')).toContain('Soto'));
  const called = kitchenNumberOf(cart)!;
  expect(paper.join('\n')).toContain(called);

  mend();
  await drain({ sendWhileOffline: true });
  await fetchActiveTabs(outlet.id);
  const [order] = db.list(orders, { outlet_id: outlet.id });
  expect(order!.order_number).not.toBe(called);
  expect(kitchenNumberOf(cart)).toBe(called);
  const { body } = await shop.owner.get(`/v1/orders/${order!.id}/receipt`);
  const copy = linesFromBytes(receiptHere(snapshotOf(body), 'ID')).map(({ text }) => text);
  expect(copy.join('\n')).toContain(`Nomor antrean ${called}`);
});
