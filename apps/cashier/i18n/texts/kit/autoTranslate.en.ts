/*
 * English wording for the button that translates names, its progress and the ways it can fail or
 * have nothing to do.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './autoTranslate.id';

/**
 * rateLimited asks for a short wait, while quotaExceeded lasts for the month and sends the user to
 * typing.
 */
export const texts: SameKeys<typeof id> = {
  'autoTranslate.label': 'Translate for me',
  'autoTranslate.translating': 'Translating…',
  'autoTranslate.title': 'Fills in the names that are still empty',
  'autoTranslate.emptySourceHint': 'Enter the Indonesian name first',
  'autoTranslate.alreadyFilledHint': 'All names are filled in',
  'autoTranslate.failed': 'That didn’t work. Please try again.',
  'autoTranslate.quotaExceeded': 'This month’s translations are used up. Please type the names yourself.',
  'autoTranslate.textTooLong': 'This text is too long to translate.',
  'autoTranslate.rateLimited': 'Too fast. Wait a moment, then try again.',
};
