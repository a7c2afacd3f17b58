import { staysUntil } from '@meradin/domain/rental/session/chosenEnd';
import { clockNow } from '../api/http/serverClock';
import { peekCachedRentalBoard } from '../api/rental/rentalBoard';
import { cleaningMinutesOf } from '../api/rental/rentalConfig';

const PLAYING: ReadonlySet<string> = new Set(['running', 'paused', 'conflicted']);

/**
 * Until when others have a unit by what they have paid or chosen to play, where that touches the given hour. They may leave
 * early, so nobody is kept from booking it.
 */
export function playedAt(outletId: string, tableId: string, at: number): number | null {
  const now = clockNow() / 1000;
  const ends = (peekCachedRentalBoard(outletId)?.sessions ?? [])
    .filter(({ table_id, status }) => table_id === tableId && PLAYING.has(status))
    .map((session) => (staysUntil(session, now) ?? 0) * 1000);
  const end = Math.max(0, ...ends);
  return end > 0 && end + cleaningMinutesOf(outletId) * 60_000 > at ? end : null;
}
