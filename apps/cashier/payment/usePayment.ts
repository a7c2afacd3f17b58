import { loyaltyValueFor } from '@meradin/domain/customers/points';
import type { Tender } from '@meradin/wire/bills/bills';
import { useEffect, useEffectEvent, useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { isKeptWithOrder } from './begunPayments';
import { manualTenderTick } from './manualTick';
import { byCode, type leftToPay } from './payingNow';
import type { PaymentChoice } from './paymentChoice';
import { useQrisCharge } from './qris/useQrisCharge';
import { amountOf, tenderOf } from './tenders';
import { codeOf, useChosenWay, type Wanted } from './useChosenWay';
import { useHandedOver } from './useHandedOver';
import { useTaking } from './useTaking';

export type Payment = ReturnType<typeof usePayment>;

/** One payment, from the choice of the method to the change. */
export function usePayment(sum: Wanted) {
  const { billId, account, saldo, uncertain: before } = sum;
  const [own] = useState({});
  const payment = sum.about ?? own;
  const t = useT();
  const code = codeOf(sum);
  const hand = useHandedOver(payment, { sent: before, arrived: code.part, inHand: sum.inHand });
  const { parts, seen } = hand;
  const taking = useTaking(payment, sum, hand);
  const { isBusy, uncertain, sale } = taking;
  const chosen = useChosenWay(payment, sum, { code, hand, taking });
  const { left, way, now, voucher, isSplit, ticked, setTyped, setSplit } = chosen;
  const { credit, open, isPaid, balance } = left;
  const { choice, labelOf } = way;
  const { isCash, isByCode, isByVoucher, handedOver, isCovered, bigChange } = now;
  const canPay = uncertain !== undefined || now.isReady;
  const [armed, setArmed] = useState(0);
  const isSeen = useIsSeen(`${armed}`);
  /** A part that nobody has typed here. */
  const [came, setCame] = useState(code.part ? { part: code.part, textKey: 'qris.partPaidTpl' } : undefined);
  // It is only worth a word while it is there and leaves something to pay.
  const isNews = came && open > 0 && parts.some((part) => isSamePart(part, came.part));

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
    setCame({ part: seen!, textKey: 'paysheet.seenTpl' });
  });
  useEffect(() => {
    if (isOff) keepSeen();
  }, [isOff]);

  const take = (last = tenderOf(choice, handedOver, open)) =>
    taking.take(
      [
        ...(credit > 0 ? [{ method: 'voucher', amount: credit }] : []),
        ...parts,
        ...(chosen.isCredited || isPaid ? [] : [last]),
      ],
      {
        extras: voucher.found && credit > 0 ? { voucherCode: voucher.found.code } : {},
        labelOf,
        failedKey: chosen.arrived ? 'error.qrisSettledCloseFailed' : 'paysheet.failed',
      },
    );

  /** Closes the bill with what came by code; what the bill has grown by since is still to pay. */
  const finishQRISClose = async (amount: number) => {
    chosen.setArrived(amount);
    const tender = tenderOf(byCode, Math.min(amount, open), open);
    if (amount >= open) return take(tender);
    addPart(tender);
    setCame({ part: tender, textKey: 'qris.partPaidTpl' });
  };
  const qris = useQrisCharge({
    billId,
    make: sum.makeCode,
    due: open,
    paid: code.paid,
    active: isByCode && !isSplit && chosen.arrived === 0 && !sale,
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
    if (isByCode) return finishQRISClose(chosen.arrived);
    if (!isCovered) {
      const part = tenderOf(choice, handedOver, open);
      taking.startOver();
      if (now.isHeld) addPart(part);
      else {
        hand.change({ parts: [...parts, part], seen: undefined });
        setTyped('');
      }
    } else if (bigChange > 0 && bigChange !== armed) setArmed(bigChange);
    // The second of two quick presses has read nothing yet.
    else if (bigChange === 0 || isSeen()) await take();
  });

  const mayClose = useCloseWarning(payment, parts, taking.warn);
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
    account: now.isOnAccount ? account : undefined,
    /** Whose balance pays, while this is how they pay. */
    saldo: now.isFromBalance && saldo ? { ...saldo, balance } : undefined,
    /** What a member has to pay with, by the tile. */
    holdings: holdingsOf(left, t),
    /** How many points pay, while this is how they pay. */
    points: now.points,
    pickPoints: chosen.pickPoints,
    handedOver,
    voucher,
    isByVoucher,
    credit,
    isCredited: chosen.isCredited,
    removeVoucher: () => {
      voucher.remove();
      setTyped('');
      taking.startOver();
    },
    isCash,
    isNothingDue: chosen.isNothingDue,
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
    typed: chosen.typed,
    /** Only cash can be more than what is open. */
    type: (digits: string) => setTyped(isCash || Number(digits) <= open ? digits : String(open)),
    isTyped: now.isTyped,
    isCovered,
    tick: manualTenderTick(choice.method),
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
    news: isNews ? t(came.textKey, { amount: fmtIDR(came.part.amount) }) : undefined,
    endsCode: taking.endsCode,
    pay,
    mayClose,
    leave: taking.leave,
    sale,
  };
}

const isSamePart = (one: Tender, other: Tender): boolean =>
  one.method === other.method && one.amount === other.amount;

/** Of the member's own money and points. */
const holdingsOf = (
  { balance, offer }: ReturnType<typeof leftToPay>,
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
