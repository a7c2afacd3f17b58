import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { TitipanLinesReady } from '@meradin/wire/preorder/preorders';
import type { CollectedTitipan, MoveTitipan, TitipanPickup } from '@meradin/wire/titipan/titipan';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { EntryOf } from '../queue/entry';
import { isPaidTwice } from '../queue/kinds';
import { editLists, loadLists } from '../queue/lists';
import { takenHere } from '../queue/takenHere';
import { withRequeued } from '../refused/quarantine';
import { acked, type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

type TitipanEntry = EntryOf<'titipanStatus' | 'titipanCollect' | 'titipanLinesReady' | 'titipanPickup'>;

const send = <T>(entry: TitipanEntry, action: string, body: object): Promise<T> =>
  sendEntry<T>(entry, 'POST', `/v1/titipan/${encodeURIComponent(entry.orderId)}/${action}`, body);

/** By the two times the server can tell how far the till's clock is off. */
const times = (entry: TitipanEntry) => ({
  client_created_at: entry.clientCreatedAt,
  device_sent_at_ms: Date.now(),
});

export const drainTitipanStatus: DrainStep<'titipanStatus'> = async (entry) => {
  const { to, notReady, people, clientEventId } = entry;
  const body = {
    to,
    not_ready: notReady,
    client_event_id: clientEventId,
    people,
    queued: true,
    ...times(entry),
  } satisfies MoveTitipan;
  return notYetSynced('parent tab', entry.orderId) ?? settled(send(entry, 'status', body));
};

export const drainTitipanCollect: DrainStep<'titipanCollect'> = async (entry) => {
  const orphan = notYetSynced('parent tab', entry.orderId);
  if (orphan) return orphan;
  const body = {
    ...entry.body,
    client_event_id: entry.clientEventId,
    queued: true,
    ...times(entry),
  };
  try {
    const answer = await send<CollectedTitipan>(entry, 'collect', body);
    const { already_collected, is_owed_back, due_minor, overpaid_minor } = answer;
    const orderNumber = entry.notaNumber ?? answer.order_number;
    const amount = takenHere(entry);
    if (is_owed_back) return { ...acked, goodsPaidTwice: { orderNumber, amount } };
    if (overpaid_minor)
      return { ...acked, overpaid: { orderNumber: shortNota(orderNumber), amount: overpaid_minor } };
    if (due_minor) return { ...acked, goodsDue: { orderNumber, amount: due_minor } };
    const hasMoved = amount > 0 || (entry.body.hand_back_minor ?? 0) > 0;
    if (!already_collected || !hasMoved) return acked;
    const error = `titipan ${entry.notaNumber}: already collected [titipan_already_collected_paid]`;
    return { outcome: 'quarantine', error };
  } catch (error) {
    return failureOutcome(error);
  }
};

const sentAgain = new Set<string>();

/** A server before this one refused such money, though it lies in the drawer. Asked once in each run of the till. */
export function resendPaidTwice(): void {
  const refused = loadLists().quarantine.filter(
    (entry) =>
      entry.kind === 'titipanCollect' &&
      isPaidTwice(entry) &&
      takenHere(entry) > 0 &&
      !sentAgain.has(entry.clientEventId),
  );
  for (const { clientEventId } of refused) sentAgain.add(clientEventId);
  if (refused.length > 0) editLists((lists) => withRequeued(lists, refused).lists);
}

export const drainTitipanLinesReady: DrainStep<'titipanLinesReady'> = async (entry) => {
  const body = {
    client_event_id: entry.clientEventId,
    goods_ready_qty: entry.goodsReadyQty,
    queued: true,
    ...times(entry),
    device_id: entry.deviceId || undefined,
  } satisfies TitipanLinesReady;
  return notYetSynced('parent tab', entry.orderId) ?? settled(send(entry, 'lines-ready', body));
};

export const drainTitipanPickup: DrainStep<'titipanPickup'> = async (entry) => {
  const body = {
    client_event_id: entry.clientEventId,
    bags: entry.bags,
    device_id: entry.deviceId || undefined,
    queued: true,
    ...times(entry),
  } satisfies TitipanPickup;
  return notYetSynced('parent tab', entry.orderId) ?? settled(send(entry, 'pickup', body));
};
