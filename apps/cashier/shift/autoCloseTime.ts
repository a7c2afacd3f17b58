import { autoCloseAt } from '@meradin/domain/shift/autoClose';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { peekCachedRentalConfig } from '../api/rental/rentalConfig';
import { fmtWall } from '../kit/format/clock';

/** Units may be rented out for longer than the outlet is open. */
export const withRentalHours = (outlet: Outlet) => ({
  ...outlet,
  rental_hours: peekCachedRentalConfig()?.outlets.find(({ id }) => id === outlet.id)?.hours,
});

/** When a shift that was opened then ends by itself, by the clock of its outlet; null where it stays open. */
export function autoCloseTime(openedAt: string, outlet: Outlet, locale: string): string | null {
  const due = autoCloseAt(openedAt, withRentalHours(outlet));
  return due && fmtWall(Date.parse(due), outletUtcOffsetMin(outlet.id), locale);
}
