import { localMidnight, MINUTE_MS, serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Db } from '../core/store/store.ts';
import { rowAt } from '../core/then.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { hoursBy, hoursOf } from './bookingSettings.ts';
import { type BookingRow, bookingSettings } from './rows.ts';

/**
 * Whether a customer would stand before a closed door: the outlet was open at their hour when it was agreed on, and isn't
 * any more. Whoever was told to come outside of the hours is let in.
 */
export function isClosedSince(db: Db, outlet: Outlet, booking: BookingRow): boolean {
  const { starts_at, moved_at, rules_of, created_at } = booking;
  const date = openDate(outlet, starts_at);
  const minute = (Date.parse(starts_at) - localMidnight(date, utcOffsetOf(outlet))) / MINUTE_MS;
  const isOpen = ({ days, fallback }: ReturnType<typeof hoursOf>) => {
    const hours = serviceBookingDayWindow(date, days, fallback);
    return hours !== null && hours.open <= minute && minute < hours.close;
  };
  if (isOpen(hoursOf(db, outlet))) return false;
  const agreedAt = moved_at ?? rules_of ?? created_at;
  const then = rowAt(db, outlets, outlet.id, agreedAt) ?? outlet;
  return isOpen(hoursBy(then, rowAt(db, bookingSettings, outlet.id, agreedAt)?.days));
}
