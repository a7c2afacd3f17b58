/*
 * Sends a sale together with the approval armed for its appointment, if there is one, and passes
 * on what the answer says about the customer link.
 */
import type { SaleAnswer } from '@meradin/wire/bills/sales';
import { noteCustomerLinkDropped } from '../customers/customerLink';
import { withCustomerToSend } from '../customers/customerSync';
import type { EntryOf } from '../outbox/queue/entry';
import { sendWrite } from '../write/sendWrite';
import { clearOverpaidHandBack, overpaidHandBackToken } from './overpaidHandBack';

/** Sends a paid sale, once; whoever sells decides what a failure means. */
export async function createSale(entry: EntryOf<'sale'>): Promise<SaleAnswer> {
  const sale = withCustomerToSend(entry);
  const visit = sale.body.booking_id ?? '';
  const approval = overpaidHandBackToken(visit);
  // Cleared before the request goes out, so a sale that fails uses the approval up too.
  clearOverpaidHandBack(visit);
  const answer = await sendWrite<SaleAnswer>(sale, { approval });
  noteCustomerLinkDropped(answer);
  return answer;
}
