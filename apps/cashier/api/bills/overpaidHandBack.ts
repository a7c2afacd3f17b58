import { resolveOrderId } from '../outbox/ids/serverIds';

const armed = new Map<string, string>();

/**
 * A manager agreed that what was paid beyond the bill goes back. Counts for the next close of the bill only, or for
 * the next sale of an appointment, which has no bill yet; without an id, for the next one at the counter.
 */
export const armOverpaidHandBack = (billId: string, token: string): void =>
  void armed.set(resolveOrderId(billId), token);

export const overpaidHandBackToken = (billId: string): string | null =>
  armed.get(resolveOrderId(billId)) ?? null;

export const clearOverpaidHandBack = (billId: string): void => void armed.delete(resolveOrderId(billId));
