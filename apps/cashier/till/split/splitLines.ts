import type { ActiveTab } from '../../api/bills/tabsView';
import type { CartLine } from '../../order/cartLine';

/** A line of a bill as guests can pay it separately. */
export interface SplitLine {
  orderItemId: string;
  line: CartLine;
  /** "whole": it can't be divided. "locked": nobody can pay it by itself yet. */
  mode: 'locked' | 'whole' | 'units';
}

const NONE: ReadonlySet<string> = new Set();

/** What is left on the bill. `lines` are its lines as the cart has them; of some items nobody can have a part. */
export function splitSourcesOf(
  bill: ActiveTab,
  lines: readonly CartLine[],
  soldWhole: ReadonlySet<string> = NONE,
): SplitLine[] {
  const known = new Map(lines.map((line) => [line.id, line]));
  return bill.lines.flatMap((source) => {
    const line = known.get(source.id || source.local_id || source.batch_id);
    // What was taken off played time goes with it.
    const isPartOfOther = source.parent_order_item_id !== null || source.line_kind === 'time_adjust';
    if (!line || source.kitchen_state === 'cancelled' || isPartOfOther) return [];
    const isWhole = soldWhole.has(source.item_id) || !isDivisible(line, source.quantity);
    return {
      orderItemId: source.id,
      line,
      // The server hasn't named a line that waits in the queue.
      mode: source.id ? (isWhole ? 'whole' : 'units') : 'locked',
    };
  });
}

const isDivisible = (line: CartLine, quantity: string): boolean =>
  Number.isInteger(Number(quantity)) && !line.qtyUnitLabel && !line.lineAddOn;
