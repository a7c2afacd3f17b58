import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './takeAway.id';

export const texts: SameKeys<typeof id> = {
  'takeAway.titleTpl': 'Remove {name}?',
  'takeAway.package.body':
    'Whoever has booked it still plays this package at this price. Only new guests can’t take it any more.',
  'takeAway.unit.titleTpl': 'Stop renting out {code}?',
  'takeAway.unit.body': 'Their time can’t run here any more. Move their bookings to another unit first.',
  'takeAway.points.title': 'Switch off points?',
  'takeAway.points.counted': 'with points',
  'takeAway.points.held': 'what their points are worth',
  'takeAway.points.body':
    'Their points are kept, but nobody can pay with them until you switch this on again.',
  'takeAway.hours.bookedTpl':
    'There are still bookings outside these hours: {names}. Let them know if they have to come at another time.',
  'takeAway.hours.manyTpl':
    'There are still bookings outside these hours: {names} and {n} more. Let them know if they have to come at another time.',
};
