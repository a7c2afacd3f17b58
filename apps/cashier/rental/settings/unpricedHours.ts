import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalConfigGaps } from '@meradin/domain/rental/setup/configGaps';

/** How many open hours of an outlet have no price, in whole hours. */
export function unpricedHours(config: RentalConfig, outletId: string): number {
  const gaps = rentalConfigGaps(config)
    .filter((each) => each.outletId === outletId)
    .flatMap((each) => each.gaps);
  return Math.ceil(gaps.reduce((sum, gap) => sum + gap.toMin - gap.fromMin, 0) / 60);
}
