/*
 * Gives the bills a reader that is asked about one bill at a time. It names the units still
 * playing with the time each has played, and passes on the lines that their play would add.
 */
import type { RentalSession } from '../../api/rental/rentalBoard';
import { type RentedTime, readRentedTimeWith } from '../../bills/rentedTime';
import { clockParts } from '../board/clockText';
import { sessionNow } from '../board/sessionAlarm';
import { priceInPlay } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import { playingOnBill } from './playing';

/** Tells who still plays at the expense of an open bill, and what time it has to take. */
export const tellOfRentals = (): void =>
  readRentedTimeWith((bill): RentedTime | null => {
    const { sessions, unbilled, lines } = playingOnBill(bill.id);
    const isPlayed = bill.lines.some(
      ({ line_kind, kitchen_state }) => line_kind !== 'item' && kitchen_state !== 'cancelled',
    );
    // A bill whose play has ended and is billed still gets an answer, with empty `units`; null
    // means that it has nothing to do with rentals.
    if (sessions.length + unbilled.length === 0 && !isPlayed) return null;
    const unitOf = (session: RentalSession) => {
      const { activeSeconds } = priceInPlay(session, sessionNow(session, rentalNow(session.outlet_id)));
      return `${unitCodeOf(session.table_id)} ${clockParts(activeSeconds).main}`;
    };
    return { units: sessions.map(unitOf).join(', '), lines };
  });
