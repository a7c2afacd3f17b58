/*
 * Gives the English wording for how many hours a service takes to be ready, overall or per option.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './item.id';

export const texts: SameKeys<typeof id> = {
  'titipanItem.readyHours': 'Ready in',
  'titipanItem.readyHours.desc': 'For the promise on the ticket',
  'titipanItem.hours': 'hours',
  'titipanItem.optionTpl': '{name}: ready in',
  'titipanItem.asItem': 'As usual',
};
