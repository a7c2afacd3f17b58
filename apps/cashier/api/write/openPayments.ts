import { createChannel } from '../../platform/createChannel';
import { createStore, useStore } from '../../platform/createStore';
import { wasNotSent } from '../http/errors';
import { getActiveTenant } from '../storage/activeTenant';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { OPEN_MEMBER_WRITES_KEY, OPEN_PREPAID_SALES_KEY, PENDING_BOOKINGS_KEY } from '../storage/keys';
import { holdPaymentWhile } from './paymentInProgress';
import { isRefusal } from './refusal';

interface OpenPayment {
  clientEventId: string;
  /** The business that it belongs to. */
  tenantId?: string;
}

/** All places that keep some: they count also before anybody has opened their screens. */
const PLACES = [OPEN_MEMBER_WRITES_KEY, OPEN_PREPAID_SALES_KEY, PENDING_BOOKINGS_KEY] as const;

function stored<Open extends OpenPayment>(place: string): readonly Open[] {
  try {
    const kept: unknown = JSON.parse(getStringSync(place) ?? '[]');
    return Array.isArray(kept) ? kept : [];
  } catch {
    return [];
  }
}

const changes = createChannel('open payments');
export const subscribeOpenPayments = changes.subscribe;

const everywhere = () => PLACES.flatMap((place) => stored<OpenPayment>(place));
/** Earlier versions didn't say whose it was. */
const isOf = ({ tenantId }: OpenPayment, wanted: string) => wanted !== '' && (tenantId ?? wanted) === wanted;
export const isOwnPayment = ({ tenantId }: OpenPayment) => !tenantId || tenantId === getActiveTenant();

/** Of how many nobody knows whether the server has them. */
export const openPaymentCount = () => everywhere().length;
/** Those of the active business. */
export const ownOpenPaymentCount = () => everywhere().filter(isOwnPayment).length;

/**
 * Money taken for what only the server can give. Without an answer nobody knows whether it was booked: the same payment
 * is kept and goes out again, also after a restart, since a new one would take the money twice. `subjectOf` says what
 * can have only one such payment at a time.
 */
export function createOpenPayments<Open extends OpenPayment>(
  storageKey: (typeof PLACES)[number],
  subjectOf: (payment: Open) => string,
) {
  /** Read when it is first needed: the fast store may not be there before. */
  const open = createStore<readonly Open[] | null>(null, 'device');
  let read: readonly Open[] | null = null;
  const all = (): readonly Open[] => {
    read ??= stored<Open>(storageKey);
    return open.get() ?? read;
  };
  const of = (subject: string): Open | undefined => all().find((each) => subjectOf(each) === subject);
  const keep = (payments: readonly Open[]) => {
    if (payments.length > 0) setStringSync(storageKey, JSON.stringify(payments));
    else deleteSync(storageKey);
    open.set(payments);
    changes.emit();
  };
  const forget = ({ clientEventId }: Pick<Open, 'clientEventId'>) =>
    keep(all().filter((each) => each.clientEventId !== clientEventId));
  return {
    subscribe: open.subscribe,
    of,
    forget,
    /** Those of a business, when somebody leaves. */
    ofBusiness: (tenantId: string) => all().filter((each) => isOf(each, tenantId)),
    forgetBusiness(tenantId: string) {
      if (all().some((each) => isOf(each, tenantId))) keep(all().filter((each) => !isOf(each, tenantId)));
    },
    useAll: (): readonly Open[] => useStore(open) ?? all(),
    async pay<Answer>(wanted: Open, send: (payment: Open) => Promise<Answer>): Promise<Answer> {
      const before = of(subjectOf(wanted));
      const payment = before ?? { ...wanted, tenantId: getActiveTenant() ?? undefined };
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
