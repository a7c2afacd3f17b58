import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { peekBooking } from '../../api/booking/bookings';

/** Also one of another day than those that are shown. */
export const bookingOf = (day: ShownDay, outletId: string, id: string): ShownBooking | undefined =>
  day.bookings.find((each) => each.id === id) ?? peekBooking(outletId, id);
