import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './deposit.id';

export const texts: SameKeys<typeof indonesian> = {
  'reservasi.deposit.titleTpl': 'Paid ahead by {name}: {amount}',
  'reservasi.deposit.about': 'This money is in the drawer. Does the guest get it back?',
  'reservasi.deposit.return': 'Give it back',
  'reservasi.deposit.keep': 'Keep it',
  'reservasi.deposit.pin': 'Decide about the money',
  'reservasi.deposit.paidTpl': '{amount} paid ahead',
  'tx.bookingDepositBadge': 'Booking deposit',
  'reservasi.deposit.refundTpl': 'Give back {amount}',
  'reservasi.deposit.restTpl': '{amount} stays here',
  'reservasi.deposit.forfeit': 'Keep it, as agreed',
  'reservasi.terms.always': 'Guests who cancel get their money back.',
  'reservasi.terms.forfeit': 'Cancelled {h} h ahead or earlier: all money back. After that, none.',
  'reservasi.terms.part': 'Cancelled {h} h ahead or earlier: all money back. After that, {p}%.',
  'reservasi.deposit.keepAll': 'Keep all',
  'reservasi.deposit.returnAll': 'Give all back',
};
