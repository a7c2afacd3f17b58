import { loyaltyValueFor } from '@meradin/domain/customers/points';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { codeOf } from './begunPayments';
import { isBalance, leftToPay, payingNow } from './payingNow';
import type { ShownPayment } from './press';
import { usePaymentMethods } from './usePaymentMethods';
import type { WantedPayment } from './wantedPayment';
import { wayToPay } from './wayToPay';

/** What is left to pay, the ways to pay it, and what the next press takes by the chosen one. */
export function usePayingNow(sum: WantedPayment, payment: ShownPayment, isBusy: boolean) {
  const { due, account, saldo } = sum;
  const { parts, isSplit } = payment;
  const unsure = payment.at === 'unsure' ? payment.tenders : undefined;
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const code = codeOf(sum);
  const left = leftToPay({
    due,
    parts,
    voucher: payment.voucher?.value_minor,
    saldo: saldo?.balance,
    points: sum.points,
    picked: payment.points,
  });
  const { open, isPaid, balance, offer } = left;
  /** A code that the guest has must be ended first. */
  const isNothingDue = isPaid || (due === 0 && !code.hasCode);
  const methods = usePaymentMethods({
    byCode: sum.billId !== undefined && !isSplit,
    isPaidByCode: code.paid > 0 && !isSplit,
    onAccount: account !== undefined,
    byVoucher: sum.takesVoucher,
    fromBalance: balance > 0 || unsure?.some(isBalance),
    inPoints: offer !== undefined,
    only: sum.methods,
    isOffline: !isOnline && !code.hasCode,
  });
  const way = wayToPay(methods.groups, {
    picked: payment.way,
    askedFor: parts.length > 0 ? undefined : sum.askedFor,
    isSettled: isNothingDue || left.isCredited,
    isSent: isBusy || unsure !== undefined,
  });
  const ticked = payment.seen?.amount === open;
  return {
    ...payingNow(way.choice, left, { ...payment, ticked, unheard: code.unheard, account, isOnline }),
    ...methods,
    group: way.group,
    /** By which ways all of it is paid, as far as anybody knows by now. */
    ways: [...parts.map(({ method }) => method), ...(isPaid ? [] : [way.wanted.method])],
    isNothingDue,
    paidByCode: code.paid,
    saldo: saldo && { ...saldo, balance },
    /** What a member has to pay with, by the tile. */
    holdings: {
      saldo: balance > 0 ? fmtIDR(balance) : undefined,
      loyalty:
        offer &&
        t('paysheet.points.heldTpl', {
          n: fmtCount(offer.balance),
          amount: fmtIDR(loyaltyValueFor(offer.balance, offer.rate)),
        }),
    },
  };
}
