import type { BillLine, FulfillmentType } from '@meradin/wire/bills/bills';
import type { AddedLines, NewOrder, OpenedOrder } from '@meradin/wire/bills/orders';
import { useEffect, useSyncExternalStore } from 'react';
import { aheadOfBill } from '../booking/paidAhead';
import { noteCustomerLinkDropped } from '../customers/customerLink';
import { isCustomerMissing, withCustomerToSend } from '../customers/customerSync';
import { offlineOrderNumber } from '../device/offlineOrderNumber';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { slots } from '../outbox/slots';
import { acquireSharedOrderConnection } from '../stream/stream';
import { isLocalOrderId, newLocalOrderId } from '../write/clientEventId';
import { noteLocalAppend } from '../write/localAppends';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
import {
  findActiveTab,
  getCachedActiveTabs,
  refreshActiveTabsAfter,
  refreshActiveTabsSoon,
  subscribeActiveTabs,
} from './tabsCache';
import { type RoundOptions, roundFields, sendRound } from './tabsRound';
import { whileUnderWay } from './tabsUnderWay';
import type { ActiveTab } from './tabsView';

export interface OpenedTab {
  /** Local while it waits in the queue, and so is the number. */
  order_id: string;
  order_number: string;
  /** Of the lines in the order sent; missing while they wait. */
  line_ids?: string[];
  isQueued: boolean;
}

/**
 * Opens a bill with its first lines. Rejects when the server refuses it; without an answer in time it goes into the
 * queue, and the till works on with a local id.
 */
export async function openTab(body: NewOrder, options: RoundOptions = {}): Promise<OpenedTab> {
  const tableCode = options.tableCode?.trim() || undefined;
  const localOrderNumber = await offlineOrderNumber();
  const write = newWrite(body.client_event_id);
  const ahead = aheadOfBill(body);
  const ticket = {
    lines: body.lines,
    tableCode,
    orderNumber: localOrderNumber,
    ...guestOf(body.customer_name, body.fulfillment_type),
  };
  const entry: EntryOf<'openTab'> = {
    kind: 'openTab',
    ...write,
    body: { client_created_at: write.clientCreatedAt, ...body },
    localOrderId: newLocalOrderId(),
    localOrderNumber,
    tableCode,
    shown: options.shown,
    ...(ahead.length > 0 && { ahead }),
    ...roundFields(options, ticket),
  };
  const send = async () => {
    const answer = await sendWrite<OpenedOrder>(withCustomerToSend(entry));
    noteCustomerLinkDropped(answer);
    return answer;
  };
  const tableLabel = slots.tableLabelFromBody(entry.body);
  const sent = await sendRound(
    {
      entry,
      outletId: body.outlet_id,
      lines: body.lines,
      send: isCustomerMissing(body.customer_id) ? null : send,
      tableLabel,
    },
    options,
  );
  return sent.kind === 'answered'
    ? { ...sent.answer, isQueued: false }
    : { order_id: entry.localOrderId, order_number: localOrderNumber, isQueued: true };
}

export interface AppendOptions extends RoundOptions {
  outletId: string;
  orderNumber?: string;
  customerName?: string;
  fulfillmentType?: FulfillmentType;
  /** For lines that have an id of their own already, such as an order that a guest has sent. */
  clientEventId?: string;
}

export interface AppendedLines {
  isQueued: boolean;
  /** In the order sent; missing while they wait. */
  lineIds?: string[];
  /** By which the lines are recognised on the bill and in the queue. */
  clientEventId: string;
}

/** Adds a round to an open bill, now or through the queue. Rejects when the server refuses it. */
export function appendOrderLines(
  orderId: string,
  lines: readonly BillLine[],
  options: AppendOptions,
): Promise<AppendedLines> {
  const bill = resolveOrderId(orderId);
  const known = findActiveTab(bill);
  const ticket = {
    lines: [...lines],
    tableCode: options.tableCode?.trim() || known?.table_code,
    orderNumber: options.orderNumber?.trim() || known?.order_number,
    ...guestOf(options.customerName, options.fulfillmentType),
  };
  const write = newWrite(options.clientEventId);
  const entry: EntryOf<'addLines'> = {
    kind: 'addLines',
    ...write,
    localOrderId: bill,
    lines: [...lines],
    ...roundFields(options, ticket),
  };
  noteLocalAppend(bill);
  const { outletId } = options;
  const send = isLocalOrderId(bill) ? null : () => sendWrite<AddedLines>(entry);
  const round = { entry, outletId, lines, send };
  const sent = sendRound(round, options).then((outcome) => ({
    clientEventId: write.clientEventId,
    isQueued: outcome.kind === 'queued',
    lineIds: outcome.kind === 'answered' ? outcome.answer.line_ids : undefined,
  }));
  return whileUnderWay(bill, sent);
}

const guestOf = (name: string | undefined, fulfillmentType: FulfillmentType | undefined) =>
  name?.trim() ? { customerName: name.trim(), fulfillmentType } : {};

/** The open bills of an outlet, kept fresh while anything shows them. Null until they are known. */
export function useActiveTabs(outletId: string | undefined): readonly ActiveTab[] | null {
  useEffect(() => {
    if (!outletId) return;
    refreshActiveTabsSoon(outletId);
    return acquireSharedOrderConnection(outletId, (event) => refreshActiveTabsAfter(outletId, event));
  }, [outletId]);
  return useSyncExternalStore(subscribeActiveTabs, () => (outletId ? getCachedActiveTabs(outletId) : null));
}
