import type { ActiveOrder } from '@meradin/wire/bills/orders';
import { lineCancelWire, pickServerLineToCancel } from '../../bills/lineCancel';
import { lineCancelRefusalOf } from '../../bills/lineCancelRefusal';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { writeRequest } from '../../http/request';
import { listsSaved } from '../../storage/fastStorage';
import { drainErrorMessage, failureOutcome } from '../classify';
import { apiFetch, tenantHeaders } from '../drainRequest';
import type { DrainOutcome, LineCancelRefusal } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { editLists } from '../queue/lists';
import { effectiveTenant } from '../queue/owner';
import { entryKey } from '../queue/storedEntries';
import { acked, type DrainStep, notYetSynced } from '../step';

export type LineChange = EntryOf<'kitchenState' | 'cancelSentLine' | 'splitCancel'>;

/** How many units are cancelled; undefined for a whole line. */
const unitsOf = (entry: LineChange): number | undefined =>
  'cancelQty' in entry ? entry.cancelQty : undefined;

/** What changes the line that the server has under this id: a cancel, or how far the kitchen is. */
export function lineChangeRequest(entry: LineChange, lineId: string) {
  const units = unitsOf(entry);
  const state = entry.kind === 'kitchenState' ? entry.state : 'cancelled';
  const cancel = state === 'cancelled' ? lineCancelWire(entry) : { headers: {}, body: {} };
  const change = units ? { cancel_qty: units } : { state };
  return {
    path: `/v1/order-items/${encodeURIComponent(lineId)}/${units ? 'split-cancel' : 'kitchen-state'}`,
    init: writeRequest(
      units ? 'POST' : 'PATCH',
      {
        ...change,
        client_event_id: entry.clientEventId,
        ...cancel.body,
        kitchen_needs_printer: entry.needsPrinter,
      },
      { headers: cancel.headers },
    ),
  };
}

async function changeLine(entry: LineChange, lineId: string): Promise<DrainOutcome> {
  const { path, init } = lineChangeRequest(entry, lineId);
  try {
    await apiFetch(path, { ...init, headers: { ...tenantHeaders(entry), ...init.headers } });
    return acked;
  } catch (error) {
    const refused = lineCancelRefusal(entry, lineId, error);
    if (refused) return { outcome: 'refused', error: drainErrorMessage(error), lineCancelRefused: refused };
    // A line that is cancelled already is as it should be; of one that lacks some units nobody knows.
    const isDone = !unitsOf(entry) || apiErrorCode(error) === 'duplicate_request';
    return failureOutcome(error, { conflict: isDone ? 'acked' : 'quarantine' });
  }
}

const changeKnownLine: DrainStep<'kitchenState' | 'splitCancel'> = async (entry) =>
  notYetSynced('order_item', entry.orderItemId) ?? changeLine(entry, entry.orderItemId);

export const drainKitchenState: DrainStep<'kitchenState'> = changeKnownLine;
export const drainSplitCancel: DrainStep<'splitCancel'> = changeKnownLine;

/** Cancels a line that the till sent to the kitchen before it knew the server's id of it. */
export const drainCancelSentLine: DrainStep<'cancelSentLine'> = async (entry) => {
  const known = entry.resolvedOrderItemId;
  if (known) return { ...(await changeLine(entry, known)), resolvedOrderItemId: known };
  const orphan = notYetSynced('parent tab', entry.orderId);
  if (orphan) return orphan;
  const found = await findLine(entry);
  if (!found) return { outcome: 'quarantine', error: `cancelled line not found on order ${entry.orderId}` };
  // Before the cancel goes out: after a crash in between, a second search would find the next equal line.
  if (!(await persistResolvedLine(entry, found))) {
    const error = `cancelSentLine ${entry.clientEventId}: resolved line not saved`;
    return { outcome: 'transient', error };
  }
  return { ...(await changeLine(entry, found)), resolvedOrderItemId: found };
};

async function findLine(entry: EntryOf<'cancelSentLine'>, orderId = entry.orderId): Promise<string | null> {
  const path = `/v1/orders/${encodeURIComponent(orderId)}`;
  const request = { headers: tenantHeaders(entry), revalidateBootReuse: true };
  try {
    const bill = await apiFetch<ActiveOrder>(path, request);
    return pickServerLineToCancel(bill.lines, entry.line);
  } catch (error) {
    // The guests have joined others meanwhile, and the dish stands on the bill of all.
    const joined = (error as { body?: ApiErrorBody }).body?.details?.merged_into;
    if (typeof joined !== 'string') throw error;
    return findLine(entry, joined);
  }
}

async function persistResolvedLine(entry: EntryOf<'cancelSentLine'>, resolvedOrderItemId: string) {
  const key = entryKey(entry);
  let isQueued = false;
  try {
    editLists(({ queue }) => ({
      queue: queue.map((other) => {
        if (other.kind !== 'cancelSentLine' || entryKey(other) !== key) return other;
        isQueued = true;
        return { ...other, resolvedOrderItemId };
      }),
    }));
    return isQueued && (await listsSaved());
  } catch {
    return false;
  }
}

/** Of a cancel that was refused as such: the line stays on the bill, and the cashier has to know. */
export function lineCancelRefusal(
  entry: LineChange,
  lineId: string,
  error: unknown,
): LineCancelRefusal | null {
  const refused = lineCancelRefusalOf(error);
  if (!refused) return null;
  const { clientEventId, kind, orderId = null, reason = null, lineName = null } = entry;
  return {
    ...refused,
    clientEventId,
    kind,
    orderItemId: lineId,
    orderId,
    cancelQty: unitsOf(entry) ?? null,
    reason,
    lineName,
    tenantId: effectiveTenant(entry),
    at: Date.now(),
  };
}
