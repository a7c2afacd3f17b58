import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';

/** Longer ago than this, what was printed on paper has been cooked by it. */
const COOKED_MS = 15 * 60_000;

interface DisplayedRound {
  kitchen_print_client_mode?: string;
  kitchen_printed?: boolean;
  kitchen_till_prints?: boolean;
}

/** Whether its till had printed it for the kitchen when it couldn't send it. One that prints by itself does so at once. */
export const wasPrinted = (
  { kitchen_print_client_mode: mode, kitchen_printed, kitchen_till_prints }: DisplayedRound,
  { hasHappened }: BusinessCall,
): boolean => hasHappened && Boolean(kitchen_printed || (mode === 'cashier' && kitchen_till_prints));

/**
 * Whether the kitchen follows the round on a display. The till names a print mode only for kitchen rounds. A till that
 * was away for an hour has printed its tickets, and the kitchen would get old dishes as new ones.
 */
export function goesToDisplay(outlet: Outlet, round: DisplayedRound, call?: BusinessCall): boolean {
  const isCooked =
    call && wasPrinted(round, call) && Date.parse(call.now) - Date.parse(call.saidAt) > COOKED_MS;
  return outlet.uses_kds === true && round.kitchen_print_client_mode !== undefined && !isCooked;
}
