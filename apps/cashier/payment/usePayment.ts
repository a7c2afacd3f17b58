import { loyaltyValueFor } from '@meradin/domain/customers/points';
import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { useEffect, useEffectEvent, useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { isKeptWithOrder } from './begunPayments';
import type { BonAccount } from './bonAccount';
import { manualTenderTick } from './manualTick';
import { byCode, isBalance, leftToPay, payingNow } from './payingNow';
import { choiceOfTender, type PaymentChoice } from './paymentChoice';
import type { MemberPoints } from './pointsOffer';
import { loadQrisCharge } from './qris/savedCharge';
import { useQrisCharge } from './qris/useQrisCharge';
import type { MemberSaldo } from './SaldoPanel';
import { amountOf, tenderOf } from './tenders';
import { useHandedOver } from './useHandedOver';
import { useKept } from './useKept';
import { type Booking, useTaking } from './useTaking';
import { useVoucher } from './useVoucher';
import { useWayToPay } from './useWayToPay';

export type Payment = ReturnType<typeof usePayment>;

interface Wanted extends Booking {
  due: number;
  /** Stays the same for as long as it is this payment. */
  about?: object | undefined;
  /** Has come for it by codes, at whichever till: that is the first part. */
  arrived?: number | undefined;
  /** Makes a code for what is no bill. */
  makeCode?: ((amount: number) => Promise<QrisCharge>) | undefined;
  account?: BonAccount | undefined;
  saldo?: MemberSaldo | undefined;
  points?: MemberPoints | undefined;
  methods?: readonly string[] | undefined;
  /** A voucher may pay a part of it, or all. */
  takesVoucher?: boolean | undefined;
  /** What the guest has handed over already. */
  inHand?: Tender | undefined;
  /** Stands there whatever is pressed. */
  warning?: string | undefined;
}

/** One payment, from the choice of the method to the change. */
export function usePayment(sum: Wanted) {
  const { due, billId, makeCode, account, saldo, methods, takesVoucher, uncertain: before } = sum;
  const [own] = useState({});
  const payment = sum.about ?? own;
  const t = useT();
  const code = billId === undefined ? null : loadQrisCharge(billId);
  const paidByCode = Math.max(sum.arrived ?? 0, code?.awaitingClose ? code.amount : 0);
  const hasCode = code !== null || paidByCode > 0;
  /** The guest has paid the code, and the bill has grown since. */
  const partByCode = paidByCode > 0 && paidByCode < due ? tenderOf(byCode, paidByCode, due) : null;
  const hand = useHandedOver(payment, { sent: before, arrived: partByCode, inHand: sum.inHand });
  const { parts, seen } = hand;
  const taking = useTaking(payment, sum, hand);
  const { isBusy, uncertain, sale } = taking;

  const given = before?.at(-1) ?? sum.inHand;
  const [typed, setTyped] = useKept(
    payment,
    'typed',
    given ? String(given.tendered_amount ?? given.amount) : '',
  );
  const [isSplit, setSplit] = useKept(payment, 'isSplit', parts.length > 0);
  const voucher = useVoucher(payment);
  const [pointsPicked, pickPoints] = useKept(payment, 'points', 0);
  const left = leftToPay({
    due,
    parts,
    voucher: voucher.found?.value_minor,
    saldo: saldo?.balance,
    points: sum.points,
    picked: pointsPicked,
  });
  const { credit, open, isPaid, balance, offer } = left;
  const isCredited = credit > 0 && open === 0;
  /** A code that the guest has must be ended first. */
  const isNothingDue = isPaid || (due === 0 && !hasCode);

  const way = useWayToPay(payment, {
    first: given ? choiceOfTender(given) : firstChoice(hasCode && !partByCode, seen),
    special: {
      byCode: billId !== undefined && !isSplit,
      onAccount: account !== undefined,
      byVoucher: takesVoucher,
      fromBalance: balance > 0 || uncertain?.some(isBalance),
      inPoints: offer !== undefined,
      only: methods,
    },
    isSettled: isNothingDue || isCredited,
    hasCode,
    isSent: isBusy || uncertain !== undefined,
  });
  const { choice, labelOf } = way;
  /** Paid by code: the bill has only to be closed with it. */
  const [arrived, setArrived] = useKept(payment, 'arrived', partByCode?.amount ?? 0);
  const [armed, setArmed] = useState(0);
  const isSeen = useIsSeen(`${armed}`);
  /** Good to know, and nothing is wrong. */
  const [news, setNews] = useState(
    partByCode ? t('qris.partPaidTpl', { amount: fmtIDR(partByCode.amount) }) : undefined,
  );

  const tick = manualTenderTick(choice.method);
  const ticked = seen?.amount === open;
  const now = payingNow(choice, left, {
    typed,
    ticked,
    isSplit,
    arrived,
    account,
    isOnline: way.isOnline,
    voucherCode: voucher.code,
  });
  const { isCash, isByCode, isByVoucher, isFromBalance, isOnAccount, isHeld, handedOver, isCovered } = now;
  const { points, isTyped, bigChange } = now;
  const canPay = uncertain !== undefined || now.isReady;

  const startOver = () => {
    if (seen) hand.change({ seen: undefined });
    taking.startOver();
    if (isSplit) setTyped('');
  };

  /** One way after the other: the next one begins with what this part leaves. */
  const addPart = (part: Tender) => {
    hand.change({ parts: [...parts, part], seen: undefined });
    way.pick(undefined);
    setSplit(true);
    setTyped('');
  };

  // The sum is another one since, by a tip or by what another till has changed: what has come is the first part of it.
  const isOff = seen !== undefined && !ticked && !isSplit && !isBusy && !uncertain && !sale;
  const keepSeen = useEffectEvent(() => {
    taking.startOver();
    addPart(seen!);
    setNews(t('paysheet.seenTpl', { amount: fmtIDR(seen!.amount) }));
  });
  useEffect(() => {
    if (isOff) keepSeen();
  }, [isOff]);

  const take = (last = tenderOf(choice, handedOver, open)) =>
    taking.take(
      [
        ...(credit > 0 ? [{ method: 'voucher', amount: credit }] : []),
        ...parts,
        ...(isCredited || isPaid ? [] : [last]),
      ],
      {
        extras: voucher.found && credit > 0 ? { voucherCode: voucher.found.code } : {},
        labelOf,
        failedKey: arrived ? 'error.qrisSettledCloseFailed' : 'paysheet.failed',
      },
    );

  /** Closes the bill with what came by code; what the bill has grown by since is still to pay. */
  const finishQRISClose = async (amount: number) => {
    setArrived(amount);
    const tender = tenderOf(byCode, Math.min(amount, open), open);
    if (amount >= open) return take(tender);
    addPart(tender);
    setNews(t('qris.partPaidTpl', { amount: fmtIDR(amount) }));
  };
  const qris = useQrisCharge({
    billId,
    make: makeCode,
    due: open,
    paid: paidByCode,
    active: isByCode && !isSplit && arrived === 0 && !sale,
    onSettled: finishQRISClose,
  });

  const redeem = () =>
    taking.whileBusy(async () => {
      await voucher.lookUp();
      way.pick(undefined);
      setTyped('');
    }, 'voucher.failed');

  const pay = useOneAtATime(async () => {
    if (sale || !canPay || taking.taking.get()) return;
    if (uncertain) return take();
    if (isByVoucher) return redeem();
    if (isByCode) return finishQRISClose(arrived);
    if (!isCovered) {
      const part = tenderOf(choice, handedOver, open);
      taking.startOver();
      if (isHeld) addPart(part);
      else {
        hand.change({ parts: [...parts, part], seen: undefined });
        setTyped('');
      }
    } else if (bigChange > 0 && bigChange !== armed) setArmed(bigChange);
    // The second of two quick presses has read nothing yet.
    else if (bigChange === 0 || isSeen()) await take();
  });

  const [isWarned, setWarned] = useState(false);
  /** False at the first press where the sheet would forget what the guest has handed over. */
  const mayClose = () => {
    if (parts.length === 0 || isKeptWithOrder(payment) || isWarned) return true;
    setWarned(true);
    taking.warn(t('paysheet.partsGoTpl', { amount: fmtIDR(amountOf(parts)) }));
    return false;
  };

  /** What a member has to pay with, by the tile. */
  const holdings: Readonly<Record<string, string | undefined>> = {
    saldo: balance > 0 ? fmtIDR(balance) : undefined,
    loyalty:
      offer &&
      t('paysheet.points.heldTpl', {
        n: fmtCount(offer.balance),
        amount: fmtIDR(loyaltyValueFor(offer.balance, offer.rate)),
      }),
  };

  return {
    groups: way.groups,
    labelOf,
    group: way.group,
    choice,
    /** By which ways all of it is paid, as far as anybody knows by now. */
    ways: [...parts.map(({ method }) => method), ...(isPaid ? [] : [way.wanted.method])],
    pick: async (next: PaymentChoice) => {
      // A guest could pay the code as well.
      if (qris.charge && next.method !== byCode.method && !(await qris.end())) return;
      way.pick(next);
      startOver();
    },
    /** The code that the guest scans, while this is how they pay. */
    qris: isByCode && !isSplit ? qris : undefined,
    /** Who pays later, while this is how they pay. */
    account: isOnAccount ? account : undefined,
    /** Whose balance pays, while this is how they pay. */
    saldo: isFromBalance && saldo ? { ...saldo, balance } : undefined,
    holdings,
    /** How many points pay, while this is how they pay. */
    points,
    pickPoints,
    handedOver,
    voucher,
    isByVoucher,
    credit,
    isCredited,
    removeVoucher: () => {
      voucher.remove();
      setTyped('');
      taking.startOver();
    },
    isCash,
    isNothingDue,
    /** Several tenders, added one by one. */
    isSplit,
    setSplit: (split: boolean) => {
      setSplit(split);
      setTyped('');
    },
    parts,
    removePart: (part: Tender) => hand.change({ parts: parts.filter((each) => each !== part) }),
    /** What the parts leave to pay. */
    open,
    typed,
    /** Only cash can be more than what is open. */
    type: (digits: string) => setTyped(isCash || Number(digits) <= open ? digits : String(open)),
    isTyped,
    isCovered,
    tick,
    ticked,
    setTicked: (isThere: boolean) =>
      hand.change({ seen: isThere ? tenderOf(choice, open, open) : undefined }),
    /** The change that waits for a second press. */
    doubtfulChange: armed === bigChange ? armed : 0,
    canPay,
    taking: taking.taking,
    isBusy,
    /** Nothing about the payment can be changed. */
    isFixed: isBusy || qris.isEnding || uncertain !== undefined,
    error: taking.error ?? sum.warning ?? (isByCode ? qris.error : undefined),
    news,
    endsCode: taking.endsCode,
    pay,
    mayClose,
    leave: taking.leave,
    sale,
  };
}

function firstChoice(hasCodeForAll: boolean, seen: Tender | undefined): PaymentChoice | undefined {
  if (hasCodeForAll) return byCode;
  return seen && choiceOfTender(seen);
}
