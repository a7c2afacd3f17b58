import type { RentalSession } from '../../api/rental/rentalBoard';
import { priceNow } from '../session/reading';

export interface UnbilledInfo {
  playedMin: number;
  /** What is charged at least; 0 where they have played longer. */
  minimumMin: number;
}

/** How long guests have played whose time stands on no bill; null where only the server can say it. */
export function unbilledInfo(session: RentalSession): UnbilledInfo | null {
  const { status, unbilled, stopped_at, record } = session;
  if (status !== 'stopped' || !unbilled || stopped_at === null) return null;
  try {
    const { activeSeconds, minimumApplied } = priceNow(session, stopped_at, false);
    return {
      playedMin: Math.floor(activeSeconds / 60),
      minimumMin: minimumApplied ? record.snapshot.rules.minimumMinutes : 0,
    };
  } catch {
    return null;
  }
}
