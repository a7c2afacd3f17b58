import { useBoolPref } from '../../api/outlet/settingsPrefs';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { KITCHEN_STATION } from '../../printer/printerDevice';
import { canPrintHere } from '../../printer/printSupport';
import { useStationPairings } from '../../printer/registry';
import { hasPairedStation } from '../../printer/routing';

/** "notice": what is sent comes out nowhere. "chosen": it does so because somebody wants it like that. */
export type KitchenOutputStatus = 'none' | 'notice' | 'chosen';

export function kitchenOutputStatus(about: {
  /** The outlet has a kitchen. */
  kitchenFlow: boolean;
  pairedPrinter: boolean;
  /** The kitchen reads a display, or prints by itself. */
  kdsEnabled: boolean;
  chosenNoPrinter: boolean;
}): KitchenOutputStatus {
  if (!about.kitchenFlow || about.pairedPrinter || about.kdsEnabled) return 'none';
  return about.chosenNoPrinter ? 'chosen' : 'notice';
}

export function useKitchenOutput(): { status: KitchenOutputStatus; chooseNoPrinter: () => void } {
  const outlet = useTillOutlet();
  const [chosenNoPrinter, choose] = useBoolPref('kitchen.noPrinter', false);
  useStationPairings();
  const status = kitchenOutputStatus({
    kitchenFlow: outlet?.vertical === 'fnb',
    pairedPrinter: canPrintHere() && hasPairedStation('kitchen_ticket', KITCHEN_STATION),
    kdsEnabled: outlet?.uses_kds === true || outlet?.kitchen_print_mode === 'kitchen_device',
    chosenNoPrinter,
  });
  return { status, chooseNoPrinter: () => choose(true) };
}
