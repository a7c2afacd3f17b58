import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './picker.id';

/**
 * English wording for a refused camera or photo permission, with the button that leads to the
 * settings.
 */
export const texts: SameKeys<typeof id> = {
  'picker.cameraDenied.title': 'The camera is not allowed yet',
  'picker.storageDenied.title': 'Photos are not allowed yet',
  'picker.openSettings': 'Open settings',
};
