/*
 * Explains in English why a change to a membership was refused, with one sentence per error code
 * and no placeholders to fill.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Three freeze refusals are easily mixed up: freezeLength is about the plan's rules, freezeOutside
 * about the membership's own dates, and freezeOverlaps about a freeze already on those days.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.itemInvalid': 'Some entries are not right yet.',
  'error.code.freezeNotAllowed': 'This membership can’t be frozen.',
  'error.code.freezeLength': 'The plan doesn’t allow a freeze of that length.',
  'error.code.freezeOutside': 'The freeze has to lie within the membership.',
  'error.code.freezeOverlaps': 'There is a freeze on those days already.',
  'error.code.membershipCancelled': 'This membership was cancelled.',
  'error.code.membershipDates': 'It would end before it begins.',
  'error.code.membershipOwned': 'This membership has an owner already.',
  'error.code.membershipSold': 'This membership was sold here. Refund it under Transactions.',
  'error.code.notAMembership': 'This is no membership plan.',
  'error.code.memberNoTaken': 'Somebody else has that member number.',
};
