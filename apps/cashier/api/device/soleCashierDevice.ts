import { clockNow } from '../http/serverClock';
import { listOutletDevices } from './outletDevices';
import { getPairing } from './pairing';

const RECENT_MS = 12 * 60 * 60 * 1000;

/** Whether no other till of the outlet was in use in the last hours. */
export async function soleCashierDevice(outletId: string): Promise<boolean> {
  const own = getPairing()?.deviceId;
  const since = clockNow() - RECENT_MS;
  return !(await listOutletDevices(outletId)).some(
    ({ id, device_kind, last_seen_at }) =>
      id !== own && device_kind === 'cashier' && Date.parse(last_seen_at ?? '') >= since,
  );
}
