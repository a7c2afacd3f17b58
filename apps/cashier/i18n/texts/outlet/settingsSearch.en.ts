/*
 * Serves the search in the settings in English: the label of the field, the line for no result,
 * short words for a setting's value, and lists of words by panel. The lists let a panel be found
 * by words that its title doesn't contain.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './settingsSearch.id';

/**
 * Entries under settings.words are bare words parted by spaces, not sentences. A word may stand
 * under several panels: “drawer” is listed for shift and printer, “pin” for users and account,
 * “tax” for tax and hiburan. Removing such a repeat would take the word away from one of them.
 */
export const texts: SameKeys<typeof indonesian> = {
  'settings.search.label': 'Search: tax, printer, receipt …',
  'settings.search.inTpl': 'in {panel}',
  'settings.search.none': 'Nothing found. Try another word.',
  'settings.value.on': 'On',
  'settings.value.off': 'Off',
  'settings.value.empty': 'Empty',
  'settings.words.tax': 'tax rate vat charge rounding',
  'settings.words.hiburan': 'tax rate pbjt region',
  'settings.words.rental': 'billiard karaoke hourly price unit',
  'settings.words.outlet': 'address phone opening hours branch name',
  'settings.words.payments': 'card cash wallet bank method payment',
  'settings.words.memberMoney': 'balance points debt loyalty',
  'settings.words.receipt': 'slip footer logo print paper',
  'settings.words.discount': 'price off limit',
  'settings.words.users': 'staff cashier pin permission access',
  'settings.words.shift': 'drawer cash close day difference',
  'settings.words.account': 'password pin email delete account',
  'settings.words.printer': 'bluetooth print paper ticket drawer',
  'settings.words.kds': 'kitchen screen ticket',
  'settings.words.tiles': 'photos columns colours language screen',
  'settings.words.tills': 'device tablet phone pair',
  'settings.words.display': 'customer screen monitor',
  'settings.words.features': 'module drop-off booking queue package stamp',
};
