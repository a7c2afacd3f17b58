import { loyaltyValueFor } from '@meradin/domain/customers/points';
import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiError, DisplayError } from '../api/http/apiError';
import { apiErrorCode } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { isRefusal } from '../api/write/refusal';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { useToast } from '../kit/toast/useToast';
import type { BookedSale } from '../submit/sendPayment';
import { afterPayment, printsByItself } from './afterPayment';
import type { BonAccount } from './bonAccount';
import { manualTenderTick } from './manualTick';
import { isUsable, usualMethodOf } from './methodGroups';
import { type PaidResult, type PaidSale, paidSaleOf } from './paidSale';
import { byCode, isBalance, isVoucher, leftToPay, payingNow } from './payingNow';
import { choiceOfGroup, choiceOfTender, groupOfChoice, type PaymentChoice } from './paymentChoice';
import { isInPoints, type MemberPoints } from './pointsOffer';
import { cancelLiveQris } from './qris/cancelLiveQris';
import { clearQrisCharge, loadQrisCharge } from './qris/savedCharge';
import { useQrisCharge } from './qris/useQrisCharge';
import type { MemberSaldo } from './SaldoPanel';
import { tenderOf } from './tenders';
import { keptStore, useKept } from './useKept';
import { type PaymentMethods, usePaymentMethods } from './usePaymentMethods';
import { useVoucher } from './useVoucher';
import { whenSent } from './whenSent';

export type Payment = ReturnType<typeof usePayment>;

/** What belongs to a payment beside its tenders. */
export interface PaymentExtras {
  /** Pays the tender of the method "voucher". */
  voucherCode?: string;
}

interface Wanted {
  due: number;
  /** Stays the same for as long as it is this payment. */
  about?: object | undefined;
  /** An open bill that the server knows. */
  billId?: string | undefined;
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
  uncertain?: readonly Tender[] | undefined;
  /** What the guest has handed over already. */
  inHand?: Tender | undefined;
  /** Stands where an error would, until something is pressed. */
  notice?: string | undefined;
  /** Stands there whatever is pressed. */
  warning?: string | undefined;
  onAgree?: (() => Promise<boolean>) | undefined;
  onLeave?: (() => Promise<void>) | undefined;
  onPaid?: ((sale: PaidSale, labelOf: PaymentMethods['labelOf']) => void) | undefined;
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
}

/** A quick answer must not make the form flicker, nor wait until it has been drawn. */
const NOTICED_MS = 200;

const inCash: PaymentChoice = { method: 'cash' };
/** What a member has spent at another till meanwhile. */
const GONE: Record<string, ((part: Tender) => boolean) | undefined> = {
  stored_value_insufficient: isBalance,
  loyalty_points_insufficient: isInPoints,
};

/** One payment, from the choice of the method to the change. */
export function usePayment(sum: Wanted) {
  const {
    due,
    billId,
    makeCode,
    account,
    saldo,
    methods,
    takesVoucher,
    uncertain: before,
    onAgree,
    onPay,
  } = sum;
  const [own] = useState({});
  const payment = sum.about ?? own;
  const last = before?.at(-1);
  const given = last ?? sum.inHand;
  const t = useT();
  const toast = useToast();
  const code = billId === undefined ? null : loadQrisCharge(billId);
  const paidByCode = Math.max(sum.arrived ?? 0, code?.awaitingClose ? code.amount : 0);
  const hasCode = code !== null || paidByCode > 0;
  /** The guest has paid the code, and the bill has grown since. */
  const partByCode = paidByCode > 0 && paidByCode < due ? tenderOf(byCode, paidByCode, due) : null;
  const first = given ? choiceOfTender(given) : hasCode && !partByCode ? byCode : undefined;
  const [picked, setPicked] = useKept<PaymentChoice | undefined>(payment, 'picked', first);
  const [typed, setTyped] = useKept(
    payment,
    'typed',
    given ? String(given.tendered_amount ?? given.amount) : '',
  );
  /** The money that somebody has seen outside of the till, such as on the guest's phone. */
  const [seen, setSeen] = useKept(payment, 'seen', given?.amount ?? 0);
  /** Handed over before the sheet was closed; what came by code is known from elsewhere. */
  const [carried] = useKept<readonly Tender[]>(payment, 'carried', []);
  const taken = [partByCode ?? [], carried.filter(({ method }) => method !== byCode.method)].flat();
  const [isSplit, setSplit] = useKept(payment, 'isSplit', (before?.length ?? 0) > 1 || taken.length > 0);
  const [parts, setParts] = useKept<readonly Tender[]>(payment, 'parts', before?.slice(0, -1) ?? taken);
  const isOnline = useOnlineStatus() === 'online';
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
  const { credit, open, balance, offer } = left;
  const [isBusy, setBusy] = useKept(payment, 'isBusy', false);
  /** Nobody knows whether it was taken: until somebody does, only the same payment may be tried again. */
  const [uncertain, setUncertain] = useKept(payment, 'uncertain', before);
  const { groups, labelOf } = usePaymentMethods({
    byCode: billId !== undefined && !isSplit,
    onAccount: account !== undefined,
    byVoucher: takesVoucher,
    fromBalance: balance > 0 || uncertain?.some(isBalance),
    inPoints: offer !== undefined,
    only: methods,
    // A code that the guest has can still be paid.
    isOffline: !isOnline && !hasCode,
  });
  /** Paid by code: the bill has only to be closed with it. */
  const [arrived, setArrived] = useKept(payment, 'arrived', partByCode?.amount ?? 0);
  const [armed, setArmed] = useState(0);
  const isSeen = useIsSeen(`${armed}`);
  /** From the press on, before anything shows it. */
  const taking = keptStore(payment, 'isTaking', false);
  const partPaid = partByCode && t('qris.partPaidTpl', { amount: fmtIDR(partByCode.amount) });
  /** Good to know, and nothing is wrong. */
  const [news, setNews] = useState(partPaid ?? undefined);
  const whyAgain = before?.some(isBalance) ? 'paysheet.balanceUncertain' : 'paysheet.failed';
  const [error, setError] = useState(sum.notice ?? (last ? t(whyAgain) : undefined));
  /** Another till shows it, and the guest could pay it beside what is taken here. */
  const [openCode, setOpenCode] = useKept<string | undefined>(payment, 'openCode', undefined);
  const [sale, setSale] = useKept<PaidSale | undefined>(payment, 'sale', undefined);

  // The outlet's methods may change while the sheet is open. What was sent stays, also when the connection is gone.
  const usable = isBusy || uncertain ? groups : groups.filter(isUsable);
  const known = picked && groupOfChoice(usable, picked);
  const group =
    known ?? usable.find(({ methods }) => !methods.some((method) => isVoucher({ method }))) ?? usable[0]!;
  /** A code that the guest has must be ended first. */
  const isNothingDue = due === 0 && !hasCode;
  const wanted = known && picked ? picked : choiceOfGroup(group, usualMethodOf(group));
  const isCredited = credit > 0 && open === 0;
  const choice = isNothingDue || isCredited ? inCash : wanted;
  /** By what they want to pay, also while nothing is left of it: an offer for that way must not end by itself. */
  const payBy = (choice === wanted ? wanted : (picked ?? wanted)).method;

  const tick = manualTenderTick(choice.method);
  const ticked = seen > 0 && seen === open;
  const now = payingNow(choice, left, {
    typed,
    ticked,
    isSplit,
    arrived,
    account,
    isOnline,
    voucherCode: voucher.code,
  });
  const { isCash, isByCode, isByVoucher, isFromBalance, isOnAccount, isHeld, handedOver, isCovered } = now;
  const { points, isTyped, bigChange } = now;
  const canPay = uncertain !== undefined || now.isReady;

  const startOver = () => {
    setSeen(0);
    setError(undefined);
    setOpenCode(undefined);
    if (isSplit) setTyped('');
  };

  // The sum has grown since, by a tip or by what another till has added: what has come is the first part of it.
  const isShort = seen > 0 && seen < open && tick !== null && !isSplit && !isBusy && !uncertain && !sale;
  const keepSeen = useEffectEvent(() => {
    setParts([...parts, tenderOf(choice, seen, open)]);
    startOver();
    setPicked(undefined);
    setSplit(true);
    setTyped('');
    setNews(t('paysheet.seenTpl', { amount: fmtIDR(seen) }));
  });
  useEffect(() => {
    if (isShort) keepSeen();
  }, [isShort]);

  const show = (paid: PaidSale) => {
    setSale(paid);
    sum.onPaid?.(paid, labelOf);
  };

  const take = async (last = tenderOf(choice, handedOver, open)) => {
    if (onAgree && !(await onAgree())) return;
    const tenders = uncertain ?? [
      ...(credit > 0 ? [{ method: 'voucher', amount: credit }] : []),
      ...parts,
      ...(isCredited ? [] : [last]),
    ];
    taking.set(true);
    const notice = setTimeout(() => setBusy(true), NOTICED_MS);
    setError(undefined);
    let shown = openCode;
    try {
      if (shown) await endOpenCode(shown, t);
      shown = undefined;
      const result = await onPay(tenders, voucher.found ? { voucherCode: voucher.found.code } : {});
      const paid = paidSaleOf(result, tenders);
      show(paid);
      if (billId) clearQrisCharge(billId);
      if (result.kind === 'queued') {
        const { late, sentAs } = result;
        void late.then((booked) => {
          show(adopt(paid, booked));
          if (!booked && sentAs) whenSent(sentAs, (sent) => show(sent ? adopt(paid, sent) : paid));
        });
      }
      afterPayment(paid).catch(() => toast.show(t('tx.toast.printFailed'), { tone: 'danger' }));
    } catch (failure) {
      const isCertain = isRefusal(failure) || failure instanceof DisplayError;
      setUncertain(isCertain ? undefined : tenders);
      // Of a payment that began before a restart, the code isn't known here.
      const isGone = GONE[apiErrorCode(failure) ?? ''];
      setOpenCode(openCodeIn(failure) ?? shown);
      if (isCertain) setParts(parts.filter((part) => !isVoucher(part) && !isGone?.(part)));
      setError(
        !isCertain && tenders.some(isBalance)
          ? t('paysheet.balanceUncertain')
          : translateApiError(failure, t, arrived ? 'error.qrisSettledCloseFailed' : 'paysheet.failed'),
      );
    } finally {
      clearTimeout(notice);
      taking.set(false);
      setBusy(false);
    }
  };

  /** Closes the bill with what came by code; what the bill has grown by since is still to pay. */
  const finishQRISClose = async (amount: number) => {
    setArrived(amount);
    const tender = tenderOf(byCode, Math.min(amount, open), open);
    if (amount >= open) return take(tender);
    setParts([...parts, tender]);
    setPicked(undefined);
    setSplit(true);
    setTyped('');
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

  const leave = async () => {
    setBusy(true);
    try {
      await sum.onLeave?.();
    } catch (failure) {
      setError(translateApiError(failure, t, 'paysheet.failed'));
    } finally {
      setBusy(false);
    }
  };

  const redeem = async () => {
    setBusy(true);
    setError(undefined);
    try {
      await voucher.lookUp();
      setPicked(undefined);
      setTyped('');
    } catch (failure) {
      setError(translateApiError(failure, t, 'voucher.failed'));
    } finally {
      setBusy(false);
    }
  };

  const pay = useOneAtATime(async () => {
    if (sale || !canPay || taking.get()) return;
    if (uncertain) return take();
    if (isByVoucher) return redeem();
    if (isByCode) return finishQRISClose(arrived);
    if (!isCovered) {
      setParts([...parts, tenderOf(choice, handedOver, open)]);
      startOver();
      if (isHeld) {
        setSplit(true);
        setPicked(undefined);
        setTyped('');
      }
    } else if (bigChange > 0 && bigChange !== armed) setArmed(bigChange);
    // The second of two quick presses has read nothing yet.
    else if (bigChange === 0 || isSeen()) await take();
  });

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
    groups,
    labelOf,
    group,
    choice,
    payBy,
    pick: async (next: PaymentChoice) => {
      // A guest could pay the code as well.
      if (qris.charge && next.method !== byCode.method && !(await qris.end())) return;
      setPicked(next);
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
      setError(undefined);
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
    removePart: (part: Tender) => setParts(parts.filter((each) => each !== part)),
    /** What the parts leave to pay. */
    open,
    typed,
    /** Only cash can be more than what is open. */
    type: (digits: string) => setTyped(isCash || Number(digits) <= open ? digits : String(open)),
    isTyped,
    isCovered,
    tick,
    ticked,
    setTicked: (isSeen: boolean) => setSeen(isSeen ? open : 0),
    /** The change that waits for a second press. */
    doubtfulChange: armed === bigChange ? armed : 0,
    canPay,
    taking,
    isBusy,
    /** Nothing about the payment can be changed. */
    isFixed: isBusy || qris.isEnding || uncertain !== undefined,
    error: error ?? sum.warning ?? (isByCode ? qris.error : undefined),
    news,
    /** The next press ends a code that the guest could still pay, and then takes the payment. */
    endsCode: openCode !== undefined,
    pay,
    /** Only the server can say whether it was taken, and it doesn't answer. */
    leave: sum.onLeave && uncertain?.some(isBalance) ? leave : undefined,
    sale,
  };
}

const openCodeIn = (failure: unknown): string | undefined =>
  apiErrorCode(failure) === 'qris_charge_pending' && failure instanceof ApiError
    ? String(failure.body?.payment_id ?? '') || undefined
    : undefined;

/** Where the guest has paid it meanwhile, the server refuses the payment and says so. */
async function endOpenCode(paymentId: string, t: Translate): Promise<void> {
  const outcome = await cancelLiveQris(paymentId);
  if (outcome.kind === 'kept') throw new DisplayError(translateApiError(outcome.error, t, 'qris.notEnded'));
}

/** The server's number takes the place of the device's, which a slip in the guest's hand may bear. */
function adopt(paid: PaidSale, booked: BookedSale | null): PaidSale {
  if (!booked) return { ...paid, isWaiting: true };
  const { member, ...sale } = booked;
  const receipt = paid.receipt && { ...paid.receipt, member };
  return { ...paid, ...sale, receipt, slipNumber: printsByItself() ? paid.orderNumber : undefined };
}
