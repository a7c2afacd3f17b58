import { ticketOvertime } from '@meradin/domain/rental/bill/ticketsAt';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { isLocalOrderId } from '../../api/write/clientEventId';
import { playerTicketsGross, withCompanions } from '../session/openTable';
import type { BillDue } from './billDue';

/** What players owe together by now, taxes included. */
export const dueOfPlayers = (
  session: RentalSession,
  players: readonly OpenTablePlayer[],
  now: number,
  { ofPlayers }: Pick<BillDue, 'ofPlayers'>,
): number =>
  ofPlayers(
    withCompanions(session, players).map(({ order_id: orderId, tickets = [] }) => ({
      orderId,
      overtime: overtimeOf(tickets, session.record, now),
      // A bill that waits here has no lines yet for what was bought at the start.
      unsent: isLocalOrderId(resolveOrderId(orderId))
        ? (playerTicketsGross(tickets, session.record.snapshot) ?? 0)
        : 0,
    })),
  );

function overtimeOf(
  tickets: NonNullable<OpenTablePlayer['tickets']>,
  record: RentalSession['record'],
  now: number,
): number {
  if (tickets.length === 0) return 0;
  try {
    const { net, tax } = ticketOvertime(tickets, record, now);
    return net + tax;
  } catch {
    // Only the server can say it.
    return 0;
  }
}
