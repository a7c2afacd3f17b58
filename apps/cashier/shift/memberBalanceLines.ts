import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { ZReportSummary } from '../api/shift/shiftReports';
import type { Translate } from '../i18n/translate';
import { wrapText } from '../printer/escpos';

/** Why the drawer may hold more than was sold, and less than was sold may be in it. */
export function memberBalanceLines(
  { saldo }: Pick<ZReportSummary, 'saldo'>,
  { t }: { t: Translate },
): string {
  if (!saldo) return '';
  const paidIn = addAmounts(Object.values<number>(saldo.topups_by_method));
  return [
    paidIn !== 0 && t('closeShift.saldo.inTpl', { amount: formatIDR(paidIn) }),
    saldo.spent !== 0 && t('closeShift.saldo.spentTpl', { amount: formatIDR(saldo.spent) }),
  ]
    .flatMap((line) => (line ? wrapText(line) : []))
    .map((row) => `${row}\n`)
    .join('');
}
