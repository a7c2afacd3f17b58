import Type, { type Static } from 'typebox';
import { Money, Time } from '../fields.ts';

const Text = Type.Optional(Type.String());

/** Each has a text in the till: an owner reads what happened, not its name. */
export const AUDIT_KINDS = [
  // Of a sale
  'void',
  'refund',
  'paid_after_void',
  'paid_twice',
  'paid_lost_bill',
  'line_cancelled',
  'payment_method_corrected',
  'payment_taken_back',
  'overpayment_returned',
  'hand_back_differs',
  'discount_over_limit',
  'price_below_menu',
  'staff_payout',
  'line_staff_corrected',
  'promotion_differs',
  'payment_method_off',
  'debt_above_sale',
  'debt_of_nobody',
  'bill_figures_differ',
  'rental_price_differs',
  'rental_told_late',
  'voucher_value_missing',
  'loyalty_points_missing',
  'qris_money_to_return',
  'qris_payment_refunded',
  'titipan_repriced',
  'titipan_cancelled',
  'titipan_unclaimed',
  'titipan_taken_after_end',
  'titipan_here_again',
  'preorder_cancelled',
  'preorder_forfeited',
  'preorder_unavailable',
  'preorder_split',
  // Of a shift
  'shift_close_with_variance',
  'shift_auto_closed',
  'float_corrected',
  'pay_in',
  'pay_out',
  'drop',
  'no_sale',
  'supplier_bill_overpaid',
  'pay_out_not_happened',
  'cash_corrected',
  'staff_payout_undone',
  'expense_voided',
  'supplier_bill_cancelled',
  'delivery_corrected',
  'cart_cleared',
  'visit_unpaid',
  // Of either, out of a queue
  'sent_unproven',
  // Of a person
  'pin_reset',
  'prepaid_time_extended',
  'prepaid_time_taken_over',
  'prepaid_time_removed',
  'membership_changed',
  'membership_frozen',
  'membership_unfrozen',
  'membership_taken_over',
  'membership_removed',
  // Of the settings, with the values before and after
  'taxes_changed',
  'payment_methods_changed',
  'module_switched',
  'business_renamed',
  'business_type_changed',
  'limits_changed',
  'hours_changed',
  'rights_changed',
] as const;
export type AuditKind = (typeof AUDIT_KINDS)[number];

/** Something about an order or a shift that an owner may want to look into. */
export const OrderAuditEvent = Type.Object({
  event_type: Type.String(),
  occurred_at: Time,
  /** The reason that was given, or what it was about. */
  payload_summary: Type.String(),
  actor_name: Text,
  approver_name: Text,
  /** Who sent it out of a queue without having the right. */
  sender_name: Text,
  /** Only the till says who did or approved it. */
  is_unproven: Type.Optional(Type.Boolean()),
  amount_minor: Type.Optional(Money),
  /** Of a line. */
  item_name: Text,
  /** Of a payment that was booked as another. */
  payment_id: Text,
  from_method: Text,
  to_method: Text,
  /** Of the outlet's own methods. */
  from_name: Text,
  to_name: Text,
});
export type OrderAuditEvent = Static<typeof OrderAuditEvent>;

/** The latest first. */
export const OrderAudit = Type.Object({ events: Type.Array(OrderAuditEvent) });
export type OrderAudit = Static<typeof OrderAudit>;
