/*
 * English texts for handling a booking deposit: asking whether it goes back, showing what is paid
 * or unpaid, and stating the cancellation terms. Names in braces are placeholders that must keep
 * their spelling, since the caller fills them by name.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './deposit.id';

/**
 * The question depends on where the money is: in the drawer, paid another way, or held by an
 * outside party that returns it itself and so has its own button. In the terms, {p} is a bare
 * number because the percent sign is in the text: with h 24 and p 50 it reads “Cancel at least 24
 * h before: full deposit back. After that, 50%.”
 */
export const texts: SameKeys<typeof indonesian> = {
  'reservasi.deposit.titleTpl': '{name}’s deposit: {amount}',
  'reservasi.deposit.about': 'This money is in the drawer. Does the guest get it back?',
  'reservasi.deposit.aboutTpl': 'Paid by {way}. Does the guest get it back the same way?',
  'reservasi.deposit.aboutAyo':
    'Paid with AYO, so it isn’t in the drawer. Does AYO give it back to the guest, or do you keep it?',
  'reservasi.deposit.aboutAny': 'Does the guest get it back?',
  'reservasi.deposit.returnAyo': 'AYO gives it back',
  'reservasi.deposit.return': 'Give it back',
  'reservasi.deposit.keep': 'Keep it',
  'reservasi.deposit.pin': 'Decide about the deposit',
  'reservasi.deposit.paidTpl': '{amount} deposit paid',
  'reservasi.deposit.unpaidTpl': '{amount} deposit unpaid',
  'reservasi.deposit.later': 'Pays later',
  'reservasi.deposit.note': 'Note the deposit',
  'tx.bookingDepositBadge': 'Booking deposit',
  'reservasi.deposit.refundTpl': 'Give back {amount}',
  'reservasi.deposit.restTpl': '{amount} stays here',
  'reservasi.deposit.forfeit': 'Keep it, as agreed',
  'reservasi.terms.noShowForfeit': 'Guests who don’t come lose their deposit.',
  'reservasi.terms.noShowReturn': 'Guests who don’t come get their deposit back.',
  'reservasi.terms.always': 'Guests who cancel get their money back.',
  'reservasi.terms.forfeit': 'Cancel at least {h} h before: full deposit back. After that, nothing.',
  'reservasi.terms.part': 'Cancel at least {h} h before: full deposit back. After that, {p}%.',
  'reservasi.deposit.keepAll': 'Keep all',
  'reservasi.deposit.returnAll': 'Give all back',
};
