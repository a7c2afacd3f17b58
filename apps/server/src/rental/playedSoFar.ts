import { Refusal } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { floorTables } from '../tables/tables.ts';
import { priceAt } from './billTime.ts';
import { LIVE, type RentalSessionRow, rentalSessions } from './rows.ts';
import { mirrored, pricedOf, secondOf } from './session.ts';

/** Whose time a bill still has to take, and what that comes to if they stop at this moment. */
export function playedSoFar(db: Db, orderId: string, time: string): { units: string; amount: number } {
  const owing = db
    .list(rentalSessions, { order_id: orderId, status: [...LIVE, 'stopped'] })
    .filter(({ status, unbilled, mode }) => mode !== 'open_table' && (status !== 'stopped' || unbilled));
  const played = owing.map((session) => {
    const { stopped_at } = mirrored(db, pricedOf(db, session), secondOf(time));
    const at = Math.max(session.started_at, Math.min(secondOf(time), stopped_at ?? Infinity));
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
