import type { ActiveOrder } from '@meradin/wire/orders';
import { apiErrorCode } from '../../http/errors';
import { lineCancelWire, pickServerLineToCancel } from '../../lineCancel';
import { lineCancelRefusalOf } from '../../lineCancelRefusal';
import { listsSaved } from '../../storage/fastStorage';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { apiFetch, tenantHeaders } from '../drainRequest';
import type { EntryOf, WireBody } from '../entry';
import { editLists } from '../lists';
import type { DrainOutcome } from '../outcome';
import { effectiveTenant } from '../owner';
import { acked, type DrainStep, notYetSynced } from '../step';
import { entryKey } from '../storedEntries';

type CancelEntry = EntryOf<'kitchenState' | 'cancelSentLine' | 'splitCancel'>;

/** Sends a line's change with what belongs to a cancel. */
function sendChange(entry: CancelEntry, method: 'PATCH' | 'POST', path: string, change: WireBody) {
  const isCancel = entry.kind !== 'kitchenState' || entry.state === 'cancelled';
  const cancel = isCancel ? lineCancelWire(entry) : { headers: {}, body: {} };
  return apiFetch(path, {
    method,
    headers: { ...tenantHeaders(entry), 'Content-Type': 'application/json', ...cancel.headers },
    body: JSON.stringify({ ...change, client_event_id: entry.clientEventId, ...cancel.body }),
  });
}

const lineUrl = (id: string, change: string) => `/v1/order-items/${encodeURIComponent(id)}/${change}`;

export const drainKitchenState: DrainStep<'kitchenState'> = async (entry) => {
  const { orderItemId, state } = entry;
  const orphan = notYetSynced('order_item', orderItemId);
  if (orphan) return orphan;
  try {
    await sendChange(entry, 'PATCH', lineUrl(orderItemId, 'kitchen-state'), { state });
    return acked;
  } catch (error) {
    const refused = state === 'cancelled' ? lineCancelRefusedOutcome(entry, orderItemId, error) : null;
    return refused ?? failureOutcome(error, { conflict: 'acked' });
  }
};

export const drainSplitCancel: DrainStep<'splitCancel'> = async (entry) => {
  const { orderItemId, cancelQty } = entry;
  const orphan = notYetSynced('order_item', orderItemId);
  if (orphan) return orphan;
  try {
    await sendChange(entry, 'POST', lineUrl(orderItemId, 'split-cancel'), { cancel_qty: cancelQty });
    return acked;
  } catch (error) {
    const isKnown =
      classifyError(drainErrorMessage(error)) === '409' && apiErrorCode(error) === 'duplicate_request';
    return lineCancelRefusedOutcome(entry, orderItemId, error) ?? (isKnown ? acked : failureOutcome(error));
  }
};

/** Cancels a line that the till sent to the kitchen before it knew the server's id of it. */
export const drainCancelSentLine: DrainStep<'cancelSentLine'> = async (entry) => {
  let lineId = entry.resolvedOrderItemId ?? null;
  const orphan = lineId ? null : notYetSynced('parent tab', entry.orderId);
  if (orphan) return orphan;
  try {
    if (!lineId) {
      lineId = await findLine(entry);
      if (!lineId) {
        return { outcome: 'quarantine', error: `cancelled line not found on order ${entry.orderId}` };
      }
      // Before the cancel goes out: after a crash in between, a second search would find the next equal line.
      if (!(await persistResolvedLine(entry, lineId))) {
        const error = `cancelSentLine ${entry.clientEventId}: resolved line not saved`;
        return { outcome: 'transient', error };
      }
    }
    await sendChange(entry, 'PATCH', lineUrl(lineId, 'kitchen-state'), { state: 'cancelled' });
    return acked;
  } catch (error) {
    const refused = lineId ? lineCancelRefusedOutcome(entry, lineId, error) : null;
    const outcome = refused ?? failureOutcome(error, { conflict: 'acked' });
    return lineId ? { ...outcome, resolvedOrderItemId: lineId } : outcome;
  }
};

async function findLine(entry: EntryOf<'cancelSentLine'>): Promise<string | null> {
  const path = `/v1/orders/${encodeURIComponent(entry.orderId)}`;
  const bill = await apiFetch<ActiveOrder>(path, {
    headers: tenantHeaders(entry),
    revalidateBootReuse: true,
  });
  return pickServerLineToCancel(bill.lines, entry.line);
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

/** The outcome of a cancel that was refused as such: the till puts the line back and tells the cashier. */
function lineCancelRefusedOutcome(
  entry: CancelEntry,
  orderItemId: string,
  error: unknown,
): DrainOutcome | null {
  const refusal = lineCancelRefusalOf(error);
  if (!refusal) return null;
  const { clientEventId, kind, reason = null, local = null } = entry;
  return {
    outcome: 'refused',
    error: drainErrorMessage(error),
    lineCancelRefused: {
      ...refusal,
      clientEventId,
      kind,
      orderItemId,
      orderId: entry.kind === 'cancelSentLine' ? entry.orderId : (local?.orderId ?? null),
      cancelQty: entry.kind === 'splitCancel' ? entry.cancelQty : null,
      reason,
      local,
      tenantId: effectiveTenant(entry),
      at: Date.now(),
    },
  };
}
