import type { RootParts } from '../shell/boot/rootParts';
import { KitchenPairScreen } from './KitchenPairScreen';
import { loadKitchenPairing } from './kitchenPairing';

/** What a device needs of it before it is one; the display itself comes later. */
export const kitchenStart: Omit<NonNullable<RootParts['kitchen']>, 'Display'> = {
  loadPairing: loadKitchenPairing,
  Pairing: KitchenPairScreen,
};
