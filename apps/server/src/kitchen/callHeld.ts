import { randomUUID } from 'node:crypto';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { changeDish, wholeDishes } from '../bills/split/sharedDish.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { leftToMake } from './leftToMake.ts';
import { sendToKitchen } from './sendToKitchen.ts';

/**
 * Brings what was held back to the kitchen: its course was called, it is paid, or a cashier doesn't wait for that. False
 * when nothing is left of it to make.
 */
export function callHeld(
  call: Telling & Pick<BusinessCall, 'saidAt'>,
  { outlet_id }: OrderRow,
  lines: readonly OrderItemRow[],
  /** Missing where no till has printed it already. */
  onPaper?: { isOld: boolean },
): boolean {
  const { db, saidAt } = call;
  const held = wholeDishes(
    db,
    lines.filter(({ kitchen_state }) => kitchen_state === 'held'),
  ).filter((dish) => leftToMake(dish) > 0);
  if (held.length === 0) return false;
  const outlet = db.get(outlets, outlet_id);
  const toDisplay = outlet.uses_kds && !onPaper?.isOld;
  const called = held.map((dish) =>
    changeDish(db, dish, {
      kitchen_state: toDisplay ? 'pending' : 'served',
      called_at: saidAt,
      ...(onPaper && { on_paper: true }),
    }),
  );
  if (!onPaper) sendToKitchen(call, { outlet, lines: called, round: randomUUID() });
  return true;
}
