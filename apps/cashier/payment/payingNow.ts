import type { Tender } from '@meradin/wire/bills/bills';
import { bigChangeToConfirm } from './bigChange';
import { type DebtAccount, leftOfCeiling } from './debtAccount';
import { manualTenderTick } from './manualTick';
import type { PaymentChoice } from './paymentChoice';
import { isInPoints, type MemberPoints, type PointsOffer, pointsOffer } from './pointsOffer';
import type { UnheardCode } from './qris/savedCharge';
import { amountOf } from './tenders';

export const byCode: PaymentChoice = { method: 'qris_dynamic' };
export const isBalance = ({ method }: Pick<Tender, 'method'>) => method === 'stored_value';
/** Of the member's own: nobody else may pay with it. */
export const isOfMember = (part: Pick<Tender, 'method'>) => isBalance(part) || isInPoints(part);
export const isVoucher = ({ method }: Pick<Tender, 'method'>) => method === 'voucher';

interface LeftToPay {
  /** What the voucher pays. */
  credit: number;
  /** What voucher and parts leave to pay. */
  open: number;
  /** The voucher pays all of that. */
  isCredited: boolean;
  /** The parts pay all of it, or more: something was cancelled since. */
  isPaid: boolean;
  /** Of the member's own money, what the parts leave of it. */
  balance: number;
  /** What the member's points could pay. */
  offer: PointsOffer | undefined;
}

export function leftToPay(sum: {
  due: number;
  /** Already added, one by one. */
  parts: readonly Tender[];
  voucher?: number | undefined;
  saldo?: number | undefined;
  points?: MemberPoints | undefined;
  /** So many of the points; 0 for as many as possible. */
  picked?: number;
}): LeftToPay {
  const { due, parts, voucher = 0, saldo = 0, points, picked = 0 } = sum;
  const unpaid = due - amountOf(parts);
  const credit = Math.max(0, Math.min(voucher, unpaid));
  const open = Math.max(0, unpaid - credit);
  const balance = saldo - amountOf(parts.filter(isBalance));
  const isPaid = parts.length > 0 && unpaid <= 0;
  const isCredited = credit > 0 && open === 0;
  return { credit, open, isCredited, isPaid, balance, offer: pointsOffer(points, { open, parts, picked }) };
}

export type PayingNow = ReturnType<typeof payingNow>;

/** What stands beside the ways to pay. "covered": the voucher pays all of it. "seen": only the cashier can say that it came. */
type Panel = 'covered' | 'amount' | 'seen' | 'code' | 'debt' | 'voucher' | 'balance' | 'points';

const OWN_PANELS: Record<string, Panel | undefined> = {
  [byCode.method]: 'code',
  tab: 'debt',
  voucher: 'voucher',
  stored_value: 'balance',
  loyalty_points: 'points',
};

/** What the next press takes by the chosen method, and whether it may. */
export function payingNow(
  choice: PaymentChoice,
  left: LeftToPay,
  entered: {
    typed?: string;
    /** The cashier has seen the money, or the card's slip. */
    ticked?: boolean;
    /** Several tenders, added one by one. */
    isSplit?: boolean;
    voucherCode?: string;
    /** Came by the code that the guest has scanned. */
    arrived?: number;
    /** Was shown before, and nobody has heard what became of it. */
    unheard?: UnheardCode | undefined;
    account?: DebtAccount | undefined;
    isOnline?: boolean;
  },
) {
  const { open, balance, offer } = left;
  const { typed = '', ticked = false, isSplit = false, account, isOnline = true } = entered;
  const isCash = choice.method === 'cash';
  const by = OWN_PANELS[choice.method];
  /** As much of it as there is; the rest is paid in another way. */
  const held = by === 'balance' ? balance : by === 'points' ? offer?.value : undefined;
  const isHeld = held !== undefined;
  const isTyped = isCash || (isSplit && (!by || by === 'code'));
  const panel: Panel = left.isCredited ? 'covered' : isTyped ? 'amount' : (by ?? 'seen');
  const handedOver = isTyped ? Number(typed) : isHeld ? Math.min(held, open) : open;
  const isCovered = handedOver >= open;

  /** What has to be known or seen before this method counts. */
  const isProven = () => {
    if (by === 'code') return (entered.arrived ?? 0) > 0;
    // Without a connection the guest has the goods already: the server books it and marks it.
    if (by === 'debt')
      return Boolean(account?.customerName) && !(isOnline && (leftOfCeiling(account!, open) ?? 0) < 0);
    if (by === 'voucher') return (entered.voucherCode ?? '').trim() !== '';
    return isTyped || isHeld || ticked;
  };
  return {
    ...left,
    choice,
    isCash,
    panel,
    tick: manualTenderTick(choice.method),
    ticked,
    /** If the cashier sees money on a phone now, it came by this code. */
    unheard: entered.unheard,
    isHeld,
    handedOver,
    isCovered,
    /** Change that looks like a slip of the finger; else 0. */
    bigChange: isCash ? bigChangeToConfirm(handedOver, open) : 0,
    isReady: isProven() && (isCovered || ((isSplit || isHeld) && handedOver > 0)),
  };
}
