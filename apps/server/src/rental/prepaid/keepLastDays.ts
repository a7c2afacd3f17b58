import { rentalDayClockOf } from '@meradin/domain/rental/clock/businessDay';
import type { RentalOutlet } from '@meradin/domain/rental/config';
import { rentalKuotaEndOf, rentalKuotaLastDay } from '@meradin/domain/rental/prepaid/expiry';
import type { Db } from '../../core/store/store.ts';
import { prepaidLots } from './rows.ts';

/** Hours that are good until the 31st are so until its night is over, also once that ends at another time. */
export function keepLastDays(db: Db, before: RentalOutlet, after: RentalOutlet): void {
  const [was, is] = [rentalDayClockOf(before), rentalDayClockOf(after)];
  const lots = db.where(prepaidLots, 'outlet_id = :outlet AND expires_at IS NOT NULL', { outlet: after.id });
  for (const { id, expires_at } of lots) {
    const end = rentalKuotaEndOf(is, rentalKuotaLastDay(was, expires_at!));
    if (end !== expires_at) db.update(prepaidLots, id, { expires_at: end });
  }
}
