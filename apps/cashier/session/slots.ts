import { forgetPendingBookingsOf, pendingBookingCount } from '../api/booking/paidBookings';

/**
 * What other subjects do when someone signs in or leaves. They put their functions here at start-up; until then
 * nothing happens.
 */
export const slots = {
  // Unsent work that lies outside the outbox
  pendingBookingCount,
  forgetPendingBookingsOf,

  /** Drops the attendance photo that waits on the screen for somebody to confirm it. */
  dismissHeldAttempt: (): void => {},
  /** Takes the till back from the guests of a table without asking for a PIN. */
  abandonModeMeja: (): void => {},
};
