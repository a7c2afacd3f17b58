/*
 * Chooses the one label and tone that a sale's row shows, or null for an ordinary paid sale. The
 * checks run from top to bottom and the first match wins, so their order is the order of
 * importance.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { Translate } from '../../i18n/translate';
import { isPaidAhead, isReturnedByGateway, refundStateOf, stillOwed, txStateOf } from '../states/txState';
import { givenBackFrom } from '../states/txTenders';
import { isUnsentSale } from './unsentSales';

export interface TxRowState {
  label: string;
  tone: 'gold' | 'rose';
  /** Nothing is left of the amount. */
  strike?: boolean;
}

/** What sets a row apart from an ordinary paid sale. */
export function txRowState(order: RecentOrder, t: Translate): TxRowState | null {
  // Has to come before the check for closed: unsentSale gives these sales that status, and they
  // could end up without a label.
  if (isUnsentSale(order)) return { label: t('tx.row.unsent'), tone: 'gold' };
  if (order.status === 'voided') return { label: t('tx.row.voided'), tone: 'rose', strike: true };
  if (isReturnedByGateway(order)) return { label: t('tx.returns.unrecorded'), tone: 'gold' };
  if (order.overpaid_minor) return { label: t('tx.row.overpaid'), tone: 'gold' };
  const refund = refundStateOf(order);
  if (refund === 'full') return { label: t('tx.row.refundFull'), tone: 'rose', strike: true };
  if (refund === 'partial') {
    const back = givenBackFrom(order);
    // Goods or sessions that no money was paid for.
    const label =
      back > 0
        ? t('tx.row.refundTpl', { amount: formatIDR(back) })
        : t('phone.transaksi.status.refundPartial');
    return { label, tone: 'rose' };
  }
  // Asked before the status, so that a closed sale with an open debt is still marked.
  if (stillOwed(order) > 0) return { label: t('tx.row.owed'), tone: 'gold' };
  if (order.status === 'closed' || isPaidAhead(order)) return null;
  const isPartly = txStateOf(order) === 'partial';
  return { label: t(isPartly ? 'phone.transaksi.status.partial' : 'tx.row.unpaid'), tone: 'gold' };
}
