import { getPairing } from '../api/device/pairing';
import { currentStatus } from '../api/online/onlineStatus';
import { fetchSessionAccountMe, isCashierPinSetConfirmed } from '../api/session/me';
import { inTime } from '../platform/inTime';
import { ownIdHere } from '../session/account/ownIdHere';
import { getSession } from '../session/merchantSession';
import { listCachedStaff } from '../session/pinCache';
import { getStaffSession } from '../session/staffSession';

const FRESH_PIN_WAIT_MS = 3_000;

/** Whether the signed-in account has a PIN. */
export async function cashierPinCheck(): Promise<boolean> {
  const me = await inTime(fetchSessionAccountMe(), FRESH_PIN_WAIT_MS, () => undefined).catch(() => undefined);
  if (typeof me?.cashier_pin_set === 'boolean') return me.cashier_pin_set;
  const account = await getSession().catch(() => null);
  return isCashierPinSetConfirmed(account ? ownIdHere(account.user) : '', getPairing()?.tenantId ?? '');
}

/** What keeps the staff from getting back in after guests had the device; a text's key. */
export async function noWayBack(): Promise<string | undefined> {
  if (currentStatus() === 'offline') {
    const staff = await listCachedStaff().catch(() => []);
    return staff.length > 0 ? undefined : 'meja.start.noPinOffline';
  }
  // Whoever came in with a PIN has one.
  const hasPin = !getStaffSession()?.ownerDirect || (await cashierPinCheck());
  return hasPin ? undefined : 'guest.meja.tryNeedPin';
}
