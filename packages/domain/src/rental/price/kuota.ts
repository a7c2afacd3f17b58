import { mulDivFloor } from '../../money/mulDiv.ts';
import type { RentalMinuteKind, RentalPriceResult } from '../types.ts';
import type { Bill } from './billedMinutes.ts';
import { rentalKuotaLotInWindow } from './dayWindow.ts';
import type { PricedSession } from './normalise.ts';

/** Pays billed minutes from prepaid lots, lot by lot, and says what kind each minute became. */
export function applyKuota(
  session: PricedSession,
  bill: Bill,
): { kinds: RentalMinuteKind[]; used: RentalPriceResult['kuotaUsed'] } {
  const kinds = Array<RentalMinuteKind>(bill.minutes.length).fill('paid');
  const used: RentalPriceResult['kuotaUsed'] = [];
  for (const lot of session.kuota) {
    const inWindow = (at: number) => rentalKuotaLotInWindow(session.first, session.startedAt, at, lot);
    if (lot.crossing === 'unusable' && !bill.played.every(({ at }) => inWindow(at))) continue;
    let left = lot.minutesRemaining;
    for (const [index, { at, snap }] of bill.minutes.entries()) {
      if (left <= 0) break;
      if (kinds[index] !== 'paid' || session.snapshots[snap]?.kelasId !== lot.kelasId || !inWindow(at))
        continue;
      kinds[index] = 'kuota';
      left--;
    }
    const minutes = lot.minutesRemaining - left;
    if (minutes <= 0) continue;
    const value = rentalKuotaUseValue(lot.minutesRemaining, lot.valueRemaining, minutes);
    used.push({ lotId: lot.lotId, minutes, value });
  }
  return { kinds, used };
}

/** Rounded down, so that the last use of a lot takes exactly what its value still holds. */
export function rentalKuotaUseValue(
  minutesRemaining: number,
  valueRemaining: number,
  minutes: number,
): number {
  return minutes >= minutesRemaining
    ? valueRemaining
    : mulDivFloor(valueRemaining, minutes, minutesRemaining);
}
