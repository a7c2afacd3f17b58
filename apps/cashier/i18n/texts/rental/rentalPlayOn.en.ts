/*
 * English wording for taking up play again on a stopped unit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPlayOn.id';

/**
 * The two choices differ in money: fromNow leaves the break uncharged, since treats the play as
 * never interrupted.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.playOn.titleTpl': 'Is {code} playing again?',
  'rental.playOn.stoppedTpl': 'Stopped at {time}.',
  'rental.playOn.fromNow': 'Start again now',
  'rental.playOn.fromNowTpl': 'The break of {span} isn’t charged',
  'rental.playOn.sinceTpl': 'Played on since {time}',
  'rental.playOn.since': 'They never stopped',
  'rental.playOn.doneTpl': '{code} is playing again',
};
