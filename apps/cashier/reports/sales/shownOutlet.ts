import { businessToday, type OutletClock, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { clockNow } from '../../api/http/serverClock';
import { useOutlets, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useReportOutlet } from './OutletChoice';

/** Whose days and words the figures have; of all outlets together, those of the till's own. */
export function useShownOutlet(): Outlet | undefined {
  const own = useTillOutlet();
  const chosen = useReportOutlet();
  return useOutlets().find(({ id }) => id === chosen) ?? own;
}

export const useShownClock = (): OutletClock => outletClock(useShownOutlet());

/** Where an outlet lies further east, or closes later, today may be another day than at the till. */
export const useShownToday = (): string => businessToday(clockNow(), useShownClock());
