/*
 * Labels two PIN pad keys in English: clear, and delete one digit.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './pad.id';

export const texts: SameKeys<typeof id> = {
  'pin.clear': 'Clear',
  'pin.backspace': 'Delete one digit',
};
