import type { ActiveTab } from '../../api/bills/tabsView';
import { getCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';

/** A line of a bill as guests can pay it separately. */
export interface SplitLine {
  orderItemId: string;
  line: CartLine;
  /** "whole": it can't be divided. "locked": nobody can pay it by itself yet. */
  mode: 'locked' | 'whole' | 'units';
}

/** What is left on the bill. `lines` are its lines as the cart has them. */
export function splitSourcesOf(bill: ActiveTab, lines: readonly CartLine[]): SplitLine[] {
  const known = new Map(lines.map((line) => [line.id, line]));
  return bill.lines.flatMap((source) => {
    const line = known.get(source.id || source.local_id || source.batch_id);
    // What was taken off played time goes with it.
    const isPartOfOther = source.parent_order_item_id !== null || source.line_kind === 'time_adjust';
    if (!line || source.kitchen_state === 'cancelled' || isPartOfOther) return [];
    return {
      orderItemId: source.id,
      line,
      // The server hasn't named a line that waits in the queue.
      mode: source.id ? (isDivisible(line, source.quantity) ? 'units' : 'whole') : 'locked',
    };
  });
}

/** Nobody has half a membership, or half of ten sessions. */
const SOLD_WHOLE = ['paket', 'member'];

function isDivisible(line: CartLine, quantity: string): boolean {
  const kind = getCatalog().knownItemsById.get(line.itemId ?? '')?.kind ?? '';
  return (
    Number.isInteger(Number(quantity)) && !line.qtyUnitLabel && !line.lineAddOn && !SOLD_WHOLE.includes(kind)
  );
}
