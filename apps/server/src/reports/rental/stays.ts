import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { lookUpBy } from '../../core/store/lookUp.ts';
import type { Db } from '../../core/store/store.ts';
import { rentalEvents } from '../../rental/rows.ts';
import type { Played } from './played.ts';

/** What was played on one unit. Whoever moves on the way has played on several. */
export interface Stay extends Omit<Played, 'id'> {
  session_id: string;
  /** Of the whole game. */
  share: number;
}

/** Moves that an earlier version wrote down don't say from where: their game counts for its last unit. */
export function staysOf(db: Db, games: readonly Played[]): Stay[] {
  const eventsOf = lookUpBy(db, rentalEvents, 'session_id', games, ({ id }) => id);
  return games.flatMap(({ id: session_id, ...game }) => {
    const moves = eventsOf(session_id)
      .filter(({ type, payload }) => type === 'moved' && typeof payload?.['from_table_id'] === 'string')
      .sort((a, b) => a.at - b.at);
    const units = [...moves.map(({ payload }) => String(payload!['from_table_id'])), game.table_id];
    const times = [game.started_at, ...moves.map(({ at }) => at), game.stopped_at];
    const seconds = units.map((_, at) => Math.max(0, times[at + 1]! - times[at]!));
    const minutes = largestRemainder(game.minutes, seconds);
    const discounts = largestRemainder(game.discount, seconds);
    const whole = seconds.reduce((sum, each) => sum + each, 0);
    const isMoved = units.length > 1 && whole > 0;
    return units.map((table_id, at) => ({
      ...game,
      session_id,
      table_id,
      started_at: times[at]!,
      stopped_at: times[at + 1]!,
      // Past what they had paid for, they played where they were last.
      overtime: at === units.length - 1 ? game.overtime : 0,
      minutes: isMoved ? minutes[at]! : game.minutes,
      discount: isMoved ? discounts[at]! : game.discount,
      share: isMoved ? seconds[at]! / whole : 1,
    }));
  });
}
