import type { NewSale } from '@meradin/wire/bills/sales';
import { type KitchenTicket, slots } from '../outbox/slots';

/**
 * What stands on this till's paper until the server has numbered the order, and by which the kitchen calls its guest.
 * Missing where it prints none.
 */
export function numberOnReceipt({
  clientEventId,
  body,
}: {
  clientEventId: string;
  body: NewSale;
}): string | undefined {
  const isCooked = body.kitchen_print_client_mode !== undefined;
  const hasNoPrinter = slots.roundPrinting(clientEventId).kitchen_needs_printer;
  return isCooked && !hasNoPrinter ? body.local_receipt_number : undefined;
}

/** The same of a bill that stays open: its guests get no receipt yet. */
export function numberOnTicket(bill: {
  clientEventId: string;
  kitchenRound?: false;
  kitchenPrintClientMode?: NewSale['kitchen_print_client_mode'];
  ticket?: KitchenTicket;
}): string | undefined {
  const { kitchen_printed, kitchen_till_prints } = slots.roundPrinting(bill.clientEventId);
  const isPrinted =
    kitchen_printed || (bill.kitchenPrintClientMode !== 'kitchen_device' && kitchen_till_prints);
  return isPrinted && bill.kitchenRound !== false ? bill.ticket?.orderNumber : undefined;
}

/** Writes of which nobody knows yet what will stand on their paper. */
export const papersWaiting = new Set<string>();
