/*
 * English wording for building and selling packages of playing time with food or drink: the
 * suggested price, the two kinds, fixed price or free hours, and what the guest pays in the end.
 * The last entries, under another key prefix, are for choosing items from the menu.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPackages.id';

/**
 * {normal} is the price of the time without the package. With normal 120,000 and price 100,000,
 * suggested reads “Suggested: 100,000 instead of 120,000”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.pkg.add': 'Package',
  'rental.pkg.new': 'New package',
  'rental.pkg.take': 'Use',
  'rental.pkg.suggested': 'Suggested: {price} instead of {normal}',
  'rental.pkg.name': 'Name of the package',
  'rental.pkg.nameTaken': 'There is a package with this name.',
  'rental.pkg.normal': 'The time alone is {normal}',
  'rental.pkg.kind.table': 'One table',
  'rental.pkg.kind.ticket': 'Ticket for one person',
  'rental.pkg.duration': 'Playing time',
  'rental.pkg.price': 'Price of the package',
  'rental.pkg.price.fixed': 'Fixed price',
  'rental.pkg.price.paid': 'Some hours free',
  'rental.pkg.paid': 'Hours to pay',
  'rental.pkg.addItem': 'Food or drink',
  'rental.pkg.limited': 'Sold at certain times only',
  'rental.pkg.remove': 'Remove package',
  'rental.pkg.unpriced': 'Something in it is no longer sold. Take it out first.',
  'rental.pkg.guestPays': 'Guests pay {total}.',
  'rental.pkg.guestPaysTax': 'Guests pay {total}, with {tax} entertainment tax.',
  'rental.pkg.noVariants': 'The menu is still empty.',
  'rental.cfg.pkg.removeItem': 'Take {name} out of the package',
  'rental.cfg.pkgItems.title': 'Choose from the menu',
  'rental.cfg.pkgItems.search': 'Search the menu',
};
