/*
 * English texts for the receipt settings: the words the owner can write, the facts that can be
 * switched on or off, and a sample receipt with made-up items to show the result.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './receiptSettings.id';

/**
 * Two fields are easily confused: the closing words are one text at the foot, while the extra
 * lines are entered one per line and come below it. With the tax switch off, the total is still
 * named and just the separate taxes go.
 */
export const texts: SameKeys<typeof id> = {
  'receiptSettings.panel': 'Receipt',
  'receiptSettings.texts': 'Words on the receipt',
  'receiptSettings.title': 'Line below the name of the business',
  'receiptSettings.titleHint': 'Such as: Since 2015',
  'receiptSettings.footer': 'Closing words',
  'receiptSettings.footerHint': 'Printed at the foot of the receipt',
  'receiptSettings.extra': 'More lines',
  'receiptSettings.extraHint': 'One on each line, below the closing words',
  'receiptSettings.extraPlaceholder': 'Such as: IG @our.shop',
  'receiptSettings.address': 'Address and phone number',
  'receiptSettings.taxes': 'Each tax',
  'receiptSettings.taxesDesc': 'When off, receipts only name the total',
  'receiptSettings.facts': 'Also print',
  'receiptSettings.logo': 'Logo',
  'receiptSettings.cashier': 'Name of the cashier',
  'receiptSettings.table': 'Table number',
  'receiptSettings.langs': 'Item names in other languages',
  'receiptSettings.langsDesc': 'Printed below the main name, for customers from abroad',
  'receiptSettings.sample': 'Sample receipt',
  'receiptSettings.sampleCoffee': 'Iced milk coffee',
  'receiptSettings.sampleBread': 'Croissant',
  'receiptSettings.sampleItem': 'Sample item',
};
