import type { KitchenState } from '@meradin/wire/bills/bills';
import type { Db } from '../../core/store/store.ts';
import { isStanding } from '../lines.ts';
import { linesOfParty } from '../party.ts';
import { type OrderItemRow, orderItems, orders } from '../rows.ts';

/**
 * Guests who share a dish have a line each, and the kitchen follows one of them. The others are as far as that one.
 * `party` are the lines of all who sit together, whoever has paid.
 */
export function cookedTo(line: OrderItemRow, party: () => readonly OrderItemRow[]): KitchenState {
  if (!line.cut_parts || line.kitchen_state !== 'served') return line.kitchen_state;
  const followed = sharesOf(line, party()).find(({ kitchen_state }) => kitchen_state !== 'served');
  return followed?.kitchen_state ?? 'served';
}

/**
 * Before a share is given up: whether the dish is cooked all the same, since others have theirs of it. `isGone` are those
 * that go with it.
 */
export function isStillShared(
  db: Db,
  line: OrderItemRow,
  isGone: (other: OrderItemRow) => boolean = ({ id }) => id === line.id,
): boolean {
  if (!line.cut_parts) return false;
  const next = sharesOf(line, linesOfParty(db, db.get(orders, line.order_id))).find(
    (other) => !isGone(other) && !other.not_made && db.get(orders, other.order_id).status !== 'voided',
  );
  if (!next) return false;
  const { kitchen_state, state_changed_at, ready_at } = db.get(orderItems, line.id);
  if (kitchen_state !== 'served') {
    // The kitchen goes on with the next one.
    db.update(orderItems, next.id, { kitchen_state, state_changed_at, ready_at });
    db.update(orderItems, line.id, { kitchen_state: 'served' });
  }
  return true;
}

const sharesOf = ({ stock_line_id }: OrderItemRow, party: readonly OrderItemRow[]): OrderItemRow[] =>
  party.filter((other) => other.cut_parts && other.stock_line_id === stock_line_id && isStanding(other));
