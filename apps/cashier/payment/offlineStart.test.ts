/*
 * Starts the till twice against one test server, first connected and then cut off, and expects the
 * same payment names both times. Each start loads the modules afresh, so the second can only know
 * what the first left in storage. The outlet is set up in between opening the shop and the first
 * start.
 */
import { expect, test, vi } from 'vitest';
import { cutConnection, openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';

const server = await startTillServer();

/** The next start: what the last one held in memory is gone. */
async function start({ shop }: Awaited<ReturnType<typeof openShop>>) {
  // The imports must come after this reset; otherwise they would hand back the instances that
  // still hold the last start's memory.
  vi.resetModules();
  const [preload, methods, known, tenant, tokens, storage] = await Promise.all([
    import('../api/preload'),
    import('./usePaymentMethods'),
    import('../api/payment/paymentMethods'),
    import('../api/storage/activeTenant'),
    import('../api/http/tokens'),
    import('../api/storage/fastStorage'),
  ]);
  // Storage is filled before tenant, token and preloads, which stand in for a real start in that
  // order.
  await storage.hydrateFastStorage();
  tenant.setActiveTenant(shop.tenantId);
  tokens.setSessionToken(shop.owner.token);
  await preload.preloadCashierData();
  await preload.preloadOutletScopedData(shop.outlet.id);
  const voucher = () =>
    known.getCachedPaymentMethodsSync(shop.outlet.id)?.find(({ method }) => method === 'voucher')?.enabled;
  return { names: () => methods.acceptedMethodNames(shop.outlet.id, 'ID'), voucher };
}

test('a till that starts without a connection offers the outlet’s own ways to pay', async () => {
  const opened = await openShop(server);
  const { owner, outlet } = opened.shop;
  const path = `/v1/outlets/${outlet.id}`;
  const taken = ['cash', 'qris', 'edc_card', 'voucher'];
  const { methods } = (await owner.get(`${path}/payment-methods`)).body;
  await owner.patch(`${path}/payment-methods`, {
    methods: methods.map((each: { method: string }) => ({ ...each, enabled: taken.includes(each.method) })),
  });
  await owner.post(`${path}/custom-payment-methods`, { name: 'QR Bank', rail_method: 'qris_static' });

  const online = await start(opened);
  await vi.waitFor(() => expect(online.names()).toContain('QR Bank'));
  const names = online.names();
  // Transfer was switched off above, so its absence shows that the outlet's settings are in force.
  expect(names).not.toContain('Transfer');

  const mend = cutConnection(server);
  const offline = await start(opened);
  // Mended before the comparison, so that a failed expectation doesn't leave the server cut off.
  mend();
  expect([offline.names(), offline.voucher()]).toEqual([names, true]);
});
