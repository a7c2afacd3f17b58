import { peekRawPref, setBoolPref, useRawPref } from '../api/outlet/settingsPrefs';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { canPrintHere } from './printSupport';
import { getAllStationPairings } from './registry';
import { showsTicketsOnly } from './routing';

const AUTO_PRINT_PREF_KEY = 'receipt.printOnNewOrder';
/** The switch of earlier versions, which counts until someone sets the new one. */
const LEGACY_KITCHEN_TICKET_KEY = 'print.kitchenTicket';

const asChoice = (stored: string | null) => (stored === null ? null : stored === '1');

/** Null while nobody has chosen. */
export const explicitAutoPrintChoice = (): boolean | null =>
  asChoice(peekRawPref(AUTO_PRINT_PREF_KEY) ?? peekRawPref(LEGACY_KITCHEN_TICKET_KEY));

/** Whether an order that a guest sent prints its ticket here. */
export const shouldAutoPrintNewOrder = (byDefault: boolean): boolean =>
  canPrintHere() && (explicitAutoPrintChoice() ?? byDefault);

/**
 * The kitchen reads another till's paper, and this one would only show its tickets on the screen. With tickets switched
 * off nobody prints them.
 */
export const leavesTicketsToPaper = (): boolean =>
  showsTicketsOnly() && getTillOutlet()?.has_paper_till === true && shouldAutoPrintNewOrder(true);

/**
 * Whether what the till sends to the kitchen prints its ticket here. With no printer at all nobody waits for paper: the
 * tickets would only pile up as failed.
 */
export const shouldPrintKitchenTicketOnSend = (): boolean =>
  Object.keys(getAllStationPairings()).length > 0 && shouldAutoPrintNewOrder(true) && !leavesTicketsToPaper();

export function useKitchenTicketChoice(): [boolean, (on: boolean) => void] {
  const now = useRawPref(AUTO_PRINT_PREF_KEY);
  const before = useRawPref(LEGACY_KITCHEN_TICKET_KEY);
  return [asChoice(now ?? before) ?? true, (on) => setBoolPref(AUTO_PRINT_PREF_KEY, on)];
}
