import type { Translate } from '../i18n/translate';
import { fmtIDR } from '../kit/format/money';

/** What guests have paid of an open bill; null for nothing. Money by QRIS is there before anybody has booked it. */
export function paidSoFar(paidToDate: number, qrisArrived: number, t: Translate): string | null {
  const notes = [
    paidToDate > 0 && t('order.partPaidTpl', { amount: fmtIDR(paidToDate) }),
    qrisArrived > 0 && t('qris.arrivedTpl', { amount: fmtIDR(qrisArrived) }),
  ];
  return notes.filter(Boolean).join(' · ') || null;
}
