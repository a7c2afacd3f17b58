/*
 * Builds orders, lines and payments for tests from defaults, with the fields that a test passes
 * laid over them.
 */
import type { RecentOrder, RecentOrderLine, RecentOrderPayment } from '../api/transactions/recentOrders';

const AT = '2026-03-02T05:00:00.000Z';
/**
 * Fills the kind up to eight signs: 'pay' becomes 'pay00000-0000-4000-8000-000000000000'. Two
 * payments made without an id of their own therefore share one.
 */
const id = (kind: string) => `${kind.padEnd(8, '0')}-0000-4000-8000-000000000000`;

/** One latte, sold at noon in Jakarta and paid in cash. A test names only what matters to it. */
export const aRecentOrder = (more: Partial<RecentOrder> = {}): RecentOrder => {
  const { lines = [aRecentLine()] } = more;
  // Two default lines give 56.000, and the subtotal and the cash payment follow it. A total that
  // is passed in wins over the sum, and the lines are then not checked against it.
  const grand_total = more.grand_total ?? lines.reduce((sum, line) => sum + line.line_total, 0);
  return {
    id: id('0rder'),
    order_number: 'B-0042',
    status: 'closed',
    vertical: 'fnb',
    opened_at: AT,
    closed_at: AT,
    updated_at: AT,
    table_id: null,
    customer_id: null,
    subtotal: grand_total,
    tax_total: 0,
    discount_total: 0,
    service_charge_total: 0,
    rounding_adjustment: 0,
    tip_amount: 0,
    grand_total,
    open_debt_amount: 0,
    refund_count: 0,
    payments: [aRecentPayment({ amount: grand_total })],
    lines,
    ...more,
  };
};

export const aRecentLine = (more: Partial<RecentOrderLine> = {}): RecentOrderLine => ({
  id: id('1ine'),
  name: 'Latte',
  quantity: '1',
  unit_price: 28_000,
  line_subtotal: 28_000,
  line_tax_total: 0,
  line_total: 28_000,
  line_kind: 'item',
  cancelled: false,
  kitchen_state: 'served',
  modifiers: [],
  ...more,
});

export const aRecentPayment = (more: Partial<RecentOrderPayment> = {}): RecentOrderPayment => ({
  id: id('pay'),
  method: 'cash',
  amount: 28_000,
  refunded: 0,
  deposit: false,
  processed_at: AT,
  ...more,
});
