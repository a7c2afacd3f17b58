import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { PrintLang } from '../../printer/printLang';
import { renderSalesSummary, type SalesSummaryInput } from '../../printer/slips/renderSalesSummary';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { openDebts, type TxKpis } from '../states/txFigures';
import { stillOwed } from '../states/txState';

type Figures = Pick<
  SalesSummaryInput,
  'grossRevenue' | 'refund' | 'revenue' | 'avg' | 'debt' | 'refundCount' | 'count' | 'debtCount' | 'voidCount'
>;

/** What the screen says of these orders, and what it has no room for. */
export function salesSummaryFigures(
  orders: readonly RecentOrder[],
  { gross, refundTotal, refundCount, net, count }: TxKpis,
): Figures {
  const owed = orders.filter((order) => stillOwed(order) > 0);
  return {
    grossRevenue: gross,
    refund: refundTotal,
    revenue: net,
    count,
    avg: count > 0 ? Math.round(net / count) : 0,
    debt: openDebts(owed),
    debtCount: owed.length,
    refundCount,
    voidCount: orders.filter(({ status }) => status === 'voided').length,
  };
}

function summarySlipHeader(): Pick<SalesSummaryInput, 'tenantName' | 'outletName'> {
  const outletName = getTillOutlet()?.name ?? '';
  return { tenantName: printedBusinessName(outletName) || undefined, outletName };
}

export const summarySlipBytes = (summary: {
  rangeLabel: string;
  orders: readonly RecentOrder[];
  figures: TxKpis;
  printedAt: Date;
  lang: PrintLang;
}): Uint8Array =>
  renderSalesSummary({
    ...summary,
    ...summarySlipHeader(),
    ...salesSummaryFigures(summary.orders, summary.figures),
  });
