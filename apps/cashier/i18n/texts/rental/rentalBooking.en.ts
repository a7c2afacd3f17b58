/*
 * English wording for booking a unit ahead: the states of a booking from reserved to arrived or
 * not come, the deposit, and bookings that came in through an outside service with their own
 * number and payment. Most sentences are templates that take a guest's name, a unit's code, a time
 * or an amount.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalBooking.id';

/**
 * The unsureTpl text covers a save whose outcome is unknown. It must not sound like a failure, or
 * staff might take the deposit a second time; makeSure and forget are the two short answers worded
 * for it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.booking.later': 'Book for later',
  'rental.booking.bookedTpl': 'Booked for {time}',
  'rental.booking.waitsTpl': 'Is here, starts at {time}',
  'rental.booking.waitTpl': 'Wait until {time}',
  'rental.booking.noShow': 'Did not come',
  'rental.booking.others': 'Other guests',
  'rental.booking.elsewhereTpl': '{name} has booked {code} for {time}. Are they moving here?',
  'rental.booking.startedTpl': '{code} started for {name}',
  'rental.booking.howLong': 'How long',
  'rental.booking.dp': 'Deposit',
  'rental.booking.dpPaidTpl': '{amount} deposit paid',
  'rental.booking.dpAfterSaving': 'Save first. More of a deposit can be added afterwards.',
  'rental.booking.unsureTpl':
    'We don’t know yet whether {name}’s booking with a deposit of {amount} was saved.',
  'rental.booking.makeSure': 'Check now',
  'rental.booking.forget': 'Dismiss',
  'rental.booking.from': 'Booked through',
  'rental.booking.direct': 'Here',
  'rental.booking.ayo.ref': 'AYO booking number',
  'rental.booking.ayo.refTakenTpl': '{name} has this number already.',
  'rental.booking.ayo.paid': 'Paid at AYO',
  'rental.booking.ayo.enter': 'Enter the amount',
  'rental.booking.ayo.restTpl': '{amount} is left to pay here.',
  'rental.booking.waitingTpl': '{name} is here and waiting for {code}',
};
