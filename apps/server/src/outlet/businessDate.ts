import { businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** The day that an outlet counts a moment to: it may close long after midnight. */
export const businessDate = (outlet: Outlet | undefined, at: string): string =>
  businessToday(Date.parse(at), outletClock(outlet));

/** When that day began. */
export const dayBegan = (outlet: Outlet, at: string): string =>
  businessDayStart(businessDate(outlet, at), outletClock(outlet)).toISOString();
