/*
 * Compares what the sales, the shifts and the taxes of a month come to, step by step.
 * `useMonthReport` supplies the month, its tools and the loaded report. The steps become rows,
 * some of which lead to the report behind them, and the `difference` step becomes the verdict in
 * the sum. The taxes are listed under that verdict.
 */
import type { MonthReconciliation } from '@meradin/wire/reports/taxReports';
import { fetchMonthReconciliation } from '../../api/reports/taxReports';
import { useT } from '../../i18n/I18nProvider';
import { useCan } from '../../session/permissions/useCan';
import type { Column } from '../frame/columns';
import { openReport } from '../frame/openReport';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useMonthReport } from '../frame/useMonthReport';
import { openSalesReport } from '../period/chosenPeriod';
import { openZHistory } from '../shifts/openZHistory';

type Step = MonthReconciliation['steps'][number];

/** Always there, whatever they come to: they are what is compared. */
const MAIN: readonly string[] = ['sales', 'received', 'shifts', 'difference'];

/** Whether the sales, the drawers and the taxes of a month tell the same. */
export function MonthReconciliationPane() {
  const t = useT();
  // The two permissions decide which rows lead anywhere; the amounts are shown regardless.
  const maySeeSales = useCan('report.sales.view');
  const maySeeShifts = useCan('report.zreport.view');
  const { load, tools, name, fileMonth, period, outletName } = useMonthReport({
    id: 'reconciliation',
    fetch: fetchMonthReconciliation,
    // A step without an amount counts as zero here, so a month in which nothing has an amount is
    // empty.
    isEmpty: ({ steps }: MonthReconciliation) => steps.every(({ amount_minor = 0 }) => amount_minor === 0),
  });
  const { steps = [], taxes = [] } = load.data ?? {};
  // Undefined while nothing has loaded, and also when the step has no amount. The sum then says
  // that the month is still running; 0 says that all fits, and anything else is shown as the
  // amount.
  const difference = steps.find(({ step }) => step === 'difference')?.amount_minor;
  const columns: readonly Column<Step>[] = [
    { label: 'reports.recon.step', kind: 'text', of: ({ step }) => t(`reports.recon.step.${step}`) },
    {
      label: 'reports.recon.amount',
      kind: 'money',
      // A step without an amount gets past the row filter, since undefined isn't 0, and shows a
      // text in place of the money. A step of exactly 0 stays only if `MAIN` names it.
      of: ({ amount_minor }) => amount_minor ?? t('reports.recon.notComputable'),
    },
  ];
  // Spreading `false` adds nothing, so a missing permission leaves its steps out of the map. Sales
  // and received money both lead to the sales report.
  const leads: Partial<Record<Step['step'], () => void>> = {
    ...(maySeeSales && { sales: () => openSalesReport(period), received: () => openSalesReport(period) }),
    ...(maySeeShifts && { shifts: () => openZHistory(period) }),
  };
  return (
    <TablePane
      id="reconciliation"
      load={load}
      tools={tools}
      empty={t('reports.tax.none', { month: name })}
      rows={steps.filter(({ step, amount_minor }) => amount_minor !== 0 || MAIN.includes(step))}
      columns={columns}
      keyOf={({ step }) => step}
      noteOf={({ step }) => t(`reports.recon.stepSource.${step}`)}
      lead={{
        label: 'reports.open',
        // Asks the same map that `open` calls, so a row offers to open just when there is
        // something to open.
        has: ({ step }) => leads[step] !== undefined,
        open: ({ step }) => leads[step]?.(),
      }}
      file={{ period: name, days: fileMonth, outlet: outletName }}
      sum={
        <ReportSum
          label={t('reports.recon.result')}
          value={
            difference === undefined
              ? t('reports.recon.running')
              : difference === 0
                ? t('reports.recon.fits')
                : difference
          }
          lines={taxes.map(({ code, payable_minor }) => ({
            label: t(`tax.code.${code}`),
            value: payable_minor,
            // PB1 has a report of its own; the other taxes open the one on all taxes, for the same
            // month.
            onPress: () => openReport(code === 'PB1' ? 'pb1' : 'taxPayable', period),
          }))}
        />
      }
    />
  );
}
