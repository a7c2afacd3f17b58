import type { TestServer } from '@meradin/server/testing';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orderItems } from '../../server/src/bills/rows';
import { DEVICE_PAIRING_KEY } from '../api/storage/keys';
import type { createPowerCutStore } from '../platform/storage/powerCutStore';
import { openCounter } from '../submit/counter.fixture';

/** A till with an order before it that can be sent and paid. */
export async function openOrderTill(
  server: TestServer,
  power?: ReturnType<typeof createPowerCutStore>,
  about?: Partial<Outlet>,
) {
  const shop = await openCounter(server, about);
  const till = await shop.startSelling(power);
  const { saveCachedOutlets } = await import('../api/outlet/outlets');
  const { secureStore } = await import('../platform/storage/secureStore');
  const { loadPairing } = await import('../api/device/pairing');
  await saveCachedOutlets([shop.outlet]);
  const { tenantId, outletId, deviceId } = shop;
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify({ tenantId, outletId, deviceId }));
  await loadPairing();
  return {
    shop,
    ...till,
    ...(await import('./sendDrafts')),
    ...(await import('../till/pay/dueBill')),
    names: () => till.getCart().order.map(({ name }) => name),
    /** What the server has on its bills. */
    cooked: () => shop.db.list(orderItems).map(({ open_name }) => open_name),
  };
}
