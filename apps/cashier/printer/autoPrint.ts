import { peekRawPref } from '../api/settingsPrefs';
import { canPrintHere } from './printSupport';

export const AUTO_PRINT_PREF_KEY = 'receipt.printOnNewOrder';
/** The switch of earlier versions, which counts until someone sets the new one. */
const LEGACY_KITCHEN_TICKET_KEY = 'print.kitchenTicket';

/** Null while nobody has chosen. */
export function explicitAutoPrintChoice(): boolean | null {
  const stored = peekRawPref(AUTO_PRINT_PREF_KEY) ?? peekRawPref(LEGACY_KITCHEN_TICKET_KEY);
  return stored === null ? null : stored === '1';
}

/** Whether an order that a guest sent prints its ticket here. */
export const shouldAutoPrintNewOrder = (byDefault: boolean): boolean =>
  canPrintHere() && (explicitAutoPrintChoice() ?? byDefault);

/** Whether what the till sends to the kitchen prints its ticket here. */
export const shouldPrintKitchenTicketOnSend = (): boolean => shouldAutoPrintNewOrder(true);
