import type { Cart } from '../../cart/cart';

/**
 * Who sits down at the table that was picked, before anything is sent: the guests of the order, or others. Where only a
 * person can say it, the `name` of those they are asked about. `isKnown`: the table was kept for somebody, who is there
 * now. `moves`: it was said already that the guests of the order move.
 */
export function whoSits(
  { table, party, order, customer, customerName }: Cart,
  tableId: string,
  { isKnown, moves }: { isKnown: boolean; moves: boolean },
): 'same' | 'others' | { name: string } {
  if (!table || table.id === tableId || (moves && !isKnown)) return 'same';
  const name = customer?.name ?? customerName.trim();
  // Who hasn't ordered moves only where somebody says so.
  if (!party && (!name || order.length > 0)) return 'same';
  return isKnown || !name ? 'others' : { name: party?.name ?? name };
}
