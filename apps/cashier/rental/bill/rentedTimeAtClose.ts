import { type RentedTime, readRentedTimeWith } from '../../shift/close/rentedTime';
import { unitCodeOf } from '../session/unitCode';
import { playingOnBill } from './playing';

/** Tells the close of a shift who still plays at the expense of an open bill. */
export const tellShiftOfRentals = (): void =>
  readRentedTimeWith((bill): RentedTime | null => {
    const { sessions, lines } = playingOnBill(bill.id);
    const isPlayed = bill.lines.some(
      ({ line_kind, kitchen_state }) => line_kind !== 'item' && kitchen_state !== 'cancelled',
    );
    if (sessions.length === 0 && !isPlayed) return null;
    const amount = lines.reduce(
      (sum, { price, taxAmountFixed = 0, timeServiceMinor = 0 }) =>
        sum + price + taxAmountFixed + timeServiceMinor,
      0,
    );
    return { units: sessions.map(({ table_id }) => unitCodeOf(table_id)).join(', '), amount };
  });
