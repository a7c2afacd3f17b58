import type { PlayerTime } from '@meradin/domain/rental/bill/ticketsAt';
import type { BillRentalOvertime } from '@meradin/wire/rental/rentalSessions';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { billOvertime, overtimeAt, overtimeOf, owedFor } from './billTime.ts';
import { rentalPlayers } from './rows.ts';
import { anySession, secondOf, serverSecond } from './session.ts';

/** A player is about to pay. What comes out of a till's queue, they have paid by that till's price, and are gone. */
export function takeOvertime(call: BusinessCall, sessionId: string, body: BillRentalOvertime): void {
  const { db, now, isFromQueue } = call;
  const player = db.get(rentalPlayers, body.player_id);
  // Another till may have seated them elsewhere since.
  if (player.session_id !== sessionId && !isFromQueue) refuse(404, 'not_found');
  const session = anySession(call, player.session_id);
  if (!isFromQueue) {
    const billed = {
      eventId: body.client_event_id,
      at: Math.min(secondOf(now), session.stopped_at ?? Infinity),
    };
    if (player.status === 'playing') billOvertime(call, session, player, billed);
    return;
  }

  const at = serverSecond(call, session, body.billed_at_device, body.device_sent_at);
  const worked = overtimeAt(db, session, player, at);
  const charged = body.charged ?? worked;
  const isBilled = player.status !== 'voided' && isOpen(db.get(orders, player.order_id));
  if (isBilled) billOvertime(call, session, player, { eventId: body.client_event_id, at }, charged);
  // Whoever has closed the bill meanwhile may have asked for it as well.
  const standing = () => overtimeOf(db, session.id, player).map(({ id }) => id);
  const [declared, worked_out] = [totalOf(charged), isBilled ? totalOf(worked) : owedFor(db, standing())];
  if (declared === worked_out) return;
  recordAudit(db, {
    event_type: 'rental_price_differs',
    order_id: player.order_id,
    details: { session_id: session.id, declared, worked_out },
  });
}

const totalOf = ({ net, tax }: PlayerTime) => net + tax;
