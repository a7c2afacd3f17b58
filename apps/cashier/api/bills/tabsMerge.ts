import { apiSend } from '../http/client';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { slots } from '../outbox/slots';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newClientEventId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { isHeldBack } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { findActiveTab, noteTaken, refreshActiveTabs, showWhile } from './tabsCache';
import { changesSettled, sendInTurn, whileUnderWay } from './tabsUnderWay';
import type { ActiveTab } from './tabsView';

/**
 * Puts all that stands on one open bill onto another. Rejects when the server refuses, and then both are as they were;
 * without an answer it waits in the queue. Either way the bills show it from the tap on.
 */
export async function mergeTabInto(targetId: string, sourceId: string): Promise<'merged' | 'queued'> {
  // A round that is on its way to a bill would find it gone.
  await Promise.all([targetId, sourceId].map((id) => changesSettled(resolveOrderId(id))));
  const [target, source] = [resolveOrderId(targetId), resolveOrderId(sourceId)];
  const entry = absorption(target, source);
  const [from, to] = [findActiveTab(source), findActiveTab(target)?.table_code];
  const handOver = async () => {
    const sent = await sendInTurn([target, source], entry, () => sendWrite(entry), TAB_ACK_RACE_MS);
    if (sent.kind === 'answered') noteTaken({ entry });
    if (from) slots.printKitchenMove(from, to);
    return isHeldBack(sent) ? 'queued' : 'merged';
  };
  const merge = showWhile(entry, holdPaymentWhile(handOver));
  return whileUnderWay(source, whileUnderWay(target, merge));
}

/**
 * Takes back that one bill has joined the other, for as long as nothing hangs on it. `target` is how the other one was
 * before. Needs a connection.
 */
export async function partTabs(target: ActiveTab, source: ActiveTab): Promise<void> {
  const { guest_count, customer_id, customer_name = '' } = target;
  const id = resolveOrderId(source.id);
  await changesSettled(resolveOrderId(target.id));
  await holdPaymentWhile(() =>
    apiSend('POST', `/v1/orders/${encodeURIComponent(id)}/part`, {
      client_event_id: newClientEventId(),
      order_item_ids: source.lines.map((line) => line.id),
      others: { guest_count, customer_id, customer_name },
      kitchen_needs_printer: slots.needsPrinter().needsPrinter,
    }),
  );
  slots.printKitchenMove({ ...source, table_code: target.table_code }, source.table_code);
  await refreshActiveTabs(source.outlet_id);
}

export const absorption = (target: string, source: string): EntryOf<'orderAbsorb'> => ({
  kind: 'orderAbsorb',
  ...newWrite(),
  ...slots.needsPrinter(),
  sourceOrderId: source,
  targetOrderId: target,
  actorUserId: '',
  ...absorbTables(target, source),
});

const absorbTables = (target: string, source: string) => ({
  fromTableId: findActiveTab(source)?.table_id ?? undefined,
  toTableId: findActiveTab(target)?.table_id ?? undefined,
});
