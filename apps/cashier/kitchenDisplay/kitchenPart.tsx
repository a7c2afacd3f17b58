import { LaterScreen, screenCode } from '../shell/boot/LaterScreen';
import type { RootParts } from '../shell/boot/rootParts';
import { KitchenPairScreen } from './KitchenPairScreen';
import { loadKitchenPairing } from './kitchenPairing';

/** Tills never need it. */
const displayCode = screenCode(() => import('./KitchenDisplay').then((screen) => screen.KitchenDisplay));

export const kitchen: NonNullable<RootParts['kitchen']> = {
  loadPairing: loadKitchenPairing,
  Display: () => <LaterScreen code={displayCode} />,
  Pairing: KitchenPairScreen,
};
