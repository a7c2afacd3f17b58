import { hoursHeld } from '@meradin/domain/rental/prepaid/hoursHeld';
import type { RentalPriceResult } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { isLive } from '../session/reading';

/** What of a member's hours is being played on units already, and on which. */
export function hoursInUse(
  sessions: readonly RentalSession[],
  lots: readonly Pick<PrepaidLot, 'lot_id'>[],
  nowSec: number,
): { held: RentalPriceResult['kuotaUsed']; tableIds: string[] } {
  const own = new Set(lots.map(({ lot_id }) => lot_id));
  const uses = sessions
    .filter((session) => isLive(session) && session.record.kuota?.some(({ lotId }) => own.has(lotId)))
    .map(({ table_id, record }) => ({
      table_id,
      held: hoursHeld(record, nowSec).filter(({ lotId }) => own.has(lotId)),
    }))
    .filter(({ held }) => held.length > 0);
  return { held: uses.flatMap(({ held }) => held), tableIds: uses.map(({ table_id }) => table_id) };
}
