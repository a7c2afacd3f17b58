import type { RentalConfig, RentalKuotaProduct } from '@meradin/domain/rental/config';
import { rentalKuotaLotInWindow } from '@meradin/domain/rental/price/dayWindow';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';

type Hours = Pick<RentalKuotaProduct, 'kelas_id' | 'window_days' | 'window_start_min' | 'window_end_min'>;

/** Whether prepaid hours pay for guests who start on a unit now. */
export function countsNow(config: RentalConfig, tableId: string, nowSec: number): (hours: Hours) => boolean {
  try {
    const snapshot = buildRentalSnapshot(config, tableId, nowSec);
    return ({ kelas_id, window_days, window_start_min = 0, window_end_min = 0 }) =>
      kelas_id === snapshot.kelasId &&
      rentalKuotaLotInWindow(snapshot, nowSec, nowSec, {
        windowDays: window_days,
        windowStartMin: window_start_min,
        windowEndMin: window_end_min,
      });
  } catch {
    return () => false;
  }
}
