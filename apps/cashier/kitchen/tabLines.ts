import type { OrderLine } from '@meradin/wire/bills/orders';
import type { ActiveTab } from '../api/bills/tabsView';
import { wholeDishes } from '../api/bills/wholeDishes';
import type { KitchenLineBody } from './projectKitchenLines';

type Kitchen = { usesKds: boolean };

/** What the kitchen still has of a bill. Without a display nobody has said that a dish is done. */
export const cancelLinesFromTab = (
  { lines, paid_apart }: Pick<ActiveTab, 'lines' | 'paid_apart'>,
  { usesKds }: Kitchen,
): KitchenLineBody[] =>
  wholeDishes(
    lines.filter(({ kitchen_state: state }) => inKitchen(state) && !(usesKds && state === 'served')),
    paid_apart,
  ).map((line) => ({ ...ticketLine(line), kitchenState: usesKds ? line.kitchen_state : 'sent' }));

export const inKitchen = (state: OrderLine['kitchen_state']) => state !== 'cancelled' && state !== 'held';

export const ticketLine = ({ name, is_open_item, ...line }: OrderLine): KitchenLineBody => ({
  item_id: is_open_item ? '' : line.item_id,
  item_variant_id: line.item_variant_id,
  ...(is_open_item
    ? { is_open_item, open_name: name, open_category_id: line.open_category_id }
    : { kitchen_name: name }),
  // The server hasn't named it yet where this till has just cut it.
  local_id: line.id || line.local_id,
  parent_local_id: line.parent_order_item_id ?? undefined,
  quantity: Number(line.quantity) || 1,
  modifiers: line.modifiers,
  note: line.note,
  allergy: line.allergy,
  kitchen_station: line.kitchen_station,
});
