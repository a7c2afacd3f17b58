/** Guests who come later than in so many seconds concern nobody who plays now. */
export const BOOKING_AHEAD_SEC = 12 * 3_600;
