import type { KitchenPrintOwner } from '@meradin/wire/bills/bills';
import type { NewLines } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { isPrintedInKitchen, isPrinterAwake, makeJob } from '../kitchen/printJobs.ts';
import type { OrderItemRow } from './rows.ts';

type Round = Pick<
  NewLines,
  'client_event_id' | 'kitchen_print_client_mode' | 'kitchen_printed' | 'kitchen_till_prints'
>;

/** Leaves the round's tickets to the kitchen's own device where there is one, and says who prints them. */
export function printOwner(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  outlet: Outlet,
  round: Round,
  lines: readonly OrderItemRow[],
): KitchenPrintOwner {
  if (round.kitchen_print_client_mode !== 'kitchen_device' || round.kitchen_printed) return 'cashier';
  if (!isPrintedInKitchen(outlet)) return 'cashier';
  // With the device switched off, the kitchen would wait until a till stands in.
  if (round.kitchen_till_prints && !isPrinterAwake(db, outlet.id, now)) return 'cashier';
  return makeJob(db, { outlet_id: outlet.id, round: round.client_event_id, lines }) ? 'kitchen' : 'cashier';
}

/** Longer ago than this, what was printed on paper has been cooked by it. */
const COOKED_MS = 15 * 60_000;

interface DisplayedRound {
  kitchen_print_client_mode?: string;
  kitchen_printed?: boolean;
}

/**
 * Whether the kitchen follows the round on a display. The till names a print mode only for kitchen rounds. A till that
 * was away for an hour has printed its tickets, and the kitchen would get old dishes as new ones.
 */
export function goesToDisplay(outlet: Outlet, round: DisplayedRound, call?: BusinessCall): boolean {
  const { kitchen_print_client_mode, kitchen_printed } = round;
  const isOld = call?.hasHappened && Date.parse(call.now) - Date.parse(call.saidAt) > COOKED_MS;
  return outlet.uses_kds === true && kitchen_print_client_mode !== undefined && !(isOld && kitchen_printed);
}
