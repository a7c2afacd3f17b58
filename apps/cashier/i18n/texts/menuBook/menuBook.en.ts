/*
 * Words in English what the menu book says when it is empty, unreadable or fails to open.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './menuBook.id';

export const texts: SameKeys<typeof id> = {
  'menuBook.empty': 'There is nothing to show yet. Add items to the menu first.',
  'menuBook.unread': 'The menu could not be read. Check the internet and try again.',
  'menuBook.failed': 'It could not open. Please try again.',
};
