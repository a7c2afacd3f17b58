/*
 * Describes in English the till events worth a second look, such as low prices, drawer movements,
 * shift differences and actions taken without a connection. Event names follow a shared prefix in
 * snake case, while sentByTpl sits outside it because it adds who sent the entry and is no event
 * itself.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './audit.id';

/**
 * Near neighbours need distinct wording: shift_close_with_variance means a count that differed,
 * shift_auto_closed that no count was made. In the same way pay_out records cash leaving the
 * drawer, and pay_out_not_happened one that never did.
 */
export const texts: SameKeys<typeof indonesian> = {
  'audit.unproven': 'Decided at the till without a connection. Who it was isn’t proven.',
  'txdetail.audit.event.promotion_differs': 'A queued offer differs from its rules',
  'txdetail.audit.event.price_below_menu': 'Sold below the menu’s price',
  'txdetail.audit.event.payment_method_off': 'Paid by a method that is turned off',
  'txdetail.audit.event.debt_above_sale': 'More on account than the sale came to',
  'txdetail.audit.event.debt_of_nobody': 'On account, but nobody owes it',
  'txdetail.audit.event.pay_out': 'Cash taken out of the drawer',
  'txdetail.audit.event.shift_close_with_variance': 'Shift closed with a difference',
  'txdetail.audit.event.drop': 'Cash taken to the safe',
  'txdetail.audit.event.pay_in': 'Cash put into the drawer',
  'txdetail.audit.event.no_sale': 'Drawer opened without a sale',
  'txdetail.audit.event.cart_cleared': 'Cart emptied without a sale',
  'txdetail.audit.event.shift_auto_closed': 'Shift closed by itself, drawer not counted',
  'txdetail.audit.event.supplier_bill_overpaid': 'Supplier paid more than their bill',
  'txdetail.audit.event.pay_out_not_happened': 'Pay-out that never happened',
  'txdetail.audit.event.expense_voided': 'Expense voided',
  'txdetail.audit.event.supplier_bill_cancelled': 'Supplier’s bill cancelled',
  'txdetail.audit.event.delivery_corrected': 'Delivery corrected',
  'txdetail.audit.event.pin_reset': 'PIN reset',
  'audit.shift': 'Worth a look',
  'txdetail.audit.event.sent_unproven': 'Sent later by somebody without the right',
  'txdetail.audit.sentByTpl': 'sent by {name}',
  'txdetail.audit.event.visit_unpaid': 'A booked customer left without paying',
};
