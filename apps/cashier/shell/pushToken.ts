import { getPairing } from '../api/device/pairing';
import { apiSend } from '../api/http/client';
import { isApiConfigured } from '../api/http/serverAddress';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { push } from '../platform/push';

const REGISTERED_AT_KEY = 'meradin.cashier.push.registeredAt.v1';
/** The outlet and the address that the server knows: with another of either, notices would go astray. */
const REGISTERED_FOR_KEY = 'meradin.cashier.push.registeredFor.v1';
const DAY_MS = 86_400_000;

export const isPushAvailable = push.isAvailable;

function registeredLately(): boolean {
  const age = Date.now() - Number(getStringSync(REGISTERED_AT_KEY) ?? Number.NaN);
  return age >= 0 && age < DAY_MS;
}

/** Tells the server where this device hears of new orders, at most once a day. True when it knows. */
export async function registerPushToken({ force = false } = {}): Promise<boolean> {
  if (!isApiConfigured()) return false;
  try {
    if (!push.isAvailable()) return false;
    const outletId = getPairing()?.outletId;
    const lately = !force && registeredLately();
    const token = await push.token({ askFirst: !lately });
    if (!token) return lately;
    const registration = `${outletId ?? ''} ${token}`;
    if (lately && getStringSync(REGISTERED_FOR_KEY) === registration) return true;

    await apiSend('POST', '/v1/devices/push-token', {
      expo_push_token: token,
      platform: 'android',
      outlet_id: outletId,
    });
    setStringSync(REGISTERED_FOR_KEY, registration);
    setStringSync(REGISTERED_AT_KEY, String(Date.now()));
    return true;
  } catch (error) {
    console.warn('push: the device is not registered', error);
    return false;
  }
}
