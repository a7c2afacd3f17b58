/*
 * Provides the English wording for two jobs at the counter: entering what a customer bought before
 * this till was in use, and settling open matters such as doubtful check-ins or packages without
 * an owner.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './counter.id';

/**
 * Keys under matters.kind end in snake case, unlike their camel case neighbours. Keep that
 * spelling, because a key is found by its exact text. The charge label takes an {amount}, while
 * waive needs no value.
 */
export const texts: SameKeys<typeof id> = {
  'mbr.opening.open': 'Add what was bought before this till',
  'mbr.opening.title': 'From before this till',
  'mbr.opening.what': 'What it is',
  'mbr.opening.leftTpl': '{name} left',
  'mbr.opening.until': 'Valid until',
  'mbr.opening.save': 'Save',

  'matters.title': 'To be decided',
  'matters.choose': 'Choose who',
  'matters.seen': 'Seen',
  'matters.charge': 'Charge {amount}',
  'matters.waive': 'Let it go',
  'matters.kind.checkin_inactive': 'Came in without a running membership',
  'matters.kind.checkin_duplicate': 'Came in twice',
  'matters.kind.checkin_unknown': 'Came in, but is unknown',
  'matters.kind.member_unowned': 'A membership without an owner',
  'matters.kind.member_till_dates_differ': 'The receipt says other dates',
  'matters.kind.member_no_duplicate': 'Two people have one member number',
  'matters.kind.no_owner': 'A package without an owner',
  'matters.kind.lot_unknown': 'A session of a package that nobody found',
  'matters.kind.overdrawn': 'More sessions were used than the package had',
};
