/*
 * English wording for counting goods by pieces as well as by weight, including the offer to start
 * doing so.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countBoth.id';

/**
 * {names} comes last in unweighedTpl, so a list of any length fits after the colon.
 */
export const texts: SameKeys<typeof id> = {
  'countBoth.weight': 'Their weight',
  'countBoth.weighTpl': 'Weigh them first: nobody knows yet what one {label} weighs.',
  'countBoth.guessTpl': 'About {weight}',
  'countBoth.keepTpl': 'Weight stays {weight}',
  'countBoth.unweighedTpl': 'Weigh these first, or they are left out: {names}',
  'countBoth.ask': 'Count how many there are, too, not only their weight?',
  'countBoth.open': 'Start',
  'countBoth.dismiss': 'Don’t offer it again',
};
