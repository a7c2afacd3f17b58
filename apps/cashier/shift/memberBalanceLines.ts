import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { XReport, ZReportSummary } from '../api/shift/shiftReports';
import type { Translate } from '../i18n/translate';
import { rowLine } from '../printer/escpos';

/** Why a shift may have taken more money than it sold for, and sold more than was paid in it. */
export function memberBalanceRows({ saldo }: Pick<XReport, 'saldo'>): [key: string, amount: number][] {
  if (!saldo) return [];
  const rows: [string, number][] = [
    ['closeShift.saldo.in', addAmounts(Object.values<number>(saldo.topups_by_method))],
    ['closeShift.saldo.spent', saldo.spent],
  ];
  return rows.filter(([, amount]) => amount !== 0);
}

export const memberBalanceLines = (summary: Pick<ZReportSummary, 'saldo'>, { t }: { t: Translate }): string =>
  memberBalanceRows(summary)
    .map(([key, amount]) => rowLine(t(key), formatNumber(amount)))
    .join('');
