/*
 * English texts for turning the till’s screen over to guests, either as a menu book to browse or
 * as a device on which one table orders. The coach lines introduce each choice, and the explain
 * lines say how to get back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './guestMenu.id';

/**
 * Keys ending in Retail speak of customers and a catalogue instead of guests and a menu. The
 * two-second hold is written out in words, so a change to that gesture has to be made here too.
 */
export const texts: SameKeys<typeof id> = {
  'menuPop.title': 'For guests',
  'menuPop.book.title': 'Menu book',
  'menuPop.book.sub': 'Guests look through the menu on this screen',
  'menuPop.meja.title': 'Guests order themselves',
  'menuPop.meja.sub': 'Hand this device to one table',
  'menuPop.meja.table': 'Table {code}',
  'guest.coach.book':
    'Show guests the menu on this screen. They can look around without getting into the till.',
  'guest.coach.meja':
    'Let guests read the menu or order for themselves on this screen. They can’t get into the till.',
  'guest.coach.ok': 'Got it',
  'guest.explain.book':
    'This screen turns into a menu book. To get back to the till, hold the name of the business at the upper left for two seconds.',
  'guest.explain.dontShow': 'Don’t show this again',
  'guest.explain.go': 'Open the menu book',
  'phone.menuBook.button': 'Show guests the menu',
  'menuPop.book.titleRetail': 'Catalogue',
  'menuPop.book.subRetail': 'Customers look around on this screen',
  'phone.menuBook.buttonRetail': 'Show customers the catalogue',
  'guest.coach.bookRetail':
    'Show customers the catalogue on this screen. They can look around without getting into the till.',
};
