import { rentalClockMinute } from '@meradin/domain/rental/clock/rentalClock';
import { rentalWindowLookup } from '@meradin/domain/rental/clock/windowLookup';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { paidHour } from '../board/paidHour';

/** Few guests play longer. */
const WITHIN_SEC = 6 * 3_600;

/** When guests who begin now start to pay something else for an hour, and what; null while they don't soon. */
export function nextBand(
  config: RentalConfig,
  tableId: string,
  nowSec: number,
  isMember: boolean,
): { at: number; perHour: number } | null {
  try {
    const snapshot = buildRentalSnapshot(config, tableId, nowSec);
    const { windows, utcOffsetMin, rules } = snapshot;
    // They keep the price of their start.
    if (rules.crossingMode === 'start') return null;
    const windowAt = rentalWindowLookup(snapshot, rules.midnightMode, nowSec);
    const priceAt = (at: number) => {
      const { pricePerHour, memberPricePerHour } = windowAt(at);
      return (isMember ? memberPricePerHour : null) ?? pricePerHour;
    };
    const minute = rentalClockMinute(nowSec, utcOffsetMin);
    // At midnight another weekday may begin, with prices of its own.
    const [at] = [0, ...windows.flatMap(({ startMin, endMin }) => [startMin, endMin])]
      .map((turn) => nowSec - (nowSec % 60) + ((turn - minute + 1_440) % 1_440) * 60)
      .filter((turn) => turn > nowSec && turn - nowSec <= WITHIN_SEC && priceAt(turn) !== priceAt(nowSec))
      .sort((a, b) => a - b);
    return at === undefined ? null : { at, perHour: paidHour(snapshot, priceAt(at)) };
  } catch {
    return null;
  }
}
