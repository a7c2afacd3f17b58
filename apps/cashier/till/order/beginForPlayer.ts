import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { getCart } from '../../cart/cartStore';
import { unitCodeOf } from '../../rental/session/unitCode';
import { swapTo } from '../../submit/swapTo';

/** The order of a player who has paid, on a bill of their own. Answers whether something had to be put aside for it. */
export function beginForPlayer(
  { outlet_id, table_id }: RentalSession,
  { id, label }: OpenTablePlayer,
): boolean {
  const { orderId, player } = getCart();
  // They had something tapped in already.
  if (orderId === null && player && resolveOrderId(player.id) === resolveOrderId(id)) return false;
  return swapTo(outlet_id, {
    orderType: 'dinein',
    table: { id: table_id, code: unitCodeOf(table_id) },
    party: null,
    player: { id, label, tableId: table_id },
    customerName: label,
  });
}
