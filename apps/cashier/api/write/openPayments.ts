import type { Tender } from '@meradin/wire/bills/bills';
import { createStore } from '../../platform/createStore';
import { wasNotSent } from '../http/errors';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { newClientEventId } from './clientEventId';
import { holdPaymentWhile } from './paymentInProgress';
import { isRefusal } from './refusal';

/** Money that was taken of a member without anybody learning whether it was booked. */
export interface OpenPayment {
  clientEventId: string;
  customerId: string;
  outletId: string;
  payment: Tender;
}

/**
 * Payments for what only the server can give. Without an answer, the same one is kept and goes out again, also after a
 * restart: a new one would take the money twice.
 */
export function createOpenPayments<Open extends OpenPayment>(storageKey: string) {
  /** Read when it is first needed: the fast store may not be there before. */
  const open = createStore<readonly Open[] | null>(null);
  const stored = (): readonly Open[] => {
    try {
      const kept: unknown = JSON.parse(getStringSync(storageKey) ?? '[]');
      return Array.isArray(kept) ? kept : [];
    } catch {
      return [];
    }
  };
  const all = () => open.get() ?? stored();
  const of = (customerId: string): Open | undefined => all().find((each) => each.customerId === customerId);
  const keep = (payments: readonly Open[]) => {
    if (payments.length > 0) setStringSync(storageKey, JSON.stringify(payments));
    else deleteSync(storageKey);
    open.set(payments);
  };
  return {
    subscribe: open.subscribe,
    of,
    async pay<Answer>(
      wanted: Omit<Open, 'clientEventId'>,
      send: (payment: Open) => Promise<Answer>,
    ): Promise<Answer> {
      const before = of(wanted.customerId as string);
      const payment = before ?? ({ ...wanted, clientEventId: newClientEventId() } as Open);
      keep([...all().filter(({ customerId }) => customerId !== payment.customerId), payment]);
      const settle = () => keep(all().filter(({ clientEventId }) => clientEventId !== payment.clientEventId));
      try {
        const answer = await holdPaymentWhile(() => send(payment));
        settle();
        return answer;
      } catch (error) {
        if (isRefusal(error) || (!before && wasNotSent(error))) settle();
        throw error;
      }
    },
  };
}
