/*
 * Gives elapsed time in short English phrases, from 'just now' up to days.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './timeAgo.id';

/**
 * Abbreviated units avoid plurals: '1 h ago' and '5 h ago' need one template.
 */
export const texts: SameKeys<typeof id> = {
  'catalogItemEditor.history.justNow': 'just now',
  'catalogItemEditor.history.minutesAgo': '{n} min ago',
  'catalogItemEditor.history.hoursAgo': '{n} h ago',
  'catalogItemEditor.history.daysAgo': '{n} d ago',
};
