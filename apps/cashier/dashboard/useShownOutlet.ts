import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useOutlets, useTillOutlet } from '../api/outlet/useTillOutlet';
import { useReportOutlet } from '../reports/sales/OutletChoice';

/** Whose days and words the figures have; of all outlets together, those of the till's own. */
export function useShownOutlet(): Outlet | undefined {
  const own = useTillOutlet();
  const chosen = useReportOutlet();
  return useOutlets().find(({ id }) => id === chosen) ?? own;
}
