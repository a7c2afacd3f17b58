import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { ActiveTab } from '../api/bills/tabsView';
import { wholeDishes } from '../api/bills/wholeDishes';
import { translate } from '../i18n/translate';
import { KITCHEN_STATION } from '../printer/printerDevice';
import { servingPrinter } from '../printer/routing';
import { customerNameTicketFields, kitchenRoundOf } from './printKitchenRound';
import { routeKitchenTickets } from './routeKitchenTickets';
import { inKitchen, ticketLine } from './tabLines';
import { tableLabelFromBody } from './tableLabel';

/** Where the kitchen brings the food, as its tickets say it. */
export const ticketPlace = (tab: ActiveTab): string =>
  tab.table_code ? tableTitle(tab.table_code, 'MEJA') : tableLabelFromBody({ ...tab });

/** Once more, for a ticket that got lost or wet. False when there is no printer to do it. */
export async function reprintTab(tab: ActiveTab, lineIds: ReadonlySet<string>): Promise<boolean> {
  if (!servingPrinter('kitchen_ticket', KITCHEN_STATION)) return false;
  const lines = wholeDishes(
    tab.lines.filter((line) => lineIds.has(line.id) && inKitchen(line.kitchen_state)),
  );
  const head = {
    orderId: tab.id,
    orderNumber: tab.order_number,
    tableLabel: ticketPlace(tab),
    openedAt: lines[0]?.batch_sent_at ?? tab.opened_at,
    ...customerNameTicketFields(tab.customer_name, tab.fulfillment_type),
  };
  const round = await kitchenRoundOf(head, lines.map(ticketLine));
  routeKitchenTickets({ ...round, copyLabel: translate('kitchen.copy', round.lang) });
  return true;
}
