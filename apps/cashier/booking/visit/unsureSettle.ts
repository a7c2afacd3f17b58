import type { CancelChoice } from '@meradin/domain/booking/cancelChoices';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { createStore, useStore } from '../../platform/createStore';

/** What was decided about a customer's money, as it stood then, while nobody knows whether the server has done it. */
export interface UnsureSettle {
  eventId: string;
  booking: ServiceBooking;
  choice: CancelChoice;
}

/** Outlives the paper: the schedule may say already that the money went back, and somebody still has to hand it over. */
const unsure = createStore<readonly UnsureSettle[]>([]);

export const useUnsureSettles = () => useStore(unsure);

export function keepUnsure(bookingId: string, settle: UnsureSettle | null): void {
  unsure.set((now) => {
    const others = now.filter(({ booking }) => booking.id !== bookingId);
    if (!settle && others.length === now.length) return now;
    return settle ? [...others, settle] : others;
  });
}
