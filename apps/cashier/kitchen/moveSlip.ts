/*
 * Prints a slip for the kitchen when a bill changes tables while its food may still be on the way.
 * It keeps the recently sent lines, turns them into slip lines as a cancel does, and routes them
 * under the new table's title with both table codes. Nothing is printed when either code is
 * missing, both are equal, automatic printing is off or a display tells the kitchen.
 */
import { EATEN_MS } from '@meradin/domain/kitchen/lateness';
import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { ActiveTab } from '../api/bills/tabsView';
import { clockNow, dateNow } from '../api/http/serverClock';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { shouldPrintKitchenTicketOnSend } from '../printer/autoPrint';
import { isToldByDisplay } from './cancelSlip';
import { kitchenRoundOf } from './printKitchenRound';
import { routeKitchenTickets } from './routeKitchenTickets';
import { cancelLinesFromTab } from './tabLines';

/** Guests have left the table that stands on their tickets, and their food may still be cooked. Never rejects. */
export async function printKitchenMove(bill: ActiveTab, to: string | undefined): Promise<void> {
  const { table_code: from, id: orderId, joined_numbers: joined = [] } = bill;
  const orderNumber = [bill.order_number, ...joined].join(', ');
  try {
    if (!from || !to || from === to || !shouldPrintKitchenTicketOnSend()) return;
    // Judged line by line, since one bill can hold old and new batches. A time that can't be
    // parsed gives NaN, which fails the comparison and leaves the line out.
    const isHot = ({ batch_sent_at }: ActiveTab['lines'][number]) =>
      clockNow() - Date.parse(batch_sent_at) < EATEN_MS;
    const usesKds = getTillOutlet()?.uses_kds === true;
    const lines = cancelLinesFromTab({ lines: bill.lines.filter(isHot) }, { usesKds });
    if (lines.length === 0 || (await isToldByDisplay({}))) return;
    const tableLabel = tableTitle(to, 'MEJA');
    const head = { orderId, orderNumber, tableLabel, openedAt: dateNow().toISOString() };
    routeKitchenTickets({ ...(await kitchenRoundOf(head, lines)), moved: { from, to } });
  } catch (error) {
    console.warn('kitchen: a move was not printed', error);
  }
}
