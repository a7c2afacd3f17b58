import {
  businessDayShiftMs,
  type ClockedOutlet,
  type OutletClock,
  outletClock,
} from '../schedule/businessDay.ts';

export interface GivingOutlet extends ClockedOutlet {
  id: string;
  archived_at?: string | null | undefined;
}

/**
 * An offer begins and ends at one moment, whoever looks at it: that of the outlet whose day ends last, among those that
 * give it. Of no outlets, all do.
 */
export function offerClock(outlets: readonly GivingOutlet[], givenBy: readonly string[]): OutletClock {
  const clocks = outlets
    .filter(({ id, archived_at }) => (givenBy.length > 0 ? givenBy.includes(id) : !archived_at))
    .map(outletClock);
  return clocks.sort((one, other) => businessDayShiftMs(one) - businessDayShiftMs(other))[0] ?? outletClock();
}
