/*
 * English explanations for refused actions on bookings, deposits, table reservations and the
 * waiting list. The error code selects the sentence, and the sentence mostly tells the cashier
 * what to do next: reload, choose another time, or go to another page. Codes that start with
 * serviceBooking concern booked services, while the later ones concern tables and guests who are
 * seated or waiting.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Some messages hold placeholders although their keys lack the Tpl ending used elsewhere, so the
 * caller must pass values for them: {name} in serviceBookingCreditOfOther, and {name} with {code}
 * in guestsSeated. The two replay mismatches give different advice. For a service booking the
 * cashier reloads, whereas for a reservation the earlier time or table is what stays saved and is
 * changed in the list. depositTermsChanged covers a limit that passed while the cashier was
 * deciding, so the refund shown before may no longer hold and has to be looked at again.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.depositUndecided': 'The guest has paid a deposit. Choose first whether it goes back.',
  'error.code.depositTermsChanged': 'The time limit has passed meanwhile. Check again what they get back.',
  'error.code.bookingTooFar': 'That date is too far away. Check the year.',
  'error.code.serviceBookingSlotTaken': 'This time was just taken. Choose another.',
  'error.code.serviceBookingReplayMismatch': 'This booking was saved with other details. Reload first.',
  'error.code.serviceBookingAlreadyArrived': 'The guest is already marked as arrived.',
  'error.code.serviceBookingStatusInvalid': 'This booking’s status has changed. Reload first.',
  'error.code.serviceBookingDpPending': 'This booking’s deposit is still waiting to be paid.',
  'error.code.serviceBookingDpAlreadySettled': 'This booking’s deposit has already been settled.',
  'error.code.serviceBookingCreditOfOther':
    'This deposit belongs to a {name} with another number. Use the same number, or leave the deposit.',
  'error.code.serviceBookingDpCashierOnly': 'Deposits can only be taken at the till.',
  'error.code.serviceBookingDpPaidInFull': 'This booking is already paid in full.',
  'error.code.serviceBookingAlreadyPaid': 'Already paid at another till. Delete this order from yours.',
  'error.code.serviceBookingSettleNeedsShift': 'Open a shift before recording a deposit.',
  'error.code.serviceBookingLinkUndoExpired': 'It’s too late to undo this change.',
  'error.code.serviceBookingNotFound': 'This booking can’t be found.',
  'error.code.serviceBookingSettingsInvalid': 'The booking settings aren’t right. Please check again.',
  'error.code.serviceBookingSettingsChanged': 'The booking settings were just changed. Reload first.',
  'error.code.serviceBookingModuleOff': 'Bookings aren’t switched on at this outlet.',
  'error.code.serviceBookingInvalid': 'Something in the booking isn’t right.',
  'error.code.serviceBookingAddOnInvalid': 'The chosen add-on doesn’t fit the service.',
  'error.code.serviceBookingPhoneInvalid': 'The guest’s phone number isn’t right.',
  'error.code.serviceBookingBlockNotAllowed': 'This time can’t be blocked.',
  'error.code.serviceBookingUseBookingRoute': 'Please change this on the bookings page.',
  'error.code.serviceBookingHoldExpired': 'The held time has run out. Choose again.',
  'error.code.serviceBookingBooksIncomplete': 'This booking’s records aren’t complete yet. Try again later.',
  'error.code.serviceBookingGuardUnavailable':
    "The schedule can't be checked right now. Try again in a moment.",
  'error.code.serviceBookingNoShowTooEarly': 'Too early. Wait until the booked time has passed.',
  'error.code.serviceBookingStaffNotWorking': 'This person isn’t working at that time.',
  'error.code.tableReserved': 'That table is promised to others for the same hours.',
  'error.code.reservationTimePassed': 'That hour has passed.',
  'error.code.reservationNotOpen': 'This reservation was changed on another device.',
  'error.code.reservationNotSeated': 'These guests aren’t seated.',
  'error.code.bookingReplayMismatch':
    'This reservation is already saved with the earlier time or table. Change it in the list.',
  'error.code.guestsSeated': '{name} already sits at table {code}.',
  'error.code.waitlistNotWaiting': 'These guests are no longer waiting.',
};
