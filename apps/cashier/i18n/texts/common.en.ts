/*
 * English wording for the language names and everyday buttons.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './common.id';

/**
 * Languages are named in English here, not each in its own tongue.
 */
export const texts: SameKeys<typeof id> = {
  'lang.id': 'Indonesian',
  'lang.en': 'English',
  'lang.zh': 'Chinese',
  'common.save': 'Save',
  'common.cancel': 'Cancel',
  'common.close': 'Close',
  'common.retry': 'Try again',
  'common.back': 'Back',
  'common.delete': 'Delete',
  'common.done': 'Done',
};
