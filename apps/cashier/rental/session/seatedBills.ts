import type { ActiveTab } from '../../api/bills/tabsView';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { RentalBoardView } from './mergeBoard';

/**
 * By unit: the open bill of guests who sit there and don't play. They wait for their game, or only eat; whoever starts
 * theirs goes on with it.
 */
export function seatedBills(
  bills: readonly ActiveTab[],
  { sessions, leftBills }: Pick<RentalBoardView, 'sessions' | 'leftBills'>,
): ReadonlyMap<string, ActiveTab> {
  const played = new Set(
    [
      ...[...leftBills.values()].map(({ orderId }) => orderId),
      ...sessions.flatMap(({ order_id, players }) => [order_id, ...players.map((each) => each.order_id)]),
    ].map((id) => id && resolveOrderId(id)),
  );
  const seated = new Map<string, ActiveTab>();
  for (const bill of bills) {
    const { id, table_id, lines } = bill;
    if (!table_id || seated.has(table_id) || played.has(resolveOrderId(id))) continue;
    // Of players who have left their table, and not paid.
    const hasTime = lines.some(
      ({ line_kind = 'item', kitchen_state }) => line_kind !== 'item' && kitchen_state !== 'cancelled',
    );
    if (!hasTime) seated.set(table_id, bill);
  }
  return seated;
}
