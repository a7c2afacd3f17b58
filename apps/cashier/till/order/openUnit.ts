import { getCart } from '../../cart/cartStore';
import { sessionsOnBill } from '../../rental/bill/playing';
import { openUnitPage, type UnitPage } from '../../rental/unit/unitPage';
import { openSheet } from '../sheets';

/** Opens the unit on which the guests of the order play. */
export function openUnit(tableId: string, page?: UnitPage, draft?: object): void {
  if (page) openUnitPage(tableId, page, draft);
  openSheet({ kind: 'unit', tableId, page });
}

/** Whoever plays takes the clock along. Answers false where nobody plays, and only the bill has to move. */
export function moveUnitOfOrder(): boolean {
  const { orderId, table } = getCart();
  const playing = sessionsOnBill(orderId).filter(({ status }) => status !== 'conflicted');
  // Who has eaten elsewhere plays on while their bill follows them.
  const session = table ? playing.find(({ table_id }) => table_id === table.id) : playing[0];
  if (session) openUnit(session.table_id, 'move');
  return session !== undefined;
}
