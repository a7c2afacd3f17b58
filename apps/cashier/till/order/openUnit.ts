import { findActiveTab } from '../../api/bills/tabsCache';
import { getCart } from '../../cart/cartStore';
import { playersOnBill } from '../../rental/bill/overtime';
import { sessionsOnBill } from '../../rental/bill/playing';
import { isLive } from '../../rental/session/reading';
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
  return session !== undefined || movePlayerOfOrder();
}

/** Whoever plays by ticket leaves the game with their bill, or goes on elsewhere. */
function movePlayerOfOrder(): boolean {
  const { orderId, table } = getCart();
  const [first, ...others] = orderId ? playersOnBill(orderId) : [];
  // Who has paid for their time plays on while a tea goes elsewhere.
  const hasTicket = findActiveTab(orderId ?? '')?.lines.some(
    ({ line_kind, kitchen_state }) => line_kind === 'time' && kitchen_state !== 'cancelled',
  );
  const isPlaying = first && isLive(first.session) && hasTicket;
  if (!isPlaying || others.length > 0 || first.session.table_id !== table?.id) return false;
  const { id, label } = first.player;
  openUnit(table.id, 'movePlayer', { player: { id, label } });
  return true;
}
