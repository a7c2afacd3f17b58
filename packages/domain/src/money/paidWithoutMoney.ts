import type { MoneyMinor } from './amounts.ts';

interface MoneyOfDays {
  received_minor: MoneyMinor;
  gross_sales_minor: MoneyMinor;
  refund_amount_minor: MoneyMinor;
  refund_rounding_minor: MoneyMinor;
  paid_ahead_minor: MoneyMinor;
  debts_paid_minor: MoneyMinor;
  unpaid_minor: MoneyMinor;
}

/**
 * What was paid out of balances, points, vouchers and deposits of earlier days: the sales of some days for which no money
 * came in then, and which nobody owes either.
 */
export const paidWithoutMoney = (sums: MoneyOfDays): MoneyMinor =>
  sums.gross_sales_minor -
  (sums.refund_amount_minor - sums.refund_rounding_minor) +
  sums.paid_ahead_minor +
  sums.debts_paid_minor -
  sums.unpaid_minor -
  sums.received_minor;
