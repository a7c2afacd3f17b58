/*
 * English wording for the language switch and the buttons shared across screens.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './common.first.id';

/**
 * {name} is the current language in lang.compact.label but the one to switch to in the hint.
 */
export const texts: SameKeys<typeof id> = {
  'lang.id': 'Indonesian',
  'lang.en': 'English',
  'lang.zh': 'Chinese',
  'lang.compact.label': 'Language: {name}',
  'lang.compact.hint': 'Tap to switch to {name}',
  'common.save': 'Save',
  'common.cancel': 'Cancel',
  'common.close': 'Close',
  'common.retry': 'Try again',
  'common.back': 'Back',
  'common.done': 'Done',

  'load.loadingA11y': 'Loading',
};
