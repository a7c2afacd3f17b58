import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalStart.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.start.free': 'No time limit',
  'rental.start.untilTpl': 'until {time}',
  'rental.start.untilStopped': 'until stopped',
  'rental.start.bookedFromTpl': 'booked from {time}',
  'rental.start.newBill': 'New bill',
  'rental.start.onBillTpl': 'Bill {number}',
  'rental.start.noDp': 'no deposit',
  'rental.start.dpTpl': '{amount} deposit ({method})',
  'rental.start.change': 'Change',
  'rental.start.billTitleTpl': 'Bill for {code}',
  'rental.start.addDp': 'Take a deposit',
  'rental.start.dpTitle': 'Deposit before playing',
  'rental.start.dpOfTpl': 'About {total} in all',
  'rental.start.dpTake': 'Use',
  'rental.start.dpFull': 'All of it',
  'rental.start.noDpButton': 'No deposit',
  'rental.start.estimate': 'Estimate',
  'rental.start.withTaxTpl': 'With {rate}% entertainment tax',
  'rental.start.readOnly': 'Without a connection, only the main till can start play time.',
  'rental.toast.dpBackTpl': 'A deposit of {amount} was taken. Give it back from the bill.',
  'rental.toast.openBill': 'Open the bill',
  'rental.start.bandTpl': '{price} from {time}',
  'rental.start.memberNoteTpl': 'Members pay {member} an hour, others {normal}.',
};
