/*
 * English wording for checking a rental that has run very long, for the reasons given when a time
 * is corrected, and for resending a fine.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalCheck.id';

/**
 * The last text promises no double charge, which holds only while a resent fine counts as the same
 * one.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.long.notice': 'That is very long. Is anybody still there?',
  'rental.long.check': 'Check now',
  'rental.do.correct.notThen': 'That time isn’t possible',
  'rental.do.correct.why': 'Why?',
  'rental.do.correct.late': 'Recorded too late',
  'rental.do.correct.early': 'Recorded too early',
  'rental.do.correct.agreed': 'Promised to the guest',
  'rental.do.correct.wrong': 'Pressed by mistake',
  'rental.do.fine.again': 'The server hasn’t answered. Send it again: it won’t be charged twice.',
};
