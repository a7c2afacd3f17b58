import { createStore } from '../../platform/createStore';
import { secureStore } from '../../platform/storage/secureStore';
import { setPairedDeviceId } from '../http/pairedDevice';
import { setActiveTenant } from '../storage/activeTenant';
import { DEVICE_PAIRING_KEY } from '../storage/keys';
import { installId } from './installId';
import { pairDeviceSelf } from './pairDeviceSelf';
import { raiseCursor } from './saleSequence';

/** The outlet that this till works for, and how the server knows it there. */
export interface DevicePairing {
  deviceId: string;
  tenantId: string;
  outletId: string;
  /** The device's own bearer: it proves which till this is, whoever is signed in. */
  token: string;
}

const pairing = createStore<DevicePairing | null>(null, 'device');

/** Null until `loadPairing`, and on a till that works for no outlet yet. */
export const getPairing = pairing.get;
export const subscribePairing = pairing.subscribe;

/** Once at the start, before anything asks for the pairing. */
export async function loadPairing(): Promise<void> {
  try {
    const stored = JSON.parse((await secureStore.get(DEVICE_PAIRING_KEY)) ?? 'null');
    if (isPairing(stored)) use(stored);
  } catch (error) {
    // The next sign-in pairs the device anew, and gets the same one.
    console.warn('pairing: the stored one could not be read', error);
  }
}

const isPairing = (value: unknown): value is DevicePairing =>
  ['deviceId', 'tenantId', 'outletId'].every(
    (field) => typeof (value as Record<string, unknown> | null)?.[field] === 'string',
  );

/** Everything that is sent from now on is about this outlet's business. */
function use(next: DevicePairing | null): void {
  setPairedDeviceId(next?.deviceId ?? null);
  setActiveTenant(next?.tenantId);
  pairing.set(next);
}

/**
 * Pairs the till with an outlet of the signed-in account, the usual one when none is named. Null when that
 * failed: `getLastPairSelfError` knows why.
 */
export async function pairSelfFromSession(
  outletId?: string,
  tenantId?: string,
): Promise<DevicePairing | null> {
  const answer = await pairDeviceSelf(outletId, await installId().catch(() => undefined), tenantId);
  if (!answer) return null;
  const { device_id, tenant_id, outlet_id, token } = answer;
  const next = { deviceId: device_id, tenantId: tenant_id, outletId: outlet_id, token };
  await keep(next);
  // Before its first sale, which may come without a connection.
  await raiseCursor(answer.last_processed_seq ?? 0);
  use(next);
  return next;
}

/** Takes over the device's bearer that the server sent in place of an ageing one. */
export async function renewPairing(token: string): Promise<void> {
  const paired = pairing.get();
  // The till works for the same outlet as before, so nobody has to hear of it.
  if (paired) await keep(Object.assign(paired, { token }));
}

async function keep(next: DevicePairing): Promise<void> {
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify(next)).catch((error) => {
    // The till can work; the next start pairs it again.
    console.warn('pairing: it was not stored', error);
  });
}

/** For an account of another business: the till belongs to nobody until it is paired again. */
export async function forgetPairing(): Promise<void> {
  use(null);
  await secureStore.delete(DEVICE_PAIRING_KEY);
}
