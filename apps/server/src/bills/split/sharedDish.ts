import type { KitchenState } from '@meradin/wire/bills/bills';
import { isStanding } from '../lines.ts';
import type { OrderItemRow } from '../rows.ts';

/**
 * Guests who share a dish have a line each, and the kitchen follows one of them. The others are as far as that one.
 * `party` are the lines of all who sit together, whoever has paid.
 */
export function cookedTo(line: OrderItemRow, party: () => readonly OrderItemRow[]): KitchenState {
  if (!line.cut_parts || line.kitchen_state !== 'served') return line.kitchen_state;
  const shares = party().filter(
    (other) => other.cut_parts && other.stock_line_id === line.stock_line_id && isStanding(other),
  );
  return shares.find(({ kitchen_state }) => kitchen_state !== 'served')?.kitchen_state ?? 'served';
}
