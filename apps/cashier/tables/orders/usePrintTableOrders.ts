/*
 * Returns a function that builds the summary slip from the given bills and puts it into the print
 * queue. If printing isn't possible it stops before anything is built or queued.
 */
import type { ActiveTab } from '../../api/bills/tabsView';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { buildSummaryBytes } from './buildSummaryBytes';
import { ordersByTable } from './ordersByTable';

/** Puts the open bills on paper, table by table. */
export function usePrintTableOrders(): (bills: readonly ActiveTab[]) => void {
  const t = useT();
  const lang = useCurrentLang();
  const toast = useToast();
  const dueOf = useTabAmountDue();
  return (bills) => {
    if (!ensureCanPrint()) return;
    const outletName = getTillOutlet()?.name ?? '';
    // The payload is finished bytes, so a job that waits in the queue keeps the amounts and the
    // time of the tap.
    enqueuePrint({
      kind: 'summary',
      label: t('tableOrders.print.title'),
      payload: buildSummaryBytes({
        tenantName: printedBusinessName(outletName),
        outletName,
        tables: ordersByTable(bills, dueOf),
        printedAt: dateNow(),
        t,
        lang,
      }),
    });
    // Tells that the job was handed over, not that the paper is out.
    toast.show(t('tx.toast.printing'));
  };
}
