import type { RentalSession } from '../../api/rental/rentalBoard';
import { sessionNow } from '../board/sessionAlarm';
import { priceNow } from '../session/reading';

/** Minutes that a member still has when the play ends now; null where none pay for it. */
export function prepaidLeft(session: RentalSession, nowSec: number): number | null {
  const { kuota = [] } = session.record;
  const had = kuota.reduce((sum, { minutesRemaining }) => sum + minutesRemaining, 0);
  if (had === 0) return null;
  try {
    const { kuotaUsed } = priceNow(session, sessionNow(session, nowSec), true);
    return had - kuotaUsed.reduce((sum, { minutes }) => sum + minutes, 0);
  } catch {
    return null;
  }
}
