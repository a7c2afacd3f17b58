import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { businessDayShiftMs, type OutletClock, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { peekCachedOutlets } from '../api/outlet/outlets';

/**
 * An offer begins and ends at one moment, whoever looks at it: that of the outlet whose day ends last, among those that
 * give it. Of no outlets, all do.
 */
export function offerClock(outletIds: readonly string[]): OutletClock {
  const clocks = (peekCachedOutlets() ?? [])
    .filter(({ id, archived_at }) => (outletIds.length > 0 ? outletIds.includes(id) : !archived_at))
    .map(outletClock);
  return clocks.sort((one, other) => businessDayShiftMs(one) - businessDayShiftMs(other))[0] ?? outletClock();
}

export const clockOfOffer = ({ conditions }: Pick<Promotion, 'conditions'>): OutletClock =>
  offerClock(readConditions(conditions).outletIds);
