import { createStore, useStore } from '../../platform/createStore';
import { wasNotSent } from '../http/errors';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { holdPaymentWhile } from './paymentInProgress';
import { isRefusal } from './refusal';

/**
 * Money taken for what only the server can give. Without an answer nobody knows whether it was booked: the same payment
 * is kept and goes out again, also after a restart, since a new one would take the money twice. `subjectOf` says what
 * can have only one such payment at a time.
 */
export function createOpenPayments<Open extends { clientEventId: string }>(
  storageKey: string,
  subjectOf: (payment: Open) => string,
) {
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
  let read: readonly Open[] | null = null;
  const all = (): readonly Open[] => {
    read ??= stored();
    return open.get() ?? read;
  };
  const of = (subject: string): Open | undefined => all().find((each) => subjectOf(each) === subject);
  const keep = (payments: readonly Open[]) => {
    if (payments.length > 0) setStringSync(storageKey, JSON.stringify(payments));
    else deleteSync(storageKey);
    open.set(payments);
  };
  const forget = ({ clientEventId }: Pick<Open, 'clientEventId'>) =>
    keep(all().filter((each) => each.clientEventId !== clientEventId));
  return {
    subscribe: open.subscribe,
    of,
    forget,
    useAll: (): readonly Open[] => useStore(open) ?? all(),
    async pay<Answer>(wanted: Open, send: (payment: Open) => Promise<Answer>): Promise<Answer> {
      const before = of(subjectOf(wanted));
      const payment = before ?? wanted;
      if (!before) keep([...all(), payment]);
      try {
        const answer = await holdPaymentWhile(() => send(payment));
        forget(payment);
        return answer;
      } catch (error) {
        if (isRefusal(error) || (!before && wasNotSent(error))) forget(payment);
        throw error;
      }
    },
  };
}
