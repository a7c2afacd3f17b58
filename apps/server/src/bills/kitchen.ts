import type { KitchenPrintOwner } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** Kitchen displays take no print jobs yet: every round is the till's to print. */
export const kitchen_print_owner: KitchenPrintOwner = 'cashier';

/** Whether the kitchen follows the round on a display. The till names a print mode only for kitchen rounds. */
export const goesToDisplay = (outlet: Outlet, round: { kitchen_print_client_mode?: string }): boolean =>
  outlet.uses_kds === true && round.kitchen_print_client_mode !== undefined;
