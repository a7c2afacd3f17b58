import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { overtimeOf, withCompanions } from '../session/openTable';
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
      const { net, tax } = overtimeOf(session, player, now);
      return { orderId: player.order_id, overtime: net + tax };
    }),
  );
