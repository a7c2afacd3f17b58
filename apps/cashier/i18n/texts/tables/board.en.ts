/*
 * English texts for the table board: its sort choices, bill printing, reservations and the
 * refusals for waiter codes and floor plans.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './board.id';

/**
 * The further-bills label picks its plural by {n}: 1 gives “+1 bill”, 2 gives “+2 bills”, each
 * followed by the amount, which comes in already formatted.
 */
export const texts: SameKeys<typeof indonesian> = {
  'board.more': 'More about tables',
  'board.more.orderBusyFirst': 'Taken tables first',
  'board.more.orderPlan': 'In order of their numbers',
  'board.moreTitle': 'Tables',
  'reservasi.reserveTable': 'Reserve',
  'tables.printBill': 'Print bill',
  'tables.whoPays': 'Which bill should be printed?',
  'tables.sinceTpl': 'since {time}',
  'error.code.waiterLabelRequired': 'Enter the waiter’s name first.',
  'error.code.waiterLabelTaken': 'There is a code with this name already.',
  'error.code.qrCodeReplaced': 'This code was replaced. Load the list again.',
  'error.code.planChanged': 'The plan was changed on another device.',
  'error.code.invalidPlan': 'This plan can’t be saved. Check its rooms again.',
  'tables.areaFull': 'full',
  'tables.goOn': 'Continue',
  'tables.nextTpl': 'Reserved for {time}',
  'tables.begin': 'Start',
  'tables.moreBillsTpl': '+{n} {n:bill|bills} · {amount}',
};
