import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { ZReportSummary } from '../../api/shift/shiftReports';
import { rowLine } from '../../printer/escpos';
import type { SectionPrint } from './sectionPrint';

/** What each waiter has brought in, such as for sharing the tips. */
export const waiterLines = (
  { by_waiter: sums }: Pick<ZReportSummary, 'by_waiter'>,
  { t }: SectionPrint,
): string =>
  sums?.length
    ? `${t('closeShift.byWaitress.title')}\n${sums
        .map(({ waiter_name, tx_count, gross_minor }) =>
          rowLine(
            `${waiter_name || t('closeShift.byWaitress.unnamed')} (${tx_count})`,
            formatNumber(gross_minor),
          ),
        )
        .join('')}`
    : '';
