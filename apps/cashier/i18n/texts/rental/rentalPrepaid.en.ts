/*
 * English wording for selling prepaid hours to a guest and playing them: what is left, until when,
 * and why the sale needs a connection.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPrepaid.id';

/**
 * Two texts confirm a sale: doneTpl for hours without an end date, doneUntilTpl for those with a
 * {day}.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.prepaid.title': 'Prepaid hours',
  'rental.prepaid.buy': 'Buy hours',
  'rental.prepaid.sell': 'Sell prepaid hours',
  'rental.prepaid.none': 'No hours left.',
  'rental.prepaid.untilTpl': 'Good until {day}',
  'rental.prepaid.leftTpl': '{time} left',
  'rental.prepaid.use': 'Play prepaid hours',
  'rental.prepaid.offline': 'Prepaid hours can only be sold with a connection.',
  'rental.prepaid.status.used': 'Used up',
  'rental.prepaid.status.expired': 'Expired',
  'rental.prepaid.status.reversed': 'Refunded',
  'rental.prepaid.doneTpl': '{pack} for {name}, they never expire.',
  'rental.prepaid.doneUntilTpl': '{pack} for {name}, good until {day}.',
  'rental.prepaid.next': 'Done',
};
