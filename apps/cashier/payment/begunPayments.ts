import type { Tender } from '@meradin/wire/bills/bills';
import type { Store } from '../platform/createStore';
import { keepMoneyInHand, type MoneyInHand, moneyInHand } from '../submit/moneyInHand';
import { manualTenderTick } from './manualTick';
import { byCode, isOfMember } from './payingNow';
import { choiceOfTender } from './paymentChoice';
import type { BegunPayment } from './press';
import { loadQrisCharge, unheardOf } from './qris/savedCharge';
import { tenderOf } from './tenders';
import { keptStore, peekKept } from './useKept';
import type { WantedPayment } from './wantedPayment';

/** Of the bill and its lines; none for what is no order. */
const idsOf = (payment: object) => keptStore<readonly string[]>(payment, 'ids', () => []);

/**
 * The next press of "pay" on an order begins anew, but not with what the guest has handed over already. Answers
 * that, too.
 */
export function beginPayment(ids: readonly string[]): { payment: object; parts: readonly Tender[] } {
  const payment = {};
  idsOf(payment).set(ids);
  const { parts, seen } = handedOverBefore(payment);
  return { payment, parts: [...parts, ...(seen ? [seen] : [])] };
}

/** The order was only read anew, and the payment goes on. */
export function goOnPaying(read: object | undefined, payment: object | undefined): void {
  if (read && payment) idsOf(payment).set(idsOf(read).get());
}

export const handedOverBefore = (payment: object): MoneyInHand => moneyInHand(idsOf(payment).get());

/** The order is another customer's: whoever had it before pays no part of it from their balance or points. */
export function forgetMembersParts(ids: readonly string[]): void {
  const { parts, seen } = moneyInHand(ids);
  keepMoneyInHand(ids, { parts: parts.filter((part) => !isOfMember(part)), seen });
}

/** What is no order has nothing to stay with. */
export const isKeptWithOrder = (payment: object): boolean => idsOf(payment).get().length > 0;

/** With nothing, once it is on its way: what was taken may not be counted again. */
export function keepHandedOver(payment: object, hand?: MoneyInHand): void {
  if (!isKeptWithOrder(payment)) return;
  // What came by code is known from the server.
  const parts = hand?.parts.filter(({ method }) => method !== byCode.method) ?? [];
  keepMoneyInHand(idsOf(payment).get(), { parts, seen: hand?.seen });
}

/** What has come for a bill by codes. */
export function codeOf({ due, billId, arrived = 0, leftCode }: WantedPayment) {
  const code = billId === undefined ? null : loadQrisCharge(billId);
  const paid = Math.max(arrived, code?.awaitingClose ? code.amount : 0);
  return {
    paid,
    hasCode: (code !== null && !code.isUnheard) || paid > 0,
    /** Nobody has heard yet what became of it, nor may have before this payment was closed and opened again. */
    unheard: code && !code.awaitingClose ? unheardOf(code) : leftCode,
    /** The guest has paid the code, and the bill has grown since. */
    part: paid > 0 && paid < due ? tenderOf(byCode, paid, due) : undefined,
  };
}

/** The one record of a payment: how far it has come, or how it begins. */
export const begunPayment = (payment: object, sum: WantedPayment): Store<BegunPayment> =>
  keptStore(payment, 'begun', () => beginWith(handedOverBefore(payment), sum));

/** Nobody has typed, ticked or handed over anything yet, no code is shown, and nothing is on its way. */
export function isUntouched(payment: object | undefined, billId: string | undefined): boolean {
  const begun = payment && peekKept<BegunPayment>(payment, 'begun');
  if (begun?.at !== 'open' || (billId && loadQrisCharge(billId))) return false;
  const { parts, seen, typed, points, voucherCode, openCode } = begun;
  return parts.length === 0 && !seen && !typed && points === 0 && !voucherCode && !openCode;
}

function beginWith(hand: MoneyInHand, sum: WantedPayment): BegunPayment {
  const { uncertain } = sum;
  const { part, hasCode } = codeOf(sum);
  const given = uncertain?.at(-1) ?? sum.inHand;
  const parts = uncertain?.slice(0, -1) ?? [...(part ? [part] : []), ...hand.parts];
  const seen = given && manualTenderTick(given.method) ? given : uncertain ? undefined : hand.seen;
  const known = given ?? seen;
  return {
    parts,
    seen,
    way: !given && hasCode && !part ? byCode : known && choiceOfTender(known),
    typed: given ? String(given.tendered_amount ?? given.amount) : '',
    isSplit: parts.length > 0,
    arrived: part?.amount ?? 0,
    came: part,
    points: 0,
    voucherCode: '',
    doubted: 0,
    ...(uncertain ? { at: 'unsure', tenders: uncertain } : { at: 'open' }),
  };
}

let booking: Promise<unknown> = Promise.resolve();

/** Whoever reads a bill meanwhile would count what is being booked twice, or not at all. */
export function readAfter(work: Promise<unknown>): Promise<unknown> {
  booking = work;
  return work;
}
export const handedOverIsBooked = (): Promise<unknown> => booking;
