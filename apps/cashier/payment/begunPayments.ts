import type { Tender } from '@meradin/wire/bills/bills';
import { createStore } from '../platform/createStore';
import { keptStore, peekKept } from './useKept';

/** An order that somebody has begun to pay. */
interface Begun {
  /** Of the bill and its lines: an order may wait meanwhile, and come back as another one. */
  ids: readonly string[];
  payment: object;
}

const MOST = 50;
const begun = createStore<readonly Begun[]>([]);

const partsOf = (payment: object): readonly Tender[] =>
  peekKept<readonly Tender[]>(payment, 'parts') ?? peekKept<readonly Tender[]>(payment, 'carried') ?? [];
const isPaid = (payment: object): boolean => peekKept(payment, 'sale') !== undefined;

/**
 * The next press of "pay" on an order begins anew, but not with what the guest has handed over already: a card that was
 * charged stays charged, whatever is ordered since.
 */
export function beginPayment(ids: readonly string[]): object {
  const before = begun.get().findLast((each) => each.ids.some((id) => ids.includes(id)));
  const payment = {};
  if (before && !isPaid(before.payment)) keptStore(payment, 'carried', partsOf(before.payment));
  begun.set((all) => [...all.filter((each) => each !== before), { ids, payment }].slice(-MOST));
  return payment;
}

/** The order was only read anew, and the payment goes on. */
export const goOnPaying = (read: object | undefined, payment: object | undefined): void =>
  begun.set((all) => all.map((each) => (payment && each.payment === read ? { ...each, payment } : each)));
