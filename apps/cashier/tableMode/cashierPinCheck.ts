import { getPairing } from '../api/device/pairing';
import { fetchSessionAccountMe, isCashierPinSetConfirmed } from '../api/session/me';
import { getSession } from '../session/merchantSession';
import { listCachedStaff } from '../session/pinCache';

export const FRESH_PIN_WAIT_MS = 3_000;

/** Whether the signed-in account has a PIN. Without one nobody may get back in after guests had the device. */
export async function cashierPinCheck(): Promise<{ hasPin: boolean; fromServer: boolean }> {
  const late = new Promise<undefined>((done) => setTimeout(done, FRESH_PIN_WAIT_MS));
  const me = await Promise.race([fetchSessionAccountMe().catch(() => undefined), late]);
  if (typeof me?.cashier_pin_set === 'boolean') return { hasPin: me.cashier_pin_set, fromServer: true };
  const account = await getSession().catch(() => null);
  const hasPin = await isCashierPinSetConfirmed(account?.user.userID ?? '', getPairing()?.tenantId ?? '');
  return { hasPin, fromServer: false };
}

/** Whether somebody's PIN opens this device without a connection. */
export const canVerifyHandBackOffline = (): Promise<boolean> =>
  listCachedStaff().then(
    (staff) => staff.length > 0,
    () => false,
  );
