import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './papers.id';

export const texts: SameKeys<typeof id> = {
  'preorderNota.ordered': 'Ordered',
  'preorderNota.now': 'now',
  'preorderNota.mates': 'Together with',
  'preorderNota.print': 'Print the slip',
  'preorderSlip.time': 'Time',
  'preorderSlip.cancelled': 'PRE-ORDER CANCELLED',
  'preorderSlip.reason': 'Reason',
  'preorderSlip.paid': 'Paid',
  'preorderSlip.fee': 'Cancellation fee',
  'preorderSlip.back': 'MONEY BACK',
  'preorderSlip.signed': 'I have received the money',
  'preorderSlip.handedOver': 'GOODS HANDED OVER',
  'preorderSlip.by': 'Picked up by',
  'preorderNota.title': 'Slip {nota}',
  'preorderNota.see': 'See the slip',
  'preorderNota.agreed': 'I agree',
  'preorderNota.partOf': 'Part of',
  'preorderNota.parts': 'Some of it in',
  'preorderSlip.cashier': 'Cashier',
  'preorderSlip.approved': 'Approved by',
  'preorderSlip.print': 'Print a slip',
};
