/*
 * English texts for three ways a preorder ends without a sale: it is cancelled, its goods are
 * unavailable, or the shop keeps the deposit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './endings.id';

/**
 * Reason keys end in codes such as customer_cancel, which are not wording and stay as spelled.
 * Unavailable goods mean money back when the customer comes, whereas a kept deposit stays in the
 * shop.
 */
export const texts: SameKeys<typeof id> = {
  'preorderCancel.title': 'Cancel preorder',
  'preorderCancel.reason.customer_cancel': 'Customer cancelled',
  'preorderCancel.reason.not_available': 'Unavailable',
  'preorderCancel.reason.entry_error': 'Entered by mistake',
  'preorderCancel.reason.other': 'Other',
  'preorderUnavailable.title': 'Goods unavailable',
  'preorderUnavailable.why': 'Why?',
  'preorderUnavailable.what': 'The reason',
  'preorderUnavailable.reason.supplier': 'Supplier has none',
  'preorderUnavailable.reason.discontinued': 'No longer made',
  'preorderUnavailable.reason.damaged': 'Came damaged',
  'preorderUnavailable.reason.other': 'Other',
  'preorderUnavailable.back': '{name} gets {amount} back when they come.',
  'preorderUnavailable.go': 'Mark as unavailable',
  'preorderUnavailable.done': '{nota} marked. Let the customer know.',
  'preorderForfeit.title': 'Keep the deposit',
  'preorderForfeit.go': 'Keep',
  'preorderForfeit.keeps': 'Stays in the shop',
  'preorderForfeit.done': '{nota} closed, {amount} stays in the shop',
};
