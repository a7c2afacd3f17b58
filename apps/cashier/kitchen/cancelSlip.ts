import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { FulfillmentType } from '@meradin/wire/bills/bills';
import { dateNow } from '../api/http/serverClock';
import { isKitchenPrinting } from '../api/kitchen/kitchenPrints';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { shouldPrintKitchenTicketOnSend } from '../printer/autoPrint';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';
import { claimCancelSlip } from './claimCancelSlip';
import { customerNameTicketFields, kitchenRoundOf } from './printKitchenRound';
import type { KitchenLineBody } from './projectKitchenLines';
import { routeKitchenTickets } from './routeKitchenTickets';

/** What the kitchen must not make any more. */
export interface CancelSlip {
  /** One slip for each: "void|" and the bill, "line|" and the line, "split|", the line and the new line. */
  key: string;
  orderId: string;
  orderNumber: string;
  tableCode?: string;
  tableLabel?: string;
  lines: readonly KitchenLineBody[];
  reason?: string;
  customerName?: string;
  fulfillmentType?: FulfillmentType;
  kitchenPrintMode?: string;
}

const IN_KITCHEN: readonly unknown[] = ['pending', 'preparing', 'ready', 'sent'];

/**
 * Where a display prints the kitchen's tickets, it tells of cancels, too. When it is off, or this till has no connection,
 * the till has printed the round, and nobody else would tell the kitchen.
 */
export async function isToldByDisplay({
  kitchenPrintMode,
}: Pick<CancelSlip, 'kitchenPrintMode'>): Promise<boolean> {
  const outlet = getTillOutlet();
  if ((kitchenPrintMode ?? outlet?.kitchen_print_mode) !== 'kitchen_device') return false;
  if (!outlet || !canPrintKitchenTickets()) return true;
  return isKitchenPrinting(outlet.id).catch(() => false);
}

/** Never rejects. */
export async function printKitchenCancel(slip: CancelSlip): Promise<'printed' | 'skipped'> {
  try {
    if (!shouldPrintKitchenTicketOnSend()) return 'skipped';
    const lines = slip.lines.filter((line) => !line.hold_for_later && IN_KITCHEN.includes(line.kitchenState));
    if (lines.length === 0 || (await isToldByDisplay(slip))) return 'skipped';

    const at = dateNow().toISOString();
    const { orderId, orderNumber, tableCode, tableLabel, reason } = slip;
    const head = {
      orderId,
      orderNumber,
      tableLabel: tableLabel ?? (tableCode?.trim() ? tableTitle(tableCode, 'MEJA') : '—'),
      openedAt: at,
      ...customerNameTicketFields(slip.customerName, slip.fulfillmentType),
    };
    const round = await kitchenRoundOf(head, lines);
    // Only now: a slip that could not be laid out may be tried again.
    if (!claimCancelSlip(slip.key)) return 'skipped';
    routeKitchenTickets({ ...round, cancel: { reason: reason?.trim() || undefined, by: round.cashier, at } });
    return 'printed';
  } catch (error) {
    console.warn('kitchen: a cancel was not printed', error);
    return 'skipped';
  }
}

/** The first state that is known. A line of a course that nobody has called for isn't in the kitchen yet. */
export const cancelSlipState = (
  known: readonly (string | null | undefined)[],
  { courseNo }: { courseNo?: number },
): string => known.find(Boolean) || (courseNo === undefined ? 'sent' : '');
