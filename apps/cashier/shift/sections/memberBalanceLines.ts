/*
 * Turns the member balance figures of a report into rows. `memberBalanceRows` nets them into two
 * amounts under text keys, while `saldoZLines` lists each movement under a translated label, which
 * `memberBalanceLines` then makes into slip text.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { SaldoFigures } from '@meradin/wire/shift/shiftSections';
import type { XReport, ZReportSummary } from '../../api/shift/shiftReports';
import { rowLine } from '../../printer/escpos';
import type { SectionPrint } from './sectionPrint';

/** Why a shift may have taken more money than it sold for, and sold more than was paid in it. */
export function memberBalanceRows({ saldo }: Pick<XReport, 'saldo'>): [key: string, amount: number][] {
  if (!saldo) return [];
  const { topups_by_method, voided = 0, spent, refunded_to_saldo = 0 } = saldo;
  // Top-ups of 100,000 and 50,000 with 20,000 voided give 130,000 in; 80,000 spent with 5,000
  // refunded gives 75,000.
  const rows: [string, number][] = [
    ['closeShift.saldo.in', addAmounts(Object.values<number>(topups_by_method)) - voided],
    ['closeShift.saldo.spent', spent - refunded_to_saldo],
  ];
  return rows.filter(([, amount]) => amount !== 0);
}

/** Each way in and out of the members' balances, for whoever checks a printed report against them. */
export function saldoZLines(saldo: SaldoFigures, { t, labelOf }: SectionPrint): [string, number][] {
  // Every method that starts with `qris` gets the same name, so two of them print two rows with
  // one label.
  const methodName = (method: string) => {
    if (method === 'cash') return t('closeShift.saldo.cash');
    return method.startsWith('qris') ? 'QRIS' : labelOf(method);
  };
  // Cash comes first, the rest by name, so the order doesn't depend on how the keys arrived.
  const methods = Object.keys(saldo.topups_by_method).sort(
    (a, b) => Number(b === 'cash') - Number(a === 'cash') || (a < b ? -1 : 1),
  );
  const others: [string, number][] = [
    [t('closeShift.saldo.bonus'), saldo.bonus_given],
    [t('closeShift.saldo.voided'), -(saldo.voided ?? 0)],
    [t('closeShift.saldo.used'), saldo.spent],
    [t('closeShift.saldo.refunded'), saldo.refunded_to_saldo ?? 0],
    [t('closeShift.saldo.cashedOut'), -(saldo.cashed_out ?? 0)],
  ];
  // Top-up rows stay even at 0; only the others are dropped then.
  return [
    ...methods.map((method): [string, number] => [
      t('closeShift.saldo.topupTpl', { method: methodName(method) }),
      saldo.topups_by_method[method]!,
    ]),
    ...others.filter(([, amount]) => amount !== 0),
  ];
}

export const memberBalanceLines = ({ saldo }: Pick<ZReportSummary, 'saldo'>, print: SectionPrint): string =>
  saldo
    ? saldoZLines(saldo, print)
        .map(([label, amount]) => rowLine(label, formatNumber(amount)))
        .join('')
    : '';
