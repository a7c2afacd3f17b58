/*
 * Turns a loaded sales report into a print job. The hook gathers language, labels and toast while
 * rendering and returns a function that does the work on a press. That function stops if printing
 * isn't possible, renders the slip with its texts already translated, queues it and then shows a
 * toast.
 */
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { dateNow } from '../../api/http/serverClock';
import { getOutlet } from '../../api/outlet/outlets';
import type { SalesReportParams } from '../../api/reports/salesReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { useToast } from '../../kit/toast/useToast';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { renderSalesSummary } from '../../printer/slips/renderSalesSummary';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { formatReportWindow } from '../period/formatReportWindow';
import { useAllKey } from '../sales/OutletChoice';
import { linesToMoney, moneyRows, refundedMoney, totalReceived } from '../sales/salesFigures';

/** Puts the sums of a report on paper. */
export function usePrintSales({ from, to, outletId }: SalesReportParams) {
  const t = useT();
  const lang = useCurrentLang();
  const toast = useToast();
  const { labelOf } = usePaymentMethods();
  const allKey = useAllKey();
  return (report: SalesReport) => {
    // Has to come first: when it says no, nothing is queued and no toast claims that something is
    // printing.
    if (!ensureCanPrint()) return;
    const { summary, credit } = report;
    // Looked up at the press. Without a matching outlet the slip carries the translated `allKey`
    // text, and `printedBusinessName` is given that same text.
    const outletName = getOutlet(outletId)?.name ?? t(allKey);
    // One text for both the job's label in the queue and the slip itself, so the two name the same
    // period.
    const rangeLabel = formatReportWindow(from, to, langToLocale(lang));
    enqueuePrint({
      kind: 'summary',
      label: `${t('tx.more.printSummary')} · ${rangeLabel}`,
      payload: renderSalesSummary({
        tenantName: printedBusinessName(outletName) || undefined,
        outletName,
        rangeLabel,
        printedAt: dateNow(),
        grossRevenue: summary.gross_sales_minor,
        refund: refundedMoney(summary),
        toMoney: linesToMoney(summary).map(([textKey, amount]) => ({ label: t(textKey), amount })),
        revenue: totalReceived(summary),
        avg: summary.average_ticket_minor,
        debt: summary.unpaid_minor,
        refundCount: summary.refund_count,
        count: summary.transactions_count,
        debtCount: credit.count,
        voidCount: summary.void_count,
        payments: moneyRows(report).map(({ method, name, count, amount }) => ({
          label: labelOf(method, name),
          count,
          amount,
        })),
        lang,
      }),
    });
    // Follows the queueing without waiting for the paper, so it tells of a job handed over, not of
    // one finished.
    toast.show(t('tx.toast.printing'));
  };
}
