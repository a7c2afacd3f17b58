import { isCalledCode } from '@meradin/domain/money/waysToPay';
import type { Tender } from '@meradin/wire/bills/bills';
import type { FoundVoucher } from '../api/customers/vouchers';
import type { MoneyInHand } from '../submit/moneyInHand';
import type { PaidSale } from './paidSale';
import { byCode, type PayingNow } from './payingNow';
import type { PaymentChoice } from './paymentChoice';
import type { UnheardCode } from './qris/savedCharge';
import { tenderOf } from './tenders';

/** What the cashier has said of a payment, and what the guest has handed over while the rest is still to pay. */
interface Entered extends MoneyInHand {
  /** By what the rest is paid; missing while nobody has chosen. */
  way?: PaymentChoice | undefined;
  typed: string;
  /** Several tenders, added one by one. */
  isSplit: boolean;
  /** Came by the code that the guest has scanned: the bill has only to be closed with it. */
  arrived: number;
  /** A part that nobody has typed here. */
  came?: Tender | undefined;
  /** So many of the member's points; 0 for as many as possible. */
  points: number;
  voucherCode: string;
  /** It pays first, whatever pays the rest. */
  voucher?: FoundVoucher | undefined;
  /** Change that looks like a slip of the finger, and waits for a second press. */
  doubted: number;
}

/** A payment as the sheet shows it. */
export type ShownPayment = Entered &
  (
    | {
        at: 'open';
        /** Another till shows this code, and the guest could pay it beside what is taken here. */
        openCode?: UnheardCode | undefined;
      }
    /** Nobody knows whether it was taken: until somebody does, only the same may be tried again. */
    | { at: 'unsure'; tenders: readonly Tender[] }
    | { at: 'paid'; sale: PaidSale }
  );

/** Nothing about it changes before there is an answer. */
export interface SentPayment {
  at: 'sent';
  from: ShownPayment;
  /** None where only a question was sent. */
  tenders: readonly Tender[];
  /** The sheet shows that it waits. */
  isLate?: boolean;
}

export type BegunPayment = ShownPayment | SentPayment;

export type Key =
  | { kind: 'way'; way: PaymentChoice }
  | { kind: 'split'; isSplit: boolean }
  | { kind: 'digits'; digits: string }
  /** The cashier has seen the money, or the card's slip. */
  | { kind: 'tick'; isThere: boolean }
  | { kind: 'points'; points: number }
  | { kind: 'removePart'; part: Tender }
  | { kind: 'voucherCode'; code: string }
  | { kind: 'voucher'; voucher: FoundVoucher }
  | { kind: 'removeVoucher' }
  /** The button that takes the money. */
  | { kind: 'pay' }
  /** The guest has paid the code. */
  | { kind: 'codePaid'; amount: number }
  /** By a tip or by another till: what was seen pays for no more than it was seen for. */
  | { kind: 'sumChanged' };

/** What a key makes of a payment. One that is on its way afterwards has still to be sent. */
export function press(payment: ShownPayment, key: Key, now: PayingNow): BegunPayment {
  if (payment.at === 'paid') return payment;
  if (payment.at === 'unsure') {
    const isAgain = key.kind === 'pay' || key.kind === 'codePaid';
    return isAgain ? { at: 'sent', from: payment, tenders: payment.tenders } : payment;
  }
  const { choice, open } = now;
  const anew = { ...payment, openCode: undefined };
  switch (key.kind) {
    case 'way':
      return {
        ...anew,
        way: key.way,
        seen: undefined,
        typed: payment.isSplit ? '' : payment.typed,
      };
    case 'split':
      return { ...payment, isSplit: key.isSplit, typed: '' };
    case 'digits': {
      // Only cash can be more than what is open.
      const isWhole = now.isCash || Number(key.digits) <= open;
      return { ...payment, typed: isWhole ? key.digits : String(open) };
    }
    case 'tick':
      return { ...payment, seen: key.isThere ? ofCode(now, tenderOf(choice, open, open)) : undefined };
    case 'points':
      return { ...payment, points: key.points };
    case 'removePart':
      return { ...payment, parts: payment.parts.filter((part) => part !== key.part) };
    case 'voucherCode':
      return { ...payment, voucherCode: key.code };
    case 'voucher':
      return { ...payment, voucher: key.voucher, way: undefined, typed: '' };
    case 'removeVoucher':
      return { ...anew, voucher: undefined, voucherCode: '', typed: '' };
    case 'pay': {
      const tender = ofCode(now, tenderOf(choice, now.handedOver, open));
      // What a member has is used up; of anything else, the guest may hand over more.
      if (!now.isCovered) return { ...withPart(anew, tender), way: now.isHeld ? undefined : payment.way };
      const { bigChange } = now;
      return bigChange > 0 && bigChange !== payment.doubted
        ? { ...payment, doubted: bigChange }
        : allOf(payment, tender, now);
    }
    case 'codePaid': {
      const { amount } = key;
      const tender = tenderOf(byCode, amount, open);
      const arrived = { ...payment, arrived: amount };
      // The bill may have grown since.
      return amount >= open ? allOf(arrived, tender, now) : { ...withPart(arrived, tender), came: tender };
    }
    case 'sumChanged':
      return payment.seen ? { ...withPart(anew, payment.seen), came: payment.seen } : payment;
  }
}

/** The cashier has seen the money, and it may have come by the code that was shown before. */
export function ofCode({ unheard }: Pick<PayingNow, 'unheard'>, tender: Tender): Tender {
  const { method, amount, custom_method_id } = tender;
  const isSame = unheard?.amount === amount && isCalledCode(method) && !custom_method_id;
  return isSame ? { ...tender, code_id: unheard.id } : tender;
}

/** One way after the other: the next one begins with what this part leaves. */
const withPart = (payment: ShownPayment, part: Tender): ShownPayment => ({
  ...payment,
  parts: [...payment.parts, part],
  seen: undefined,
  way: undefined,
  isSplit: true,
  typed: '',
});

const allOf = (from: ShownPayment, last: Tender, { credit, isCredited, isPaid }: PayingNow): SentPayment => ({
  at: 'sent',
  from,
  tenders: [
    ...(credit > 0 ? [{ method: 'voucher', amount: credit }] : []),
    ...from.parts,
    ...(isCredited || isPaid ? [] : [last]),
  ],
});
