import type { NewSale, SaleAnswer } from '@meradin/wire/bills/sales';
import { noteCustomerLinkDropped } from '../customers/customerLink';
import { customerIdToSend } from '../customers/customerSync';
import { hasSaldoLeg } from '../customers/saldoLeg';
import { apiSend } from '../http/client';
import { slots } from '../outbox/slots';
import { clearOverpaidHandBack, overpaidHandBackToken } from './overpaidHandBack';

/** Sends a paid sale, once; whoever sells decides what a failure means. */
export async function createSale(sale: NewSale, { authoredOffline = false } = {}): Promise<SaleAnswer> {
  const body = {
    ...sale,
    ...(sale.kitchen_print_client_mode && slots.roundPrinting(sale.client_event_id)),
    ...(sale.customer_id && { customer_id: customerIdToSend(sale.customer_id) }),
    actor_authenticated_offline: authoredOffline,
    // Stored value is taken at once or not at all.
    ...(!hasSaldoLeg(sale.payment.method, sale.payments) && { wait_for_open_shift: true }),
  };
  const visit = sale.booking_id ?? '';
  const approval = overpaidHandBackToken(visit);
  clearOverpaidHandBack(visit);
  const answer = await apiSend<SaleAnswer>('POST', '/v1/sales', body, { approval });
  noteCustomerLinkDropped(answer);
  return answer;
}
