import { addAmounts } from '@meradin/domain/money/amounts';
import type { NewOrder, OpenedOrder } from '@meradin/wire/bills/orders';
import type { CollectedTitipan, CollectTitipan, MoveTitipan } from '@meradin/wire/titipan/titipan';
import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { isBehindQueue } from '../bills/tabsUnderWay';
import { isCustomerMissing, withCustomerToSend } from '../customers/customerSync';
import { hasSaldoLeg } from '../customers/saldoLeg';
import type { ApiError } from '../http/apiError';
import { apiErrorCode } from '../http/errors';
import { getPairedDeviceId } from '../http/pairedDevice';
import { currentStatus } from '../online/onlineStatus';
import { drain, drainWithin } from '../outbox/drain';
import { rememberServerId, resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, NewOutboxEntry } from '../outbox/queue/entry';
import { subjectOf } from '../outbox/queue/kinds';
import { cancelEntry, enqueue } from '../outbox/queue/queue';
import { tendersOf } from '../outbox/queue/tendersOf';
import { sendUndoable } from '../outbox/queue/undoable';
import { noteCashReturned } from '../shift/shiftReports';
import { newLocalOrderId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue, type Sent } from '../write/raceOrEnqueue';
import { isRefusal } from '../write/refusal';
import { sendNow } from '../write/sendNow';
import { sendWrite } from '../write/sendWrite';
import { dropRecord, keepRecord } from '../write/writeRecords';
import { noteTitipanRow } from './board';
import { noteTitipanWrite } from './pendingWrites';

/** So long a tap can be taken back. */
export const UNDO_MS = 8_000;
/** Only the server knows whether the price is still the same, so it is given longer than for a sale. */
const PATIENCE_MS = 5_000;
/** The customer waits for the paper. */
const OPEN_PATIENCE_MS = 1_500;

/** Stored from the tap on, and sent once nobody can take it back any more. Answers by what it can be taken back. */
async function enqueueUndoable(entry: NewOutboxEntry): Promise<() => Promise<boolean>> {
  await enqueue({ ...entry, notBefore: Date.now() + UNDO_MS });
  setTimeout(() => drain().catch(() => undefined), UNDO_MS + 50);
  return () => cancelEntry(entry.clientEventId, { kind: entry.kind });
}

/** Somebody has begun, is done, or finds that it isn't done after all. */
export const moveTitipan = (
  { order_id, nota_number }: Pick<TitipanRow, 'order_id' | 'nota_number'>,
  to: MoveTitipan['to'] | 'notReady',
  people?: TitipanWorkers,
): Promise<() => Promise<boolean>> =>
  enqueueUndoable({
    kind: 'titipanStatus',
    ...newWrite(),
    orderId: resolveOrderId(order_id),
    notaNumber: nota_number,
    ...(to === 'notReady' ? { to: 'started', notReady: true } : { to, people }),
  });

/** Some of the bags go home, the others stay. */
export async function pickupTitipan(
  { order_id, nota_number }: Pick<TitipanRow, 'order_id' | 'nota_number'>,
  bags: number,
  clientEventId: string,
): Promise<'done' | 'queued'> {
  const orderId = resolveOrderId(order_id);
  const deviceId = getPairedDeviceId() ?? undefined;
  const write = newWrite(clientEventId);
  const entry: EntryOf<'titipanPickup'> = {
    kind: 'titipanPickup',
    ...write,
    orderId,
    notaNumber: nota_number,
    bags,
    deviceId,
  };
  const send = () => sendWrite<TitipanRow>(entry);
  const sent = await raceOrEnqueue(entry, isBehindQueue(orderId) ? null : send, PATIENCE_MS);
  if (sent.kind === 'answered') noteTitipanRow(sent.answer);
  return sent.kind === 'answered' ? 'done' : 'queued';
}

export type Collecting = Omit<CollectTitipan, 'client_event_id'>;
export type Collected =
  | { kind: 'done'; answer: CollectedTitipan }
  | { kind: 'queued' }
  | { kind: 'already' }
  /** Below zero: so much goes back. */
  | { kind: 'billChanged'; due: number };

function collectEntry(row: TitipanRow, body: Collecting, clientEventId?: string): EntryOf<'titipanCollect'> {
  const taken = addAmounts(tendersOf(body).map(({ amount }) => amount));
  return {
    kind: 'titipanCollect',
    ...newWrite(clientEventId),
    orderId: resolveOrderId(row.order_id),
    notaNumber: row.nota_number,
    // Money that went back makes a second handover matter just as much.
    amountMinor: taken || (body.hand_back_minor ?? 0),
    body: { device_id: getPairedDeviceId() ?? undefined, ...body },
  };
}

/** Nothing is left to settle: the goods go at once, and a slip of the finger can be taken back. */
export const handOverSoon = (row: TitipanRow, body: Collecting): Promise<() => Promise<boolean>> =>
  enqueueUndoable(collectEntry(row, body));

/**
 * Whoever goes on with an order doesn't take back what they have just tapped: that goes first, so that the server can
 * answer to what follows.
 */
export async function sendEarlier(orderId: string): Promise<void> {
  sendUndoable((other) => subjectOf(other) === orderId);
  if (currentStatus() === 'online' && isBehindQueue(orderId)) await drainWithin(PATIENCE_MS);
}

const keepCollecting = (row: TitipanRow, entry: EntryOf<'titipanCollect'>): Promise<boolean> =>
  keepRecord({ entry, outletId: row.outlet_id, lineIds: [] }).then(
    () => true,
    () => false,
  );

/**
 * Several were paid in one go, and are handed over one by one: whatever ends the program meanwhile, its next start hands
 * over the rest. Whoever stops before drops the records of those that weren't sent.
 */
export async function keepAllCollecting(
  steps: readonly { row: TitipanRow; body: Collecting; clientEventId: string }[],
): Promise<void> {
  for (const { row, body, clientEventId } of steps) {
    if (!hasSaldoLeg(body.payment.method, body.payments))
      await keepCollecting(row, collectEntry(row, body, clientEventId));
  }
}

/**
 * Hands goods over with the money that was taken for them. The same `clientEventId` for each try of one payment. Rejects
 * when the server refuses, and then nothing was booked.
 */
export async function collectTitipan(
  row: TitipanRow,
  body: Collecting,
  { clientEventId, approval }: { clientEventId: string; approval?: string | undefined },
): Promise<Collected> {
  const entry = collectEntry(row, body, clientEventId);
  const idNow = () => resolveOrderId(row.order_id);
  const send = () => sendWrite<CollectedTitipan>({ ...entry, orderId: idNow() }, { approval });
  try {
    const isByBalance = hasSaldoLeg(body.payment.method, body.payments);
    const isKept = !isByBalance && (await keepCollecting(row, entry));
    await sendEarlier(entry.orderId);
    if (isByBalance) return outcomeOf(entry, await sendNow(entry, send));
    const sent = await raceOrEnqueue(entry, isBehindQueue(idNow()) ? null : send, PATIENCE_MS, { isKept });
    dropRecord(clientEventId);
    return sent.kind === 'answered' ? outcomeOf(entry, sent.answer) : { kind: 'queued' };
  } catch (error) {
    if (isRefusal(error)) dropRecord(clientEventId);
    if (apiErrorCode(error) === 'payment_sum_mismatch') {
      const { due_minor = 0 } = (error as ApiError).body as { due_minor?: number };
      return { kind: 'billChanged', due: due_minor };
    }
    throw error;
  }
}

function outcomeOf(entry: EntryOf<'titipanCollect'>, answer: CollectedTitipan): Collected {
  noteTitipanWrite(entry);
  if (!answer.already_collected) return { kind: 'done', answer };
  // Nothing was booked, and the customer gets it back.
  noteCashReturned(cashIn(entry));
  return { kind: 'already' };
}

/** What came into the drawer with it. */
function cashIn({ body }: EntryOf<'titipanCollect'>): number {
  const { payment, payments = [payment], hand_back, hand_back_minor = 0 } = body;
  const brought = addAmounts(payments.map(({ method, amount }) => (method === 'cash' ? amount : 0)));
  return brought - (hand_back?.method === 'cash' ? hand_back_minor : 0);
}

export interface OpenedTitipan {
  orderId: string;
  notaNumber: string;
  /** Missing while the server doesn't know of it. */
  row?: TitipanRow;
}

/**
 * Takes goods in. Rejects when the server refuses; without an answer the queue keeps them, and the till goes on with a
 * local id. Whatever happens, the same body makes one order.
 */
export async function openDropOff(
  body: NewOrder,
  about: { notaNumber: string; lineIds: readonly string[] },
): Promise<OpenedTitipan> {
  const write = newWrite(body.client_event_id);
  const entry: EntryOf<'openTab'> = {
    kind: 'openTab',
    ...write,
    notaNumber: about.notaNumber,
    kitchenRound: false,
    body: { client_created_at: write.clientCreatedAt, ...body },
    localOrderId: newLocalOrderId(),
    localOrderNumber: about.notaNumber,
  };
  const send = async () => sendWrite<OpenedOrder>(withCustomerToSend(entry));
  const isKept = await keepRecord({ entry, outletId: body.outlet_id, lineIds: about.lineIds }).then(
    () => true,
    () => false,
  );
  let sent: Sent<OpenedOrder>;
  try {
    const mayGo = !isCustomerMissing(body.customer_id);
    sent = await raceOrEnqueue(entry, mayGo ? send : null, OPEN_PATIENCE_MS, { isKept });
  } catch (error) {
    dropRecord(write.clientEventId);
    throw error;
  }
  // The caller first empties the cart: without the record a restart would find it full.
  setTimeout(() => dropRecord(write.clientEventId));
  if (sent.kind === 'queued') {
    sent.late?.then(
      ({ order_id: to }) =>
        cancelEntry(write.clientEventId, { stitchPlaceholder: { from: entry.localOrderId, to } }),
      () => undefined,
    );
    return { orderId: entry.localOrderId, notaNumber: about.notaNumber };
  }
  const { order_id: orderId, titipan: row } = sent.answer;
  // Else this till tells of its own nota as of a new order.
  rememberServerId(entry.localOrderId, orderId);
  if (row) noteTitipanRow(row);
  return { orderId, notaNumber: row?.nota_number ?? about.notaNumber, ...(row && { row }) };
}
