import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import type { BonAccount } from './bonAccount';
import { byCode, isBalance, leftToPay, payingNow } from './payingNow';
import { choiceOfTender, type PaymentChoice } from './paymentChoice';
import type { MemberPoints } from './pointsOffer';
import { loadQrisCharge } from './qris/savedCharge';
import type { MemberSaldo } from './SaldoPanel';
import { tenderOf } from './tenders';
import type { useHandedOver } from './useHandedOver';
import { useKept } from './useKept';
import type { Booking, useTaking } from './useTaking';
import { useVoucher } from './useVoucher';
import { useWayToPay } from './useWayToPay';

export interface Wanted extends Booking {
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
  askedFor?: readonly string[] | undefined;
  /** A voucher may pay a part of it, or all. */
  takesVoucher?: boolean | undefined;
  /** What the guest has handed over already. */
  inHand?: Tender | undefined;
  /** Stands there whatever is pressed. */
  warning?: string | undefined;
}

/** What has come for the bill by codes. */
export function codeOf({ due, billId, arrived }: Pick<Wanted, 'due' | 'billId' | 'arrived'>) {
  const code = billId === undefined ? null : loadQrisCharge(billId);
  const paid = Math.max(arrived ?? 0, code?.awaitingClose ? code.amount : 0);
  return {
    paid,
    hasCode: code !== null || paid > 0,
    /** The guest has paid the code, and the bill has grown since. */
    part: paid > 0 && paid < due ? tenderOf(byCode, paid, due) : null,
  };
}

/** How the guest pays what is open now, as chosen and typed so far, and what that comes to. */
export function useChosenWay(
  payment: object,
  sum: Wanted,
  about: {
    code: ReturnType<typeof codeOf>;
    hand: ReturnType<typeof useHandedOver>;
    taking: ReturnType<typeof useTaking>;
  },
) {
  const { due, billId, account, saldo, uncertain: before } = sum;
  const { code } = about;
  const { parts, seen } = about.hand;
  const { isBusy, uncertain } = about.taking;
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
  const isNothingDue = isPaid || (due === 0 && !code.hasCode);
  const way = useWayToPay(payment, {
    first: given ? choiceOfTender(given) : firstChoice(code.hasCode && !code.part, seen),
    special: {
      byCode: billId !== undefined && !isSplit,
      onAccount: account !== undefined,
      byVoucher: sum.takesVoucher,
      fromBalance: balance > 0 || uncertain?.some(isBalance),
      inPoints: offer !== undefined,
      only: sum.methods,
    },
    askedFor: parts.length > 0 ? undefined : sum.askedFor,
    isSettled: isNothingDue || isCredited,
    hasCode: code.hasCode,
    isSent: isBusy || uncertain !== undefined,
  });
  /** Paid by code: the bill has only to be closed with it. */
  const [arrived, setArrived] = useKept(payment, 'arrived', code.part?.amount ?? 0);
  const ticked = seen?.amount === open;
  const now = payingNow(way.choice, left, {
    typed,
    ticked,
    isSplit,
    arrived,
    account,
    isOnline: way.isOnline,
    voucherCode: voucher.code,
  });
  return {
    left,
    way,
    now,
    voucher,
    pickPoints,
    typed,
    setTyped,
    isSplit,
    setSplit,
    ticked,
    arrived,
    setArrived,
    isCredited,
    isNothingDue,
  };
}

function firstChoice(hasCodeForAll: boolean, seen: Tender | undefined): PaymentChoice | undefined {
  if (hasCodeForAll) return byCode;
  return seen && choiceOfTender(seen);
}
