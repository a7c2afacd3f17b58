import { clearAllCaches, ensureCachesForTenant } from '../../api/clearCaches';
import { getLastPairSelfError } from '../../api/device/pairDeviceSelf';
import { type DevicePairing, getPairing, pairSelfFromSession } from '../../api/device/pairing';
import { apiSend } from '../../api/http/client';
import { beginSwitchHold, endSwitchHold } from '../../api/outbox/queue/guard';
import { preloadCashierData } from '../../api/preload';
import { fetchActiveShift, leaveShift } from '../../api/shift/shifts';
import { registerPushToken } from '../../shell/pushToken';
import { slots } from '../slots';
import { lockStaff } from '../staffSession';
import { rememberWorkplace } from './rememberedWorkplace';

export type SwitchResult = { ok: true } | { ok: false; code: string };

let running: Promise<unknown> = Promise.resolve();

/** The gate opens the new outlet only when the old one is gone from the device. */
export const workplaceSwitchSettled = (): Promise<unknown> => running;

/** Moves the device to another outlet of the account. Whoever works there shows a PIN again. */
export function switchWorkplace(tenantId: string, outletId: string): Promise<SwitchResult> {
  const result = move(tenantId, outletId);
  running = result.catch(() => undefined);
  return result;
}

async function move(tenantId: string, outletId: string): Promise<SwitchResult> {
  const former = getPairing();
  slots.abandonModeMeja();
  await beginSwitchHold(former?.tenantId ?? null);
  try {
    const shift = former && (await fetchActiveShift(former.deviceId).catch(() => null));
    if (shift?.may_leave) await leaveShift(shift).catch(() => undefined);
    const next = await pairSelfFromSession(outletId, tenantId);
    if (!next) return { ok: false, code: getLastPairSelfError() ?? 'network' };
    rememberWorkplace(next.tenantId, next.outletId);
    // The bearer of whoever worked here belongs to the outlet that was left.
    await lockStaff().catch((error) => console.warn('workplace: the former session stayed stored', error));
    if (former && former.deviceId !== next.deviceId) void removeDevice(former);
    void registerPushToken({ force: true });
    await clearAllCaches({ keepOutbox: true });
    await ensureCachesForTenant(next.tenantId);
    // Members, points and offers are read at the start only, and are gone now.
    void preloadCashierData();
    return { ok: true };
  } catch (error) {
    // The device is at the new outlet already. The gate repeats the last step before it lets anyone in.
    console.warn('workplace: the former data was not wiped', error);
    return { ok: false, code: 'switch_failed' };
  } finally {
    endSwitchHold();
  }
}

const removeDevice = ({ deviceId, tenantId }: DevicePairing) =>
  apiSend('DELETE', `/v1/devices/${deviceId}`, undefined, {
    headers: { 'X-Tenant-ID': tenantId },
    sessionScoped: true,
  }).catch(() => undefined);
