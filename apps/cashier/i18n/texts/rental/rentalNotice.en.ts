/*
 * English wording for the notices around the rental board: data gone stale, an alarm that rings
 * only while the page is open, setup that is unfinished, and units left paused.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalNotice.id';

/**
 * Number forms may occur more than once in a sentence. In readyTpl, n 1 gives “1 unit of … is
 * ready” and n 4 gives “4 units of … are ready”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.notice.stripTpl': 'This board hasn’t been updated since {time}.',
  'rental.notice.web': 'In a browser, the alarm only rings while this page is open.',
  'rental.notice.ok': 'Got it',
  'rental.notice.readyTpl': '{n} {n:unit|units} of {kind} {n:is|are} ready to be rented out.',
  'rental.notice.later.pajak': 'Entertainment tax isn’t set yet.',
  'rental.notice.later.alarm': 'The alarm hasn’t been tried on this device.',
  'rental.notice.see': 'Settings',
  'rental.notice.unfinishedTpl': 'Hourly rental isn’t set up yet, step {n} of 3.',
  'rental.notice.goOn': 'Go on',
  'rental.notice.none': 'Nothing is rented by the hour yet.',
  'rental.notice.setUp': 'Set up hourly rental',
  'rental.notice.setUpHint': 'Choose what you rent out and its prices. Food and drinks can follow.',
  'rental.notice.pausedTpl': '{n} {n:unit|units} paused since {time}',
};
