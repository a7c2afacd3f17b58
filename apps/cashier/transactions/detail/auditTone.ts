import type { CashierTheme, ToneGroup } from '../../kit/theme/cashierTheme';

const RED = ['void', 'refund', 'shift_force_close_open_tabs', 'qris_money_to_return'];
const GOLD = [
  'manager_override',
  'price_override',
  'shift_close_with_variance',
  'shift_reopened',
  'payment_method_corrected',
  'payment_taken_back',
  'overpayment_returned',
  'hand_back_differs',
  'line_cancelled',
  'discount_over_limit',
  'price_below_menu',
  'promotion_differs',
  'payment_method_off',
  'debt_above_sale',
  'debt_of_nobody',
  'bill_figures_differ',
  'rental_price_differs',
  'rental_told_late',
  'voucher_value_missing',
  'loyalty_points_missing',
  'cart_cleared',
  'visit_unpaid',
  'sent_unproven',
  'paid_after_void',
  'paid_twice',
  'paid_lost_bill',
];

/** How much an event wants to be noticed. */
export const auditTone = (eventType: string, theme: CashierTheme): ToneGroup =>
  RED.includes(eventType) ? theme.tonesRose : GOLD.includes(eventType) ? theme.tonesGold : theme.tonesSteel;
