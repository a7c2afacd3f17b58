/*
 * Supplies the app's root with the kitchen's parts: the pairing loader and pairing screen come
 * with this module, while the display and the gate's chip wait behind dynamic imports.
 */
import { Suspense } from 'react';
import { gateSlots } from '../session/gate/gateSlots';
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

const chipCode = screenCode(() => import('./entry/GateKitchenChip').then((chip) => chip.GateKitchenChip));
// Runs on import, so loading this module is what adds the chip.
gateSlots.exits.push(() => (
  <Suspense fallback={null}>
    <LaterScreen code={chipCode} />
  </Suspense>
));
