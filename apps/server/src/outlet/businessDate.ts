import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { openDayAt, openDaysOf } from '@meradin/domain/schedule/openDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** The day that an outlet's books count a moment to: it may close long after midnight. */
export const businessDate = (outlet: Outlet | undefined, at: string | number | Date): string =>
  businessToday(new Date(at), outletClock(outlet));

/** When that day began. */
export const dayBegan = (outlet: Outlet, at: string): string =>
  businessDayStart(businessDate(outlet, at), outletClock(outlet)).toISOString();

/** The last moment of such a day: whoever comes in the evening still has what is good until then. */
export const endOfDay = (outlet: Outlet, day: string): string =>
  new Date(businessDayStart(addDays(day, 1), outletClock(outlet)).getTime() - 1).toISOString();

/** The day on which somebody works, is expected or has come: it lasts until the outlet has closed. */
export const openDate = (outlet: Outlet, at: string | number | Date): string =>
  openDayAt(openDaysOf(outlet), new Date(at).getTime());
