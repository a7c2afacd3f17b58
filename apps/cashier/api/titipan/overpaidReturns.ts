import type { ReturnOverpaid } from '@meradin/wire/titipan/titipan';
import { wasNotSent } from '../http/errors';
import { getPairedDeviceId } from '../http/pairedDevice';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { OVERPAID_RETURNS_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { isRefusal } from '../write/refusal';
import { postTitipanOverpaidReturn } from './titipan';

export type ReturnWay = Pick<ReturnOverpaid, 'method' | 'reference' | 'amount_minor'>;

/** A return that was sent, until it is certain what came of it. */
interface PendingReturn extends ReturnWay {
  clientEventId: string;
}

function pendingReturns(): Record<string, PendingReturn> {
  try {
    const all: unknown = JSON.parse(getStringSync(OVERPAID_RETURNS_KEY) ?? '{}');
    return typeof all === 'object' && all !== null && !Array.isArray(all)
      ? (all as Record<string, PendingReturn>)
      : {};
  } catch {
    return {};
  }
}

export function pendingReturnOf(orderId: string): PendingReturn | null {
  const found = pendingReturns()[orderId];
  return typeof found?.clientEventId === 'string' ? found : null;
}

function keep(orderId: string, pending: PendingReturn | null): void {
  const { [orderId]: _, ...others } = pendingReturns();
  const all = pending ? { ...others, [orderId]: pending } : others;
  if (Object.keys(all).length > 0) setStringSync(OVERPAID_RETURNS_KEY, JSON.stringify(all));
  else deleteSync(OVERPAID_RETURNS_KEY);
}

/** Gives money back once, however often somebody tries: without an answer the next try is the same one, also after a restart. */
export async function returnOverpaid(orderId: string, way: ReturnWay, approval: string): Promise<void> {
  const before = pendingReturnOf(orderId);
  const pending = before ?? { clientEventId: newClientEventId(), ...way };
  keep(orderId, pending);
  const { clientEventId: client_event_id, method, reference, amount_minor } = pending;
  try {
    const device_id = getPairedDeviceId() ?? undefined;
    const body = { client_event_id, device_id, method, reference, amount_minor };
    await postTitipanOverpaidReturn(orderId, body, approval);
    keep(orderId, null);
  } catch (error) {
    // Nothing came of it, and nothing will: somebody may choose anew.
    if (isRefusal(error) || (!before && wasNotSent(error))) keep(orderId, null);
    throw error;
  }
}
