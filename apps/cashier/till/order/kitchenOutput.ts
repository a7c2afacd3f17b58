import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useBoolPref } from '../../api/outlet/settingsPrefs';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { outletPayMode, type PayMode } from '../../cart/payMode';
import { tillKindFor } from '../../order/tillKind';
import {
  isKitchenConnected,
  isPrintedAtAnotherTill,
  lacksKitchenDisplay,
} from '../../printer/kitchenConnected';
import { useStationPairings } from '../../printer/registry';

/**
 * "notice": what is sent comes out nowhere. "noDisplay": so it does until the display is connected that it is sent to.
 * "chosen": it does so because somebody wants it like that. "atTill": another till prints it.
 */
export type KitchenOutputStatus = 'none' | 'notice' | 'noDisplay' | 'chosen' | 'atTill';

export function kitchenOutputStatus(about: {
  /** The outlet has a kitchen. */
  kitchenFlow: boolean;
  isConnected: boolean;
  isAtTill: boolean;
  lacksDisplay: boolean;
  chosenNoPrinter: boolean;
}): KitchenOutputStatus {
  if (about.kitchenFlow && about.isAtTill) return 'atTill';
  if (!about.kitchenFlow || about.isConnected) return 'none';
  if (about.lacksDisplay) return 'noDisplay';
  return about.chosenNoPrinter ? 'chosen' : 'notice';
}

export function useKitchenOutput(): {
  status: KitchenOutputStatus;
  isConnected: boolean;
  chooseNoPrinter: () => void;
} {
  const outlet = useTillOutlet();
  const [chosenNoPrinter, choose] = useBoolPref('kitchen.noPrinter', false);
  useStationPairings();
  const isConnected = isKitchenConnected(outlet);
  const status = kitchenOutputStatus({
    kitchenFlow: outlet?.vertical === 'fnb',
    isConnected,
    isAtTill: isPrintedAtAnotherTill(outlet),
    lacksDisplay: lacksKitchenDisplay(outlet),
    chosenNoPrinter,
  });
  return { status, isConnected, chooseNoPrinter: () => choose(true) };
}

/** How this till goes on: in a shop everybody pays first, and so they do where nobody has chosen and this till has no kitchen to send an order to. A display that is still to be connected changes nothing. */
export const tillPayMode = (outlet: Outlet | undefined): PayMode =>
  outlet &&
  (!tillKindFor(outlet.vertical).hasRounds ||
    (!outlet.pay_mode && !outlet.uses_kds && !isKitchenConnected(outlet)))
    ? 'pay_first'
    : outletPayMode(outlet);
