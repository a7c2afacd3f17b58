import { Refusal } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { floorTables } from '../tables/tables.ts';
import { priceAt } from './billTime.ts';
import { playingOn } from './onBill.ts';
import type { RentalSessionRow } from './rows.ts';
import { secondOf } from './session.ts';

/** Who plays at the expense of a bill, and what that comes to if they stop at this moment. */
export function playedSoFar(db: Db, orderId: string, time: string): { units: string; amount: number } {
  const played = playingOn(db, orderId).map((session) => {
    const at = Math.max(session.started_at, secondOf(time));
    const price = priceOf(db, session, at);
    const minutes = Math.floor(price.activeSeconds / 60);
    const clock = `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;
    return { unit: `${db.get(floorTables, session.table_id).code} ${clock}`, amount: price.timeTotal };
  });
  return {
    units: played.map(({ unit }) => unit).join(', '),
    amount: played.reduce((sum, { amount }) => sum + amount, 0),
  };
}

/** Terms that no rule can read must not keep a shift from closing. */
function priceOf(db: Db, session: RentalSessionRow, at: number) {
  try {
    return priceAt(db, session, at);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return { activeSeconds: at - session.started_at, timeTotal: 0 };
  }
}
