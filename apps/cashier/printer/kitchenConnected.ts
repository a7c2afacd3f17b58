import type { Outlet } from '@meradin/wire/outlet/outlets';
import { KITCHEN_STATION } from './printerDevice';
import { canPrintHere } from './printSupport';
import { hasPairedStation } from './routing';

export const canPrintKitchenTickets = (): boolean =>
  canPrintHere() && hasPairedStation('kitchen_ticket', KITCHEN_STATION);

/** Whether the kitchen hears of what is sent: on a display, by its own printing device, or on this till's paper. */
export const isKitchenConnected = (
  outlet: Pick<Outlet, 'uses_kds' | 'kitchen_print_mode'> | undefined,
): boolean =>
  outlet?.uses_kds === true || outlet?.kitchen_print_mode === 'kitchen_device' || canPrintKitchenTickets();
