import { doubtedFrom, longPlayHours } from '@meradin/domain/rental/session/longPlay';
import type { Db } from '../core/store/store.ts';
import { lastStops } from './board.ts';
import { rentalOutlets } from './configRows.ts';
import { LIVE, rentalSessions } from './rows.ts';
import { mirrored, pricedOf, secondOf } from './session.ts';

/**
 * Until when an outlet has guests at its units: those who stopped last, or those who play on for as long as the board
 * believes it. A unit that nobody stopped doesn't play for days. Null where nobody has played for a day.
 */
export function playsUntil(db: Db, outlet_id: string, now: string): number | null {
  const hours = longPlayHours(db.find(rentalOutlets, outlet_id)?.settings);
  const ends = db.list(rentalSessions, { outlet_id, status: LIVE }).map((row) => {
    const { record, stopped_at, alarm_at } = mirrored(db, pricedOf(db, row), secondOf(now));
    if (stopped_at !== null) return stopped_at;
    const seen = record.events?.findLast(({ type }) => type === 'still_playing_confirmed')?.at;
    return doubtedFrom(seen ?? row.started_at, alarm_at, hours);
  });
  const [last] = lastStops(db, outlet_id, secondOf(now));
  if (last) ends.push(last.at);
  return ends.length > 0 ? Math.max(...ends) : null;
}
