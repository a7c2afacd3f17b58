import { businessToday, type OutletClock, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useOutlets, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useReportOutlet } from './OutletChoice';

/** Whose days and words the figures have; of all outlets together, those of the till's own. */
export function useShownOutlet(): Outlet | undefined {
  const own = useTillOutlet();
  const chosen = useReportOutlet();
  return useOutlets().find(({ id }) => id === chosen) ?? own;
}

export const useShownClock = (): OutletClock => outletClock(useShownOutlet());

/**
 * Where an outlet lies further east, or closes later, today may be another day than at the till. A report that stays
 * open over midnight moves on with it.
 */
export const useShownToday = (): string => businessToday(useMinuteNow(true), useShownClock());
