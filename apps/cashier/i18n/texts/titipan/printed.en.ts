/*
 * Gives the English wording shown after a drop-off is saved, covering payment, printing and
 * reprinting.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './printed.id';

/**
 * Without a printer the number must still reach somebody: noPrinter has it written on the bag,
 * noPrinterPlate has it told to the customer.
 */
export const texts: SameKeys<typeof id> = {
  'titipanPrinted.repriced': 'The price has changed. Print the ticket again.',
  'titipanPrinted.saved': 'Saved',
  'titipanPrinted.savedUnpaid': 'Saved, not paid yet',
  'titipanPrinted.printing': 'The ticket is printing',
  'titipanPrinted.noPrinter': 'No printer yet. Write the number on the bag.',
  'titipanPrinted.noPrinterPlate': 'No printer yet. Tell the customer the number.',
  'titipanPrinted.again': 'Print again',
  'titipanPrinted.next': 'Next drop-off',
  'titipanPrinted.reprintQueued': 'Ticket {nota} prints again',
  'titipanPrinted.reprintBusy': 'Ticket {nota} is still printing',
};
