import type { OpenedOrder } from '@meradin/wire/bills/orders';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { isCustomerMissing, withCustomerToSend } from '../../api/customers/customerSync';
import { apiErrorCode } from '../../api/http/errors';
import { noteAcked } from '../../api/outbox/ids/memos';
import { rememberServerId } from '../../api/outbox/ids/serverIds';
import type { EntryOf, NewOutboxEntry } from '../../api/outbox/queue/entry';
import { cancelEntry } from '../../api/outbox/queue/queue';
import { preorderBoard } from '../../api/preorder/board';
import { keepStopped } from '../../api/preorder/stoppedVisits';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import { holdPaymentWhile } from '../../api/write/paymentInProgress';
import { raceOrEnqueue } from '../../api/write/raceOrEnqueue';
import { isRefusal } from '../../api/write/refusal';
import { sendWrite } from '../../api/write/sendWrite';
import { dropRecord, keepRecord } from '../../api/write/writeRecords';
import { getCatalog } from '../../catalog/useCatalog';
import { settleLiveCart } from '../../submit/liveCart';
import { type SaleResult, sendPayment } from '../../submit/sendPayment';
import { rowFromOpen } from '../../titipan/board/goods';
import { withPaid } from '../board/preorder';
import type { OrderedWrite, VisitWrite } from './visitWrite';

/** The customer waits for the paper. */
const PATIENCE_MS = 1_500;

/** What became of one thing that was ordered. */
export interface Ordered {
  write: OrderedWrite;
  /** As it stands on its paper; missing where the server refused it. */
  row?: TitipanRow;
  isQueued: boolean;
  /** Taken now. */
  paid: number;
  /** Handed over for it, and not booked. */
  unbooked: NonNullable<OrderedWrite['deposits']>;
  /** Why it wasn't ordered, or its deposit wasn't taken. */
  refused?: unknown;
}

export interface SentVisit {
  sale?: SaleResult;
  ahead: readonly Ordered[];
  isQueued: boolean;
  /** Nothing overtakes what waits: once this write has arrived, all have. */
  lastId: string;
}

/**
 * Sends the sale, then each thing that is ordered and its deposit. All of it lies on the device before the first goes
 * out: whatever ends the program, the next start sends what is left, and the server takes nothing twice. Rejects when
 * nothing was booked, or when nobody took a step over: then the same visit has to be sent again.
 */
export const sendVisit = (visit: VisitWrite): Promise<SentVisit> => holdPaymentWhile(() => send(visit));

async function send(visit: VisitWrite): Promise<SentVisit> {
  const { outletId, lineIds, sale: saleWrite } = visit;
  const entries = [
    ...(saleWrite ? [saleWrite.entry] : []),
    ...visit.ahead.flatMap(({ open, deposits }) => [open, ...(deposits ?? [])]),
  ];
  const isKept = await keepAll(visit, entries);
  const drop = () => {
    for (const { clientEventId } of entries) dropRecord(clientEventId);
  };
  let isBooked = false;
  const booked = () => {
    // Paid goods must not stand in the cart of the next start.
    if (!isBooked) settleLiveCart(outletId, lineIds);
    isBooked = true;
  };

  let isQueued = false;
  let sale: SaleResult | undefined;
  if (saleWrite) {
    sale = await sendPayment(saleWrite, isKept).catch((error) => {
      if (isRefusal(error)) drop();
      throw error;
    });
    booked();
    if (sale.kind === 'queued') {
      const late = await raceWithTimeout(sale.late, PATIENCE_MS);
      if (late.kind === 'settled' && late.result) sale = { kind: 'answered', ...late.result };
    }
    isQueued = sale.kind === 'queued';
  }

  const ahead: Ordered[] = [];
  for (const write of visit.ahead) {
    const ordered = await order(write, isQueued, isKept);
    ahead.push(ordered);
    if (ordered.row) booked();
    // Nothing overtakes what waits.
    isQueued ||= ordered.isQueued;
  }
  if (isBooked) {
    const refused = ahead.filter(({ row }) => !row);
    const left = refused.map(({ write: { open, title, readyDate } }) => ({ open, title, readyDate }));
    keepStopped(left, apiErrorCode(refused[0]?.refused) ?? '');
  }
  drop();
  if (!isBooked) throw ahead.find(({ refused }) => refused)?.refused;
  return { ...(sale && { sale }), ahead, isQueued, lastId: entries.at(-1)!.clientEventId };
}

/** One after the other: a start sends them in this order. */
async function keepAll(
  { outletId, lineIds }: VisitWrite,
  entries: readonly NewOutboxEntry[],
): Promise<boolean> {
  try {
    for (const entry of entries) await keepRecord({ entry, outletId, lineIds });
    return true;
  } catch (error) {
    // The customer stands here, and the server may still take it.
    console.warn('preorder: a visit goes out without its record', error);
    return false;
  }
}

/** Also of what the server refused before: the same ids make one order, however often it is sent. */
export async function order(write: OrderedWrite, isBehind: boolean, isKept: boolean): Promise<Ordered> {
  const { open, deposits = [] } = write;
  let opened: { orderId: string; row: TitipanRow; isQueued: boolean };
  try {
    opened = await openPreorder(open, isBehind, isKept);
  } catch (refused) {
    if (!isRefusal(refused)) throw refused;
    return { write, refused, isQueued: false, paid: 0, unbooked: deposits };
  }
  const { row, orderId } = opened;
  let { isQueued } = opened;
  let paid = 0;
  const standing = () => ({ write, row: withPaid(row, paid), isQueued, paid, unbooked: [] });
  for (const [at, deposit] of deposits.entries()) {
    try {
      const entry = { ...deposit, orderId };
      const post = isQueued ? null : () => sendWrite(entry);
      const sent = await raceOrEnqueue(entry, post, PATIENCE_MS, { isKept });
      isQueued ||= sent.kind === 'queued';
      paid += deposit.amountMinor;
    } catch (refused) {
      if (!isRefusal(refused)) throw refused;
      return { ...standing(), refused, unbooked: deposits.slice(at) };
    }
  }
  return standing();
}

async function openPreorder(entry: EntryOf<'openTab'>, isBehind: boolean, isKept: boolean) {
  const { body, localOrderId, notaNumber, clientEventId } = entry;
  const post = async () => sendWrite<OpenedOrder>(withCustomerToSend(entry));
  const mayGo = !isBehind && !isCustomerMissing(body.customer_id);
  const sent = await raceOrEnqueue(entry, mayGo ? post : null, PATIENCE_MS, { isKept });
  if (sent.kind === 'queued') {
    sent.late?.then(
      async ({ order_id: to }) => {
        await cancelEntry(clientEventId, { stitchPlaceholder: { from: localOrderId, to } });
        noteAcked(clientEventId);
      },
      () => undefined,
    );
    const at = entry.clientCreatedAt ?? entry.enqueuedAt;
    const about = { id: localOrderId, at, ...(notaNumber && { notaNumber }) };
    return {
      orderId: localOrderId,
      isQueued: true,
      row: rowFromOpen(body, about, getCatalog().knownItemsById),
    };
  }
  const { order_id: orderId, titipan } = sent.answer;
  const row = titipan!;
  // Else this till tells of its own nota as of a new order.
  rememberServerId(localOrderId, orderId);
  preorderBoard.note(row);
  return { orderId, row, isQueued: false };
}
