import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { OrderLine } from '@meradin/wire/bills/orders';
import type { ActiveTab } from '../api/bills/tabsView';
import { translate } from '../i18n/translate';
import { KITCHEN_STATION } from '../printer/printerDevice';
import { servingPrinter } from '../printer/routing';
import { customerNameTicketFields, kitchenRoundOf } from './printKitchenRound';
import type { KitchenLineBody } from './projectKitchenLines';
import { routeKitchenTickets } from './routeKitchenTickets';
import { tableLabelFromBody } from './tableLabel';

type Kitchen = { usesKds: boolean };

/** What the kitchen still has of a bill. Without a display nobody has said that a dish is done. */
export const cancelLinesFromTab = (
  { lines }: Pick<ActiveTab, 'lines'>,
  { usesKds }: Kitchen,
): KitchenLineBody[] =>
  lines
    .filter(({ kitchen_state: state }) => inKitchen(state) && !(usesKds && state === 'served'))
    .map((line) => ({ ...ticketLine(line), kitchenState: usesKds ? line.kitchen_state : 'sent' }));

const inKitchen = (state: OrderLine['kitchen_state']) => state !== 'cancelled' && state !== 'held';

const ticketLine = ({ name, is_open_item, ...line }: OrderLine): KitchenLineBody => ({
  item_id: is_open_item ? '' : line.item_id,
  item_variant_id: line.item_variant_id,
  ...(is_open_item
    ? { is_open_item, open_name: name, open_category_id: line.open_category_id }
    : { kitchen_name: name }),
  local_id: line.id,
  parent_local_id: line.parent_order_item_id ?? undefined,
  quantity: Number(line.quantity) || 1,
  modifiers: line.modifiers,
  note: line.note,
  allergy: line.allergy,
  kitchen_station: line.kitchen_station,
});

/** Where the kitchen brings the food, as its tickets say it. */
export const ticketPlace = (tab: ActiveTab): string =>
  tab.table_code ? tableTitle(tab.table_code, 'MEJA') : tableLabelFromBody({ ...tab });

/** Once more, for a ticket that got lost or wet. False when there is no printer to do it. */
export async function reprintTab(tab: ActiveTab, lineIds: ReadonlySet<string>): Promise<boolean> {
  if (!servingPrinter('kitchen_ticket', KITCHEN_STATION)) return false;
  const lines = tab.lines.filter((line) => lineIds.has(line.id) && inKitchen(line.kitchen_state));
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
