import { BOOKING_AHEAD_SEC } from '@meradin/domain/rental/session/bookingAhead';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { getRentalView, rentalNow } from './rentalStore';

export interface BookingAhead {
  name: string;
  at: number;
  /** They are here already, and wait for it. */
  seated: boolean;
  /** By then the unit has to be free: it is cleaned before they come. */
  until: number;
}

/** The next guests who have booked a unit on which somebody plays, or is about to. */
export function bookingAhead(outletId: string, tableId: string): BookingAhead | null {
  const booking = getRentalView(outletId).bookingByTable.get(tableId);
  if (!booking || booking.at - rentalNow(outletId) > BOOKING_AHEAD_SEC) return null;
  const outlet = peekCachedRentalConfig()?.outlets.find(({ id }) => id === outletId);
  const buffer = Math.max(0, Number(outlet?.settings['cleaning_buffer_min']) || 0);
  const { name, at, seated } = booking;
  return { name, at, seated, until: at - buffer * 60 };
}
