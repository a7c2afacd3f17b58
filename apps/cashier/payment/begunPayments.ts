import type { Tender } from '@meradin/wire/bills/bills';
import { keepMoneyInHand, type MoneyInHand, moneyInHand } from '../submit/moneyInHand';
import { byCode } from './payingNow';
import { keptStore } from './useKept';

/** Of the bill and its lines; none for what is no order. */
const idsOf = (payment: object) => keptStore<readonly string[]>(payment, 'ids', []);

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

/** What is no order has nothing to stay with. */
export const isKeptWithOrder = (payment: object): boolean => idsOf(payment).get().length > 0;

/** With nothing, once it is on its way: what was taken may not be counted again. */
export function keepHandedOver(payment: object, hand?: MoneyInHand): void {
  if (!isKeptWithOrder(payment)) return;
  // What came by code is known from the server.
  const parts = hand?.parts.filter(({ method }) => method !== byCode.method) ?? [];
  keepMoneyInHand(idsOf(payment).get(), { parts, seen: hand?.seen });
}

let booking: Promise<unknown> = Promise.resolve();

/** Whoever reads a bill meanwhile would count what is being booked twice, or not at all. */
export function readAfter(work: Promise<unknown>): Promise<unknown> {
  booking = work;
  return work;
}
export const handedOverIsBooked = (): Promise<unknown> => booking;
