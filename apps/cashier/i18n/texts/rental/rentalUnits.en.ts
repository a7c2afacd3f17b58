import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalUnits.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.unit.broken': 'Out of order',
  'rental.unit.broken.sub': 'Takes effect at once: cashiers can’t start it.',
  'rental.unit.broken.reason': 'What is broken? (optional)',
  'rental.cfg.cat.add': 'New kind of rental',
  'rental.cfg.cat.addSub': 'It begins with the usual rules and prices.',
  'rental.cfg.cat.name': 'Name of the kind',
  'rental.cfg.cat.nameTaken': 'There is a kind with this name.',
  'rental.cfg.cat.rename': 'Change {name}',
  'rental.cfg.cat.end': 'Remove this kind',
  'rental.cfg.cat.inUse': 'Still rented, so it can’t be removed: {names}',
};
