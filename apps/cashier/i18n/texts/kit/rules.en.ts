/*
 * English wording shared by the settings: units, search and two notices.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './rules.id';

/**
 * Units follow a number, as in "3 days before"; rules.never reads "No".
 */
export const texts: SameKeys<typeof id> = {
  'rules.noWhatsApp': 'This server sends no WhatsApp messages. Tell customers from the shop’s own WhatsApp.',
  'rules.loadFailed': 'The settings can’t be read now.',
  'rules.search': 'Search',
  'rules.minutes': 'minutes',
  'rules.days': 'days',
  'rules.daysBefore': 'days before',
  'rules.daysAfter': 'days after',
  'rules.never': 'No',
};
