import type { Outlet } from '@meradin/wire/outlet/outlets';
import { leavesTicketsToPaper } from './autoPrint';
import { KITCHEN_STATION } from './printerDevice';
import { canPrintHere } from './printSupport';
import { hasPairedStation } from './routing';

export const canPrintKitchenTickets = (): boolean =>
  canPrintHere() && hasPairedStation('kitchen_ticket', KITCHEN_STATION) && !leavesTicketsToPaper();

type Kitchen = Pick<Outlet, 'uses_kds' | 'kds_connected' | 'kitchen_print_mode' | 'has_printing_till'>;

/** Orders are sent to a display, and no device is connected as one: they would reach nobody there. */
export const lacksKitchenDisplay = (outlet: Kitchen | undefined): boolean =>
  outlet?.uses_kds === true && outlet.kds_connected === false;

/** What is sent comes out on another till's paper. */
export const isPrintedAtAnotherTill = (outlet: Kitchen | undefined): boolean =>
  !canPrintKitchenTickets() && !hasKitchenDevice(outlet) && outlet?.has_printing_till === true;

const hasKitchenDevice = (outlet: Kitchen | undefined): boolean =>
  !lacksKitchenDisplay(outlet) &&
  (outlet?.uses_kds === true || outlet?.kitchen_print_mode === 'kitchen_device');

/** Whether the kitchen hears of what is sent: on a display, by its own printing device, or on the paper of a till. */
export const isKitchenConnected = (outlet: Kitchen | undefined): boolean =>
  canPrintKitchenTickets() || hasKitchenDevice(outlet) || isPrintedAtAnotherTill(outlet);
