import type { OutboxEntry, OutboxEntryKind } from '../queue/entry';
import { mapTexts } from './mapTexts';
import { placeholdersIn } from './placeholders';

/** The bill that an entry belongs to. */
export function billRefOf(entry: OutboxEntry): string | null {
  switch (entry.kind) {
    case 'addLines':
    case 'fireCourse':
    case 'closeAndPay':
    case 'moveTable':
      return entry.localOrderId;
    case 'partialPayment':
    case 'redeemVoucher':
    case 'addOrderNote':
      return entry.orderId;
    case 'createDebt':
      return entry.sourceOrderId;
    default:
      return null;
  }
}

export const isLocalCustomer = (id: string) => id.startsWith('cust-local-');

/** The customers made on the device that an entry names, in whatever place. */
export const customerRefsOf = (entry: OutboxEntry): string[] =>
  entry.kind === 'createCustomer' ? [] : placeholdersIn(entry).filter(isLocalCustomer);

/** With a name, that field then says that somebody is missing. */
type Detached = 'removed' | 'null' | { flag: string };

/**
 * The places from which a refused customer is taken out, so that the rest still gets through. All others keep the
 * id, and the server refuses them: a debt without a debtor is nothing.
 */
const detachedPlaces: { [K in OutboxEntryKind]?: Record<string, Detached> } = {
  sale: {
    'body.customer_id': 'removed',
    // Without them the payer would get the membership.
    'body.lines.*.beneficiary_customer_id': { flag: 'beneficiary_missing' },
  },
  openTab: { 'body.customer_id': 'removed' },
  attachTabCustomer: { customerId: 'null' },
  serviceBookingCreate: { 'body.customer_id': 'null' },
  queueWrite: { 'body.customer_id': 'null' },
  rentalStart: { 'body.member_customer_id': 'null' },
  bookingArrive: { 'body.member_customer_id': 'null' },
  rentalEvent: { 'body.customer_id': 'null' },
  rentalTicket: { 'player.new.memberCustomerId': 'null' },
};

/** The entry with the server's id for a customer, or with null without the customer. */
export function withCustomerRef(entry: OutboxEntry, localId: string, to: string | null): OutboxEntry {
  if (!customerRefsOf(entry).includes(localId)) return entry;
  if (to !== null) return mapTexts(entry, (text) => (text === localId ? to : text));
  return Object.entries(detachedPlaces[entry.kind] ?? {}).reduce(
    (present, [place, how]) => without(present, place.split('.'), localId, how),
    entry,
  );
}

/** The very same value when the id doesn't stand in that place. */
function without<T>(value: T, [name = '', ...deeper]: string[], id: string, how: Detached): T {
  if (value === null || typeof value !== 'object') return value;
  if (name === '*' && Array.isArray(value)) {
    const items = value.map((item) => without(item, deeper, id, how));
    return items.some((item, index) => item !== value[index]) ? (items as T) : value;
  }
  const fields = value as Record<string, unknown>;
  if (deeper.length > 0) {
    const inner = without(fields[name], deeper, id, how);
    return inner === fields[name] ? value : { ...value, [name]: inner };
  }
  if (fields[name] !== id) return value;
  if (how === 'null') return { ...value, [name]: null };
  const { [name]: _gone, ...others } = fields;
  return (how === 'removed' ? others : { ...others, [how.flag]: true }) as T;
}

/** Lets the list's entries go without a customer that was refused; answers how many had named it. */
export function detachLocalCustomer(list: OutboxEntry[], localCustomerId: string): number {
  let changed = 0;
  list.forEach((entry, index) => {
    const alone = withCustomerRef(entry, localCustomerId, null);
    if (alone === entry) return;
    list[index] = alone;
    changed += 1;
  });
  return changed;
}
