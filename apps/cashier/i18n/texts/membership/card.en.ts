/*
 * Words a member's card in English and the sheet that freezes a membership, moves its end date or
 * removes an entry brought along from before this till. Further texts name these changes in the
 * audit trail.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './card.id';

/**
 * A freeze moves the end date, and days not taken are subtracted again: 10 days planned and 6 used
 * make n 4, so the end comes 4 days earlier. 'daysLeft' and 'days' hold no placeholder, as the
 * number stands outside them. {n:visit|visits} picks the word by the count.
 */
export const texts: SameKeys<typeof id> = {
  'mbr.card.daysLeft': 'days left',
  'mbr.card.days': 'days',
  'mbr.card.until': 'Until {end}, {n} {n:visit|visits} this month',
  'mbr.card.left': 'Until {end}, {n} {n:visit|visits} left',
  'mbr.choosePlan': 'The former membership is no longer sold. Choose a new one.',
  'mbr.card.more': 'Freeze or change dates',

  'mbr.sheet.tab.freeze': 'Freeze',
  'mbr.sheet.tab.change': 'Change dates',
  'mbr.sheet.freeze': 'Freeze from today',
  'mbr.sheet.freezeFrom': 'Start leave {date}',
  'mbr.sheet.freezeStart': 'Leave starts',
  'mbr.sheet.freezeTpl': 'Frozen {from} to {until}. The membership then ends {end}.',
  'mbr.sheet.backDays': 'The {n} {n:day|days} not taken come off the end again.',
  'mbr.sheet.days': 'Days of freeze',
  'mbr.sheet.moreDays': 'Move the end date (days)',
  'mbr.sheet.newEnd': 'Ends {end}',
  'mbr.sheet.tab.remove': 'Remove',
  'mbr.sheet.remove': 'Remove this entry',
  'mbr.sheet.removeHint':
    'It was brought along from before this till. If the person or the dates are wrong, remove it and enter it again.',
  'mbr.sheet.printCard': 'Print the member card',
  'mbr.sheet.reason': 'Reason',
  'mbr.online': 'This needs a connection to the server.',
  'txdetail.audit.event.membership_changed': 'Membership dates changed',
  'txdetail.audit.event.membership_frozen': 'Membership freeze',
  'txdetail.audit.event.membership_unfrozen': 'Membership freeze ended',
  'txdetail.audit.event.membership_taken_over': 'Earlier membership entered',
  'txdetail.audit.event.membership_removed': 'Earlier membership removed',
};
