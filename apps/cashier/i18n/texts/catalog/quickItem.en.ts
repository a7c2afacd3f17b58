/*
 * English wording for adding an item on the spot, from the form through a clash of name or barcode
 * to sending again and the success message.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './quickItem.id';

/**
 * {code}, {item} and {name} are slots, so they must keep their spelling: with Soap as {name},
 * addedTpl reads “Soap is on sale. On to the next?”
 */
export const texts: SameKeys<typeof id> = {
  'quickItem.title': 'New item',
  'quickItem.dayPass': 'New day pass',
  'quickItem.open': 'Add as a new item',
  'quickItem.barcodeTpl': 'Barcode {code}',
  'quickItem.price': 'Price',
  'quickItem.add': 'Add',
  'quickItem.addAnyway': 'Add it anyway',
  'quickItem.giveCode': 'Already on the list? Use this barcode for',
  'quickItem.codeGivenTpl': 'This barcode is now for {item}',
  'quickItem.codeTakenBackTpl':
    '{item} no longer has this barcode. It may still be among what you have added: check before you go on.',
  'quickItem.deleted': 'This barcode was used before',
  'quickItem.restoreTpl': 'Bring back {item}',
  'quickItem.managerRestoresTpl': '{item} was deleted. A manager can bring it back.',
  'quickItem.again': 'Send again',
  'quickItem.addedTpl': '{name} is on sale. On to the next?',
  'quickItem.sameNameTpl': 'This name exists already: {item}',
  'quickItem.errors.failed': 'It couldn’t be added. Try again.',
};
