/*
 * English texts for the tip choice and for paying by voucher, from entering the code to removing
 * it again. The voucher texts separate one that is not valid yet, one that was cancelled and one
 * that could not be checked.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tipVoucher.id';

/**
 * The three after-tax notes read the same in English but keep their own keys. A voucher of 100,000
 * on a bill of 80,000 loses the other 20,000, as the text warns.
 */
export const texts: SameKeys<typeof indonesian> = {
  'paysheet.bill': 'Bill',
  'paysheet.tip.none': 'No tip',
  'paysheet.tip.other': 'Other',
  'paysheet.tip.addTpl': 'Add a tip of {amount}',
  'paysheet.tip.afterTaxNote': 'Tips aren’t taxed.',
  'paysheet.tip.afterTaxNoteNoPb1': 'Tips aren’t taxed.',
  'paysheet.tip.afterTaxNoteNoPpn': 'Tips aren’t taxed.',
  'paysheet.methodDesc.voucher': 'The code on the voucher',
  'voucher.ask': 'Paid by voucher',
  'voucher.code': 'Voucher code',
  'voucher.use': 'Use voucher',
  'voucher.takenTpl': 'Voucher {amount}',
  'voucher.removeTpl': 'Remove voucher {code}',
  'voucher.uncheckedTpl': '{code}, checked once online',
  'voucher.coversAll': 'The voucher covers it all',
  'voucher.restIsLost': 'What is left on the voucher is lost.',
  'voucher.notYet': 'This voucher isn’t valid yet.',
  'voucher.void': 'This voucher was cancelled.',
  'voucher.failed': 'The voucher couldn’t be checked. Try again, or take another payment.',
};
