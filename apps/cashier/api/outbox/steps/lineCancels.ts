import type { ActiveOrder } from '@meradin/wire/bills/orders';
import { pickServerLineToCancel } from '../../bills/lineCancel';
import { lineCancelRefusalOf } from '../../bills/lineCancelRefusal';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { listsSaved } from '../../storage/fastStorage';
import { drainErrorMessage, failureOutcome } from '../classify';
import { apiFetch, sendEntry, tenantHeaders } from '../drainRequest';
import type { DrainOutcome, LineCancelRefusal } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { editLists } from '../queue/lists';
import { effectiveTenant } from '../queue/owner';
import { entryKey } from '../queue/storedEntries';
import { acked, type DrainSteps } from '../step';

export type LineChange = EntryOf<'kitchenState' | 'cancelSentLine' | 'splitCancel'>;

/** How many units are cancelled; undefined for a whole line. */
const unitsOf = (entry: LineChange): number | undefined =>
  'cancelQty' in entry ? entry.cancelQty : undefined;

async function changeLine(entry: LineChange): Promise<DrainOutcome> {
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    const refused = lineCancelRefusal(entry, error);
    if (refused) return { outcome: 'refused', error: drainErrorMessage(error), lineCancelRefused: refused };
    // A line that is cancelled already is as it should be; of one that lacks some units nobody knows.
    const isDone = !unitsOf(entry) || apiErrorCode(error) === 'duplicate_request';
    return failureOutcome(error, { conflict: isDone ? 'acked' : 'quarantine' });
  }
}

export const lineCancelSteps: DrainSteps = {
  kitchenState: changeLine,
  splitCancel: changeLine,

  async cancelSentLine(entry) {
    const known = entry.resolvedOrderItemId;
    if (known) return { ...(await changeLine(entry)), resolvedOrderItemId: known };
    const found = await findLine(entry);
    if (!found) return { outcome: 'quarantine', error: `cancelled line not found on order ${entry.orderId}` };
    // Before the cancel goes out: after a crash in between, a second search would find the next equal line.
    if (!(await persistResolvedLine(entry, found))) {
      const error = `cancelSentLine ${entry.clientEventId}: resolved line not saved`;
      return { outcome: 'transient', error };
    }
    const resolved = { ...entry, resolvedOrderItemId: found };
    return { ...(await changeLine(resolved)), resolvedOrderItemId: found };
  },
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
export function lineCancelRefusal(entry: LineChange, error: unknown): LineCancelRefusal | null {
  const refused = lineCancelRefusalOf(error);
  if (!refused) return null;
  const { clientEventId, kind, orderId = null, reason = null, lineName = null } = entry;
  return {
    ...refused,
    clientEventId,
    kind,
    orderItemId: (entry.kind === 'cancelSentLine' ? entry.resolvedOrderItemId : entry.orderItemId) ?? null,
    orderId,
    cancelQty: unitsOf(entry) ?? null,
    reason,
    lineName,
    tenantId: effectiveTenant(entry),
    at: Date.now(),
  };
}
