/*
 * Warns in English about bills that have stayed open for long.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './billAge.id';

/**
 * {age} arrives as finished text, while the 3 hours are fixed in the wording.
 */
export const texts: SameKeys<typeof indonesian> = {
  'billAge.staleTpl': 'Open for {age}',
  'billAge.abandonedTpl': 'Open for {age}, forgotten?',
  'billAge.attentionTpl': 'Open for more than 3 hours: {n}',
};
