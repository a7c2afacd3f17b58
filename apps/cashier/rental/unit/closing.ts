import type { RentalConfig } from '@meradin/domain/rental/config';
import { autoStopAt, closesAt } from '@meradin/domain/rental/session/autoChanges';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { peekRentalOutlet } from '../../api/rental/rentalConfig';

/** When closing time ends the game of guests who start now; null where they may play on. */
export function closingOfStart(
  { outlets, categories }: RentalConfig,
  { outletId, categoryId, nowSec }: { outletId: string; categoryId: string; nowSec: number },
): number | null {
  const outlet = outlets.find(({ id }) => id === outletId);
  const isCutOff = categories.find(({ id }) => id === categoryId)?.cutoff_mode === 'auto_stop';
  return outlet?.hours && isCutOff ? autoStopAt(outlet.hours, nowSec, outlet.utc_offset_min) : null;
}

export function closingOf(session: RentalSession): number | null {
  const outlet = peekRentalOutlet(session.outlet_id);
  return closesAt(session, outlet?.hours ?? null);
}

/** Until when guests play who want to stay until then. */
export const playsUntil = (session: RentalSession, wanted: number): number =>
  Math.min(wanted, closingOf(session) ?? wanted);

/** What ends first the game of guests who start now: closing time, or whoever has booked the unit after them. */
export function endOfStart(nowSec: number, ...ends: (number | null)[]): number | null {
  const ahead = ends.filter((at) => at !== null && at > nowSec) as number[];
  return ahead.length > 0 ? Math.min(...ahead) : null;
}

/** What is left of some time until then. */
export const minutesBefore = (closing: number | null, nowSec: number, minutes: number): number =>
  closing === null ? minutes : Math.min(minutes, Math.ceil((closing - nowSec) / 60));
