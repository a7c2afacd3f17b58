/*
 * Widens the given players by withCompanions, pairs each one's order with the overtime owed by
 * now, and leaves the adding up to ofPlayers.
 */
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { owedOvertime } from '../bill/overtime';
import { withCompanions } from '../session/openTable';
import type { BillDue } from './billDue';

/** What players owe together by now, taxes included. */
export const dueOfPlayers = (
  session: RentalSession,
  players: readonly OpenTablePlayer[],
  now: number,
  { ofPlayers }: Pick<BillDue, 'ofPlayers'>,
): number =>
  ofPlayers(
    withCompanions(session, players).map((player) => {
      // Tax is added here, so ofPlayers gets it within the overtime.
      const { net, tax } = owedOvertime(session, player, now);
      return { orderId: player.order_id, overtime: net + tax };
    }),
  );
