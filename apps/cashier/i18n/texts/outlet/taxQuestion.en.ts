/*
 * Words in English the question whether prices include tax, from the first choice to the saved
 * answer. An example price shows what guests pay and what the business keeps, and a second
 * question asks whether items already on sale follow the answer. Separate texts cover PB1 and VAT
 * (PPN), and the open texts remind of a question not answered yet.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './taxQuestion.id';

/**
 * The percent sign is part of the note texts, so {rate} takes the bare number: 10 gives “10%”.
 * With {amount} 10,000, {code} PB1 and {tax} 1,000, yoursTpl reads “You keep 10,000, PB1 1,000”.
 * yoursWithoutTpl has no {tax}, as there is none to show.
 */
export const texts: SameKeys<typeof id> = {
  'taxQuestion.name': 'Prices and tax',
  'taxQuestion.title': 'Do your menu prices include tax?',
  'taxQuestion.titlePpn': 'Do your prices include VAT (PPN)?',
  'taxQuestion.later': 'Not now',
  'taxQuestion.next': 'Next',
  'taxQuestion.exampleTpl': 'Example: {name} {price}',
  'taxQuestion.example.fnb': 'one dish',
  'taxQuestion.example.retail': 'one product',
  'taxQuestion.example.service': 'one service',
  'taxQuestion.paid': 'Guests pay',
  'taxQuestion.paidShop': 'Customers pay',
  'taxQuestion.inclusive': 'Yes, included',
  'taxQuestion.added': 'No, added when they pay',
  'taxQuestion.none': 'We charge no tax',
  'taxQuestion.nonePpn': 'Not registered, no VAT',
  'taxQuestion.yoursTpl': 'You keep {amount}, {code} {tax}',
  'taxQuestion.yoursWithoutTpl': 'You keep {amount}, no {code}',
  'taxQuestion.noteTpl':
    'PB1 is the regional restaurant tax, {rate}%. You can change this answer in the settings.',
  'taxQuestion.notePpnTpl':
    'Only registered businesses (PKP) charge VAT (PPN), {rate}%. You can change this answer in the settings.',
  'taxQuestion.hiburanTpl':
    'Places like yours usually charge a regional entertainment tax, too. It is set in Settings, “{panel}”.',
  'taxQuestion.items': 'Also what you sell already?',
  'taxQuestion.allItems': 'Yes, all items',
  'taxQuestion.allItemsDescTpl': 'From {now} to {next}',
  'taxQuestion.onlyNew': 'Only new items',
  'taxQuestion.onlyNewDesc': 'The others stay as they are now',
  'taxQuestion.saved': 'Taxes saved',
  'taxQuestion.open': 'Set your tax first',
  'taxQuestion.openHint': 'No tax is charged yet',
  'taxQuestion.openHintMenu': 'The menu isn’t taxed yet',
  'taxQuestion.openHintPpn': 'No VAT is charged yet',
  'taxQuestion.readOnly': 'Only the owner can answer.',
};
