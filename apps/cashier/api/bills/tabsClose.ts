import type { ClosedOrder, CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { MemberStand } from '@meradin/wire/customers/points';
import { hasSaldoLeg } from '../customers/saldoLeg';
import { ApiError } from '../http/apiError';
import { codeInJson } from '../http/errors';
import { currentStatus } from '../online/onlineStatus';
import { drainWithin } from '../outbox/drain';
import { wasAcked } from '../outbox/ids/memos';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { enqueue } from '../outbox/queue/queue';
import { discardWhere } from '../outbox/queue/removal';
import { slots } from '../outbox/slots';
import { subscribeClosed } from '../outbox/steps/closeAndPay';
import { tellQrisToReturn } from '../payment/qrisToReturn';
import { patienceFor, TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { isRefusal } from '../write/refusal';
import { needsConnection, sendNow } from '../write/sendNow';
import { sendWrite } from '../write/sendWrite';
import { clearOverpaidHandBack, overpaidHandBackToken } from './overpaidHandBack';
import { findActiveTab, noteTaken } from './tabsCache';
import { takeOff } from './tabsSplit';
import { changesSettled, isBehindQueue } from './tabsUnderWay';
import type { ActiveTab } from './tabsView';

export interface ClosedTab extends MemberStand {
  /** Local for a bill that the server doesn't know yet. */
  order_id: string;
  order_number: string;
  grand_total: number;
  hand_back_method?: string;
  /** The payment waits in the queue. */
  isPending: boolean;
  /** The server's answer, if it still comes by itself. */
  late: Promise<ClosedOrder | null> | null;
}

/** So long a paid bill that had to queue may still get its number, while the guest gets the change. */
const LATE_MS = 10_000;

/**
 * Pays an open bill and closes it. Rejects when the server refuses: then nothing was taken. A missing answer is no
 * failure, since the money is in the drawer: the same payment goes into the queue.
 */
export async function closeAndPayTab(
  payment: EntryOf<'closeAndPay'>,
  /** There is a record of it on the device. */
  isKept: boolean,
): Promise<ClosedTab> {
  const { body, localOrderId: orderId } = payment;
  // A guest's own part is taken off the bill of all.
  const changed = body.split?.parent_id ?? orderId;
  // A round on its way may still end in the queue, and a bill that is closed before it comes would refuse it.
  await changesSettled(resolveOrderId(changed));
  const bill = resolveOrderId(orderId);
  const entry = { ...payment, localOrderId: bill };
  const approval = overpaidHandBackToken(bill);
  clearOverpaidHandBack(bill);
  const paid = paidTab(bill, body.split);
  const orderNumber = findActiveTab(bill)?.order_number ?? body.local_receipt_number ?? '';
  const isFromBalance = hasSaldoLeg(body.payment.method, body.payments);
  if (isFromBalance && isBehindQueue(resolveOrderId(changed))) await drainWithin(TAB_ACK_RACE_MS);
  if (isBehindQueue(resolveOrderId(changed))) {
    if (isFromBalance) throw needsConnection();
    const closed = await closeThroughOutbox(entry, orderNumber, isKept);
    if (paid && closed.isPending) void tellKitchen(entry.clientEventId, paid, closed.late);
    return closed;
  }

  const send = () => sendWrite<ClosedOrder>(entry, { approval });
  const patienceMs = body.split ? patienceFor([body.payment, ...(body.payments ?? [])]) : TAB_ACK_RACE_MS;
  const sent = isFromBalance
    ? { kind: 'answered' as const, answer: await sendNow(entry, send) }
    : await raceOrEnqueue(entry, send, patienceMs, { isKept });
  if (sent.kind === 'queued') {
    if (paid) void tellKitchen(entry.clientEventId, paid, sent.late);
    return { ...closedBy(entry, orderNumber), isPending: true, late: sent.late };
  }
  noteTaken({ entry });
  tellQrisToReturn(sent.answer);
  return { ...sent.answer, isPending: false, late: null };
}

/** The server does so once it has the payment. Where it doesn't answer in the end, it is left to this till. */
async function tellKitchen(clientEventId: string, paid: ActiveTab, late: ClosedTab['late']): Promise<void> {
  const isHeard = late !== null && (await late.then((answer) => answer !== null, isRefusal));
  if (!isHeard && !wasAcked(clientEventId)) slots.printPaidRound(clientEventId, paid);
}

/** The bill with what is paid now: all of it, or what one guest has taken of its lines. */
function paidTab(bill: string, split: CloseOrder['split']): ActiveTab | null {
  const tab = findActiveTab(split ? resolveOrderId(split.parent_id) : bill);
  return tab && split ? { ...tab, lines: takeOff(tab, split.lines, split.client_event_id).taken } : tab;
}

const closedBy = ({ localOrderId, body }: EntryOf<'closeAndPay'>, order_number: string) => ({
  order_id: localOrderId,
  order_number,
  grand_total: body.grand_total,
});

/** The queue keeps the order: first the rounds, then the payment. */
async function closeThroughOutbox(
  entry: EntryOf<'closeAndPay'>,
  orderNumber: string,
  isKept: boolean,
): Promise<ClosedTab> {
  const { clientEventId, localOrderId } = entry;
  const isSame = (other: OutboxEntry) => other.clientEventId === clientEventId;
  const isOnline = currentStatus() === 'online';
  const late = isOnline ? answerInQueue(clientEventId) : null;
  let closed: ClosedOrder | null = null;
  void late?.then((answer) => {
    closed = answer;
  });
  await enqueue(entry, { isKept });
  if (isOnline) await drainWithin(TAB_ACK_RACE_MS);

  const refused = getLists().quarantine.find(isSame);
  if (refused) {
    await discardWhere(isSame);
    throw refusalOf(refused);
  }
  const isPending = !wasAcked(clientEventId) && getLists().queue.some(isSame);
  const order_id = resolveOrderId(localOrderId);
  const known = { ...closedBy(entry, orderNumber), order_id, ...(closed as ClosedOrder | null) };
  return { ...known, isPending, late: isPending ? late : null };
}

function answerInQueue(clientEventId: string): Promise<ClosedOrder | null> {
  return new Promise((resolve) => {
    const end = (closed: ClosedOrder | null) => {
      clearTimeout(timer);
      stop();
      resolve(closed);
    };
    const timer = setTimeout(() => end(null), LATE_MS);
    const stop = subscribeClosed((news) => {
      if (news.clientEventId === clientEventId) end(news.closed);
    });
  });
}

function refusalOf({ lastError = 'close refused' }: OutboxEntry): ApiError {
  const code = codeInJson(lastError) ?? /\[([a-z0-9_]+)\]\s*$/.exec(lastError)?.[1];
  return new ApiError(lastError, 422, code ? { error: code } : undefined);
}
