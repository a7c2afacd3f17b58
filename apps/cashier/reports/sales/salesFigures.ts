import { paidWithoutMoney } from '@meradin/domain/money/paidWithoutMoney';
import type {
  MethodSales,
  SalesCosts,
  SalesReport,
  SalesSummary,
  TaxSums,
} from '@meradin/wire/reports/salesReports';

/** What left the drawer and the accounts: cash is handed out rounded. */
export const refundedMoney = ({ refund_amount_minor, refund_rounding_minor }: SalesSummary): number =>
  refund_amount_minor - refund_rounding_minor;

/** The money that came in, whatever it was for, less what went back. Copies on the device may be older than the field. */
export const totalReceived = (summary: SalesSummary): number =>
  summary.received_minor ?? summary.gross_sales_minor - refundedMoney(summary) - summary.unpaid_minor;

type Line = [textKey: string, amount: number];

/** How sales less refunds come to the money that came in. */
export function linesToMoney(summary: SalesSummary): Line[] {
  const { unpaid_minor, paid_ahead_minor = 0, debts_paid_minor = 0 } = summary;
  const received_minor = totalReceived(summary);
  const used = paidWithoutMoney({ ...summary, received_minor, paid_ahead_minor, debts_paid_minor });
  const lines: Line[] = [
    ['ops.reports.money.ahead', paid_ahead_minor],
    ['ops.reports.money.debts', debts_paid_minor],
    ['ops.reports.money.unpaid', -unpaid_minor],
    ['ops.reports.money.used', -used],
  ];
  return lines.filter(([, amount]) => amount !== 0);
}

/** From the sales to the money that came in. Without anything else in between, that says it all. */
export function salesToMoney(summary: SalesSummary): Line[] {
  const refunded = refundedMoney(summary);
  const others = linesToMoney(summary);
  if (refunded === 0 && others.length === 0) return [];
  return [
    ['ops.reports.kpi.beforeRefund', summary.gross_sales_minor],
    ...(refunded === 0 ? [] : [['ops.reports.kpi.refund', -refunded] satisfies Line]),
    ...others,
  ];
}

/** Nobody has entered what these goods cost. */
export const nothingCosted = ({ costed_revenue_minor }: SalesCosts): boolean => costed_revenue_minor === 0;
export const partlyCosted = (costs: SalesCosts): boolean =>
  !nothingCosted(costs) && costs.uncosted_revenue_minor !== 0;

export interface PaymentRow {
  method: string;
  name?: string | undefined;
  count: number;
  /** Less what went back over it; their sum is what was sold and kept. */
  amount: number;
}

export const paymentRows = ({ by_payment_method }: Pick<SalesReport, 'by_payment_method'>): PaymentRow[] =>
  by_payment_method
    .map(({ method, name, count, gross_minor, refunded_minor }: MethodSales) => ({
      method,
      name,
      count,
      amount: gross_minor - refunded_minor,
    }))
    .sort((a, b) => b.amount - a.amount);

/** The same of all money received, whatever it was for. */
export const moneyRows = (report: SalesReport): PaymentRow[] =>
  report.money_by_method?.map(({ amount_minor: amount, times: count, ...row }) => ({
    ...row,
    count,
    amount,
  })) ?? paymentRows(report);

export type TaxKey = 'ppn' | 'pb1' | 'entertainment' | 'service';

/** A shop charges PPN; the others are named where there are any. */
export function taxTiles(taxes: TaxSums, isShop: boolean): { key: TaxKey; amount: number }[] {
  const rows: { key: TaxKey; amount: number }[] = [
    { key: 'ppn', amount: taxes.ppn_total_minor },
    { key: 'pb1', amount: taxes.pb1_total_minor },
    // Copies on the device may be older than the field.
    { key: 'entertainment', amount: taxes.pajak_hiburan_total_minor ?? 0 },
    { key: 'service', amount: taxes.service_charge_total_minor },
  ];
  return rows.filter(({ key, amount }) => amount !== 0 || (isShop ? key === 'ppn' : key === 'pb1'));
}

/** How the goods sold come to the money received. What is nothing has no line. */
export function reconcile({ summary, taxes }: Pick<SalesReport, 'summary' | 'taxes'>): Line[] {
  const { ppn_total_minor: ppn, pb1_total_minor: pb1, pajak_hiburan_total_minor: entertainment = 0 } = taxes;
  const lines: Line[] = [
    ['ops.reports.reconcile.net', summary.net_sales_minor],
    ['ops.reports.reconcile.tax', ppn + pb1 + entertainment],
    ['ops.reports.reconcile.service', taxes.service_charge_total_minor],
    ['ops.reports.reconcile.tip', summary.tip_total_minor],
    ['ops.reports.reconcile.delivery', summary.delivery_total_minor],
    ['ops.reports.reconcile.rounding', summary.rounding_total_minor],
    // The goods, tips and taxes in it are off the sums above already.
    [
      'ops.reports.reconcile.refund',
      summary.refund_pretax_minor +
        (summary.refund_tip_minor ?? 0) +
        (taxes.refunded_total_minor ?? 0) -
        refundedMoney(summary),
    ],
  ];
  const explained = lines.reduce((sum, [, amount]) => sum + amount, 0);
  // Bills that came out of a till's queue with figures that don't agree.
  lines.push([
    'ops.reports.reconcile.residual',
    summary.gross_sales_minor - refundedMoney(summary) - explained,
  ]);
  return [...lines.filter(([, amount], at) => at === 0 || amount !== 0), ...linesToMoney(summary)];
}
