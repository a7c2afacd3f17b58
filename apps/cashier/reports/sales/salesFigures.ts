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

/** The money that came in and stayed. */
export const totalReceived = (summary: SalesSummary): number =>
  summary.gross_sales_minor - refundedMoney(summary) - summary.unpaid_minor;

/** Nobody has entered what these goods cost. */
export const nothingCosted = ({ costed_revenue_minor }: SalesCosts): boolean => costed_revenue_minor === 0;
export const partlyCosted = (costs: SalesCosts): boolean =>
  !nothingCosted(costs) && costs.uncosted_revenue_minor !== 0;

export interface PaymentRow {
  method: string;
  name?: string | undefined;
  count: number;
  /** Less what went back over it; their sum is the money received. */
  amount: number;
}

/** What is on a customer's account is no money yet. */
export const paymentRows = ({ by_payment_method }: Pick<SalesReport, 'by_payment_method'>): PaymentRow[] =>
  by_payment_method
    .filter(({ method }) => method !== 'tab')
    .map(({ method, name, count, gross_minor, refunded_minor }: MethodSales) => ({
      method,
      name,
      count,
      amount: gross_minor - refunded_minor,
    }))
    .sort((a, b) => b.amount - a.amount);

export type TaxKey = 'ppn' | 'pb1' | 'service';

/** A shop charges PPN; the others are named where there are any. */
export function taxTiles(taxes: TaxSums, isShop: boolean): { key: TaxKey; amount: number }[] {
  const rows: { key: TaxKey; amount: number }[] = [
    { key: 'ppn', amount: taxes.ppn_total_minor },
    { key: 'pb1', amount: taxes.pb1_total_minor },
    { key: 'service', amount: taxes.service_charge_total_minor },
  ];
  return rows.filter(({ key, amount }) => amount !== 0 || (isShop ? key === 'ppn' : key === 'pb1'));
}

export type ReconcileKey =
  'net' | 'tax' | 'service' | 'tip' | 'delivery' | 'rounding' | 'refund' | 'unpaid' | 'residual';

/** How the goods sold come to the money received. What is nothing has no line. */
export function reconcile({ summary, taxes }: Pick<SalesReport, 'summary' | 'taxes'>) {
  const lines: [ReconcileKey, number][] = [
    ['net', summary.net_sales_minor],
    ['tax', taxes.ppn_total_minor + taxes.pb1_total_minor],
    ['service', taxes.service_charge_total_minor],
    ['tip', summary.tip_total_minor],
    ['delivery', summary.delivery_total_minor],
    ['rounding', summary.rounding_total_minor],
    // The goods in it are off the net sales already.
    ['refund', summary.refund_pretax_minor - refundedMoney(summary)],
    ['unpaid', -summary.unpaid_minor],
  ];
  const explained = lines.reduce((sum, [, amount]) => sum + amount, 0);
  // Bills that came out of a till's queue with figures that don't agree.
  lines.push(['residual', totalReceived(summary) - explained]);
  return lines.filter(([key, amount]) => key === 'net' || amount !== 0);
}
