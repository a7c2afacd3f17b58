import { findActiveTab } from '../../api/bills/tabsCache';
import { getPairing } from '../../api/device/pairing';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { isOpenTable } from '../session/openTable';
import { isLive } from '../session/reading';
import { getRentalView, rentalNow } from '../session/rentalStore';
import { closeOpenTable } from '../session/rentalWrites';

/**
 * Once the last players have paid whose tickets have run out, nobody has to close their table. The server does that by
 * itself, but not for payments that it hears of later.
 */
export async function freeTableOf(paidOrderId: string | null): Promise<void> {
  const outletId = getPairing()?.outletId;
  if (!outletId || !paidOrderId) return;
  const [now, paid] = [rentalNow(outletId), resolveOrderId(paidOrderId)];
  for (const session of getRentalView(outletId).sessions) {
    const players = session.players.filter(({ status }) => status === 'playing');
    const isTheirs = players.some(({ order_id }) => resolveOrderId(order_id) === paid);
    // Who has only ordered something by phone has no time that could run out.
    const playing = players.filter(
      ({ ticket_count, order_id }) => ticket_count > 0 || findActiveTab(order_id),
    );
    const haveLeft = playing.every(
      ({ order_id, ticket_end_at: end }) => end !== null && end <= now && !findActiveTab(order_id),
    );
    if (isOpenTable(session) && isLive(session) && isTheirs && playing.length > 0 && haveLeft)
      await closeOpenTable(session.id, now);
  }
}
