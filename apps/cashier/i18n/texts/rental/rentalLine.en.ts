/*
 * English wording for the lines of a rental: time left or over, discounts, a coming rise in cost,
 * and the question whether a person plays or only pays.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalLine.id';

/**
 * plays and onlyPays are answers to playsTpl, so they must still fit if that question is reworded.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.line.leftTpl': '{time} left',
  'rental.line.overTpl': '{time} over',
  'rental.line.time': 'Time',
  'rental.line.discountTpl': 'Discount on the time of {code}',
  'rental.line.risesTpl': 'more from {time}',
  'rental.line.stoppedTpl': 'stopped at {time}',
  'rental.line.playOn': 'Play on',
  'rental.line.playsTpl': 'Is {name} playing at {code}?',
  'rental.line.plays': 'Yes',
  'rental.line.onlyPays': 'No, only paying',
  'rental.line.yesterdayTpl': 'yesterday {time}',
  'rental.line.minimumTpl': '{time}, {minimum} at least',
  'rental.line.offTpl': '{amount} off',
};
