import { moneyInShift, NO_MONEY } from '@meradin/domain/shift/moneyIn';
import type { XReport } from '../../api/shift/shiftReports';
import { type TenderLine, tenderLinesUnderRails } from '../close/zReport/tenderLines';

export interface PaidSoFar {
  /** Also for top-ups and debts, which are no sales. */
  received: number;
  money: TenderLine[];
  /** From balances, on account and the like: no money has come in for that. */
  other: TenderLine[];
}

export function paidSoFar(
  report: Pick<XReport, 'payment_breakdown' | 'aggregator_by_method' | 'custom_methods' | 'saldo'>,
): PaidSoFar {
  const lines = tenderLinesUnderRails(report).filter(({ amount }) => amount !== 0);
  return {
    received: moneyInShift(report),
    money: lines.filter(({ method }) => !NO_MONEY.includes(method)),
    other: lines.filter(({ method }) => NO_MONEY.includes(method)),
  };
}
