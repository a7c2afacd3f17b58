import type { Reductions } from '@meradin/wire/bills/reductions';
import { customerIdToSend, isCustomerMissing } from '../customers/customerSync';
import { drain } from '../outbox/drain';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { slots } from '../outbox/slots';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { isLocalOrderId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { dropRecord, keepRecord } from '../write/writeRecords';
import { findActiveTab, noteTaken, showWhile } from './tabsCache';
import { whileUnderWay } from './tabsUnderWay';
import type { ShownReductions } from './writes';

type Change = EntryOf<'moveTable' | 'attachTabCustomer' | 'setTabGuestCount' | 'setTabReductions'>;

/** Rejects when the server refuses; without an answer the change waits in the queue, and the bills show it. */
export async function moveOrderTable(
  orderId: string,
  newTableId: string,
  newTableCode?: string,
): Promise<void> {
  const bill = findActiveTab(orderId);
  const entry: EntryOf<'moveTable'> = {
    kind: 'moveTable',
    ...newWrite(),
    ...slots.needsPrinter(),
    localOrderId: resolveOrderId(orderId),
    newTableId,
    newTableCode,
    fromTableId: bill?.table_id ?? undefined,
  };
  await change(entry, entry.localOrderId);
  if (bill) slots.printKitchenMove(bill, newTableCode);
}

/**
 * Null takes the customer off the bill. Where it is brought to, and what a platform's app shows of it, stay as they are
 * unless that is said too.
 */
export function attachTabCustomer(
  orderId: string,
  customerId: string | null,
  customerName: string | null,
  more: Pick<EntryOf<'attachTabCustomer'>, 'delivery' | 'shownByPlatform'> = {},
): Promise<void> {
  const entry: EntryOf<'attachTabCustomer'> = {
    kind: 'attachTabCustomer',
    ...newWrite(),
    orderId: resolveOrderId(orderId),
    customerId,
    customerName,
    ...more,
  };
  return change(entry, entry.orderId);
}

export function saveTabGuestCount(orderId: string, guestCount: number): Promise<void> {
  const entry: EntryOf<'setTabGuestCount'> = {
    kind: 'setTabGuestCount',
    ...newWrite(),
    orderId: resolveOrderId(orderId),
    guestCount,
  };
  return change(entry, entry.orderId);
}

/** What was taken off the bill, in the place of all that was taken off it before. */
export function saveTabReductions(orderId: string, body: Reductions, shown: ShownReductions): Promise<void> {
  const entry: EntryOf<'setTabReductions'> = {
    kind: 'setTabReductions',
    ...newWrite(),
    orderId: resolveOrderId(orderId),
    body,
    shown,
  };
  return change(entry, entry.orderId);
}

/** By kind and bill. */
const latest = new Map<string, Promise<unknown>>();

/** One that overtook an earlier one of its kind would be undone by it. */
async function change(entry: Change, bill: string): Promise<void> {
  const key = `${entry.kind} ${bill}`;
  const before = latest.get(key);
  const isSecond = () =>
    getLists().queue.some(
      (other) =>
        other.kind === entry.kind &&
        ('localOrderId' in other ? other.localOrderId : 'orderId' in other && other.orderId) === bill,
    );
  const waits = () =>
    isSecond() || isLocalOrderId(bill) || ('customerId' in entry && isCustomerMissing(entry.customerId));
  const send = async () =>
    sendWrite(
      entry.kind === 'attachTabCustomer' && entry.customerId
        ? { ...entry, customerId: customerIdToSend(entry.customerId) }
        : entry,
    );
  const handOver = async () => {
    const record = { entry, outletId: findActiveTab(bill)?.outlet_id ?? '', lineIds: [] };
    const kept = keepRecord(record).catch((error) => {
      console.warn('tabs: a change goes out without its record', error);
    });
    await Promise.all([kept, before?.catch(() => undefined)]);
    try {
      const isBehind = waits();
      const { kind } = await raceOrEnqueue(entry, isBehind ? null : send, TAB_ACK_RACE_MS);
      if (kind === 'answered') noteTaken({ entry });
      // The one before may have arrived already: then nothing else would wake the queue.
      if (isBehind) drain().catch(() => undefined);
    } finally {
      dropRecord(entry.clientEventId);
    }
  };
  // The bill itself may wait in the queue, and so may an earlier change: below them this one wouldn't show.
  const request = whileUnderWay(bill, showWhile(entry, handOver(), { isOnTop: true }));
  latest.set(key, request);
  try {
    await request;
  } finally {
    if (latest.get(key) === request) latest.delete(key);
  }
}
