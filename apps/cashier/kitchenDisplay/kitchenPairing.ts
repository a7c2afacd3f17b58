import { setKitchenPairingStore } from '../api/http/refreshedBearers';
import { hasEnded } from '../api/http/serverClock';
import { setKitchenModeToken } from '../api/http/tokens';
import { removeThisDisplay } from '../api/kitchen/kitchenBoard';
import { setDisplayOffset } from '../api/outlet/wallOffset';
import { KITCHEN_PAIRING_KEY } from '../api/storage/keys';
import { createChannel } from '../platform/createChannel';
import { createStore, useStore } from '../platform/createStore';
import { secureStore } from '../platform/storage/secureStore';
import { clearBoardCache } from './boardCache';
import { printOwnerPref, printStationsPref, stationPref, utcOffsetPref } from './preferences';

/** Makes this device the kitchen display of one outlet, without an account or a PIN. */
export interface KitchenPairing {
  deviceId: string;
  outletId: string;
  tenantId: string;
  token: string;
  expiresAt: string;
}

const FIELDS = ['deviceId', 'outletId', 'tenantId', 'token', 'expiresAt'] as const;

const pairing = createStore<KitchenPairing | null>(null, 'device');
export const useKitchenPairing = () => useStore(pairing);

function read(text: string | null): KitchenPairing | null {
  try {
    const stored = JSON.parse(text ?? 'null');
    const isWhole = FIELDS.every((field) => typeof stored?.[field] === 'string') && stored.token !== '';
    return isWhole && !hasEnded(Date.parse(stored.expiresAt)) ? stored : null;
  } catch {
    return null;
  }
}

/** One that can't be read, or has run out, is forgotten. */
export async function loadKitchenPairing(): Promise<KitchenPairing | null> {
  const text = await secureStore.get(KITCHEN_PAIRING_KEY);
  const stored = read(text);
  if (text !== null && !stored) await secureStore.delete(KITCHEN_PAIRING_KEY).catch(() => undefined);
  pairing.set(stored);
  return stored;
}

export async function saveKitchenPairing(next: KitchenPairing): Promise<void> {
  await secureStore.set(KITCHEN_PAIRING_KEY, JSON.stringify(next));
  pairing.set(next);
}

const left = createChannel('kitchen left');
/** The board hears it this way, since a till never loads it. */
export const onKitchenLeft = left.subscribe;

/** A tablet that is paired again, perhaps to another outlet, begins with an empty board. */
function forgetKitchenBoard(): void {
  left.emit();
  clearBoardCache();
  stationPref.forget();
  printOwnerPref.forget();
  printStationsPref.forget();
  utcOffsetPref.forget();
  setDisplayOffset(undefined);
}

/** The device belongs to nobody afterwards. */
export async function exitKitchenMode(): Promise<void> {
  const former = pairing.get();
  // Without an answer the owner removes it in the settings.
  if (former) void removeThisDisplay(former.deviceId).catch(() => undefined);
  setKitchenModeToken(null, null);
  pairing.set(null);
  forgetKitchenBoard();
  await secureStore.delete(KITCHEN_PAIRING_KEY).catch(() => undefined);
}

setKitchenPairingStore({ load: loadKitchenPairing, save: saveKitchenPairing });
