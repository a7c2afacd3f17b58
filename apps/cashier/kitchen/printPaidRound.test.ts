import { expect, test, vi } from 'vitest';
import { kitchenPrints } from '../../server/src/kitchen/printJobs';
import { linesFromBytes } from '../printer/escposPreview';
import type { PrinterDevice } from '../printer/printerDevice';
import { openCounter } from '../submit/counter.fixture';
import { startTillServer } from '../testing/startTillServer';

const paper: string[] = [];
vi.mock('../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async (_: PrinterDevice) => ({
    write: async (slip: Uint8Array) => {
      paper.push(...linesFromBytes(slip).flatMap(({ text }) => (/ x /.test(text) ? text.trim() : [])));
    },
  }),
}));

const server = await startTillServer();

test.each([
  ['till', true],
  ['server', false],
])('what guests have paid first comes to the kitchen once, by the %s', async (_, isOffline) => {
  paper.length = 0;
  const shop = await openCounter(server, { pay_mode: 'pay_first' });
  const till = await shop.startSelling();
  const { saveCachedOutlets } = await import('../api/outlet/outlets');
  const { secureStore } = await import('../platform/storage/secureStore');
  const { DEVICE_PAIRING_KEY } = await import('../api/storage/keys');
  const { loadPairing } = await import('../api/device/pairing');
  const { startKitchen } = await import('./startKitchen');
  const { applyStationChanges } = await import('../printer/registry');
  const { cartOfTab } = await import('../submit/cartOfTab');
  const { tenantId, outletId, deviceId, outlet } = shop;
  await saveCachedOutlets([outlet]);
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify({ tenantId, outletId, deviceId }));
  await loadPairing();
  startKitchen();
  applyStationChanges([{ station: '', device: { id: 'till', name: 'till', transport: 'log' } }]);

  const { cart, totals } = shop.paid();
  const { buildOpenTabBody } = await import('../submit/openTabBody');
  const { billLines } = await import('../submit/billLines');
  const lines = billLines(cart.order, totals).map((line) => ({ ...line, hold_for_later: true }));
  const { order_id } = await till.openTab(buildOpenTabBody(cart, outlet, lines), { byGuests: true });
  await till.fetchActiveTabs(outletId);
  const { order, ...bill } = cartOfTab(till.findActiveTab(order_id)!, 'id-ID');
  expect(paper).toEqual([]);

  till.setForcedOffline(isOffline);
  await till.submitSale(shop.paid(order, bill));
  await vi.waitFor(() => expect(paper).toHaveLength(isOffline ? 1 : 0), 30_000);
  till.setForcedOffline(false);
  await till.drain();
  expect(shop.booked()).toMatchObject([{ status: 'closed' }]);
  expect(shop.db.list(kitchenPrints)).toHaveLength(isOffline ? 0 : 1);
});
