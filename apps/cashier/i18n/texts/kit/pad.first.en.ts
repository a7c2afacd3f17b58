/*
 * English wording for the number pad and PIN keys.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pad.first.id';

/**
 * dotIsComma warns about thousands: 12.000 would be read as twelve, so twelve thousand is typed
 * 12000.
 */
export const texts: SameKeys<typeof id> = {
  'pin.clear': 'Clear',
  'pin.backspace': 'Delete one digit',
  'pad.comma': 'Comma',
  'pad.sign': 'Switch between plus and minus',
  'pad.dotIsComma': 'The dot counts as a decimal comma. For thousands, type the digits alone.',
  'phone.itemEditor.bahan.use': 'Use',
  'pad.next': 'Continue',
  'pad.mostTpl': '{most} at most',
  'pad.count': 'How many',
};
