import { loyaltyValueFor } from '@meradin/domain/customers/points';
import type { Tender } from '@meradin/wire/bills/bills';
import { useEffect, useEffectEvent, useState } from 'react';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { useStore } from '../platform/createStore';
import { begunPayment, codeOf, isKeptWithOrder, keepHandedOver } from './begunPayments';
import { findVoucher } from './findVoucher';
import { manualTenderTick } from './manualTick';
import { byCode, isBalance, leftToPay, type PayingNow, payingNow } from './payingNow';
import type { PaymentChoice } from './paymentChoice';
import { type BegunPayment, type Key, press, type ShownPayment } from './press';
import { useQrisCharge } from './qris/useQrisCharge';
import { amountOf } from './tenders';
import { usePaymentMethods } from './usePaymentMethods';
import { useTaking } from './useTaking';
import type { WantedPayment } from './wantedPayment';
import { wayToPay } from './wayToPay';

export type Payment = ReturnType<typeof usePayment>;

/** One payment, from the choice of the method to the change. */
export function usePayment(sum: WantedPayment) {
  const { due, billId, account, saldo, onLeave } = sum;
  const [own] = useState({});
  const about = sum.about ?? own;
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const begun = begunPayment(about, sum);
  const payment = useStore(begun, shownOf);
  const isBusy = useStore(begun, isLate);
  const taking = useTaking(about, begun, sum);
  const { parts, seen, isSplit, voucher } = payment;
  const unsure = payment.at === 'unsure' ? payment.tenders : undefined;
  const sale = payment.at === 'paid' ? payment.sale : undefined;

  const code = codeOf(sum);
  const left = leftToPay({
    due,
    parts,
    voucher: voucher?.value_minor,
    saldo: saldo?.balance,
    points: sum.points,
    picked: payment.points,
  });
  const { open, isPaid, isCredited, balance, offer } = left;
  /** A code that the guest has must be ended first. */
  const isNothingDue = isPaid || (due === 0 && !code.hasCode);
  const { groups, labelOf } = usePaymentMethods({
    byCode: billId !== undefined && !isSplit,
    isPaidByCode: code.paid > 0 && !isSplit,
    onAccount: account !== undefined,
    byVoucher: sum.takesVoucher,
    fromBalance: balance > 0 || unsure?.some(isBalance),
    inPoints: offer !== undefined,
    only: sum.methods,
    isOffline: !isOnline && !code.hasCode,
  });
  const way = wayToPay(groups, {
    picked: payment.way,
    askedFor: parts.length > 0 ? undefined : sum.askedFor,
    isSettled: isNothingDue || isCredited,
    isSent: isBusy || unsure !== undefined,
  });
  const ticked = seen?.amount === open;
  const now = payingNow(way.choice, left, {
    typed: payment.typed,
    ticked,
    isSplit,
    arrived: payment.arrived,
    unheard: code.unheard,
    account,
    isOnline,
    voucherCode: payment.voucherCode,
  });
  const canPay = unsure !== undefined || (payment.at === 'open' && now.isReady);
  const isSeen = useIsSeen(`${payment.doubted}`);

  const onKey = async (key: Key) => {
    const before = begun.get();
    if (before.at === 'sent') return;
    const next = press(before, key, now);
    if (next.at === 'sent') return taking.take(next, labelOf);
    begun.set(next);
    if (next.parts !== before.parts || next.seen !== before.seen) keepHandedOver(about, next);
  };
  /** What was said of it doesn't hold any more. */
  const startOver = (key: Key) => {
    taking.say(undefined);
    return onKey(key);
  };

  const isOff = payment.at === 'open' && seen !== undefined && !ticked && !isSplit && !isBusy;
  const keepSeen = useEffectEvent(() => startOver({ kind: 'sumChanged' }));
  // Each time: the sum may change while the payment is on its way, and that has to end first.
  useEffect(() => {
    if (isOff) void keepSeen();
  });

  const qris = useQrisCharge({
    billId,
    make: sum.makeCode,
    due: open,
    paid: code.paid,
    active: now.panel === 'code' && payment.arrived === 0 && !sale,
    onSettled: (amount) => onKey({ kind: 'codePaid', amount }),
  });

  const isByCode = now.choice.method === byCode.method;
  const isFixed = isBusy || qris.isEnding || unsure !== undefined;

  const redeem = async () => {
    const look = () => findVoucher(payment.voucherCode, t);
    const found = await taking.ask(payment, look, 'voucher.failed');
    if (found) await onKey({ kind: 'voucher', voucher: found });
  };
  const pay = useOneAtATime(async () => {
    if (!canPay || begun.get().at === 'sent') return;
    if (now.panel === 'voucher' && !unsure) return redeem();
    if (isByCode) return onKey({ kind: 'codePaid', amount: payment.arrived });
    // The second of two quick presses has read nothing yet.
    const isDoubted = now.bigChange > 0 && now.bigChange === payment.doubted;
    if (!isDoubted || isSeen()) await startOver({ kind: 'pay' });
  });

  const { came } = payment;
  // It is only worth a word while it is there and leaves something to pay.
  const isNews = came && open > 0 && parts.includes(came);
  return {
    ...now,
    groups,
    labelOf,
    group: way.group,
    /** By which ways all of it is paid, as far as anybody knows by now. */
    ways: [...parts.map(({ method }) => method), ...(isPaid ? [] : [way.wanted.method])],
    pick: async (next: PaymentChoice) => {
      // A guest could pay the code as well.
      const isEnded = !qris.charge || next.method === byCode.method || (await qris.end());
      if (isEnded) await startOver({ kind: 'way', way: next });
    },
    split: async (isSplit: boolean) => {
      if (!qris.charge || (await qris.end())) await onKey({ kind: 'split', isSplit });
    },
    qris,
    saldo: saldo && { ...saldo, balance },
    /** What a member has to pay with, by the tile. */
    holdings: holdingsOf(left, t),
    voucher,
    voucherCode: payment.voucherCode,
    typeVoucher: (code: string) => startOver({ kind: 'voucherCode', code }),
    removeVoucher: () => startOver({ kind: 'removeVoucher' }),
    isNothingDue,
    isSplit,
    parts,
    typed: payment.typed,
    tick: manualTenderTick(way.choice.method),
    ticked,
    /** The change that waits for a second press. */
    doubtfulChange: payment.doubted === now.bigChange ? payment.doubted : 0,
    canPay,
    begun,
    isBusy,
    /** Nothing about the payment can be changed. */
    isFixed,
    /** A code or a part that was taken is for the sum as it was. */
    isSumFixed: isFixed || parts.length > 0 || (now.panel === 'code' && qris.charge !== undefined),
    error: taking.error ?? sum.warning ?? (isByCode ? qris.error : undefined),
    news: isNews
      ? t(came.method === byCode.method ? 'qris.partPaidTpl' : 'paysheet.seenTpl', {
          amount: fmtIDR(came.amount),
        })
      : undefined,
    /** The next press ends a code that the guest could still pay, and then takes the payment. */
    endsCode: payment.at === 'open' && payment.openCode !== undefined,
    onKey,
    pay,
    mayClose: useCloseWarning(about, payment.at === 'open' && seen ? [...parts, seen] : parts, taking.say),
    /** Only the server can say whether it was taken, and it doesn't answer. */
    leave:
      onLeave && unsure?.some(isBalance) ? () => taking.ask(payment, onLeave, 'paysheet.failed') : undefined,
    sale,
  };
}

/** On its way it stays as it was pressed: what isn't drawn anew holds up nobody. */
const shownOf = (begun: BegunPayment): ShownPayment => (begun.at === 'sent' ? begun.from : begun);
const isLate = (begun: BegunPayment): boolean => begun.at === 'sent' && begun.isLate === true;

/** Of the member's own money and points. */
const holdingsOf = (
  { balance, offer }: Pick<PayingNow, 'balance' | 'offer'>,
  t: Translate,
): Readonly<Record<string, string | undefined>> => ({
  saldo: balance > 0 ? fmtIDR(balance) : undefined,
  loyalty:
    offer &&
    t('paysheet.points.heldTpl', {
      n: fmtCount(offer.balance),
      amount: fmtIDR(loyaltyValueFor(offer.balance, offer.rate)),
    }),
});

/** False at the first press where the sheet would forget what the guest has handed over. */
function useCloseWarning(payment: object, parts: readonly Tender[], warn: (text: string) => void) {
  const t = useT();
  const [isWarned, setWarned] = useState(false);
  return (): boolean => {
    if (parts.length === 0 || isKeptWithOrder(payment) || isWarned) return true;
    setWarned(true);
    warn(t('paysheet.partsGoTpl', { amount: fmtIDR(amountOf(parts)) }));
    return false;
  };
}
