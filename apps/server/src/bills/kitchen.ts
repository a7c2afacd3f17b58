import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';

/** Longer ago than this, what was printed on paper has been cooked by it. */
const COOKED_MS = 15 * 60_000;
/** A till that can't send for so long has asked to tell the kitchen by word. */
const TOLD_MS = 60_000;

interface DisplayedRound {
  kitchen_print_client_mode?: string;
  kitchen_printed?: boolean;
  kitchen_till_prints?: boolean;
}

const lateness = ({ now, saidAt }: BusinessCall): number => Date.parse(now) - Date.parse(saidAt);

/** Whether its till had printed it for the kitchen when it couldn't send it. One that prints by itself does so at once. */
const wasPrinted = (
  { kitchen_print_client_mode: mode, kitchen_printed, kitchen_till_prints }: DisplayedRound,
  { hasHappened }: BusinessCall,
): boolean => hasHappened && Boolean(kitchen_printed || (mode === 'cashier' && kitchen_till_prints));

/** Whether the kitchen has heard of it before the server did, on paper or by word. */
export const wasTold = (round: DisplayedRound, call: BusinessCall): boolean =>
  wasPrinted(round, call) ||
  (call.hasHappened && round.kitchen_print_client_mode !== undefined && lateness(call) > TOLD_MS);

/**
 * Whether the kitchen follows the round on a display. The till names a print mode only for kitchen rounds. A till that
 * was away for an hour has printed its tickets, and the kitchen would get old dishes as new ones.
 */
export function goesToDisplay(outlet: Outlet, round: DisplayedRound, call?: BusinessCall): boolean {
  const isCooked = call && wasPrinted(round, call) && lateness(call) > COOKED_MS;
  return outlet.uses_kds === true && round.kitchen_print_client_mode !== undefined && !isCooked;
}
