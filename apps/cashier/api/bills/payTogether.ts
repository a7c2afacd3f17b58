import { resolveOrderId } from '../outbox/ids/serverIds';
import { isLocalOrderId } from '../write/clientEventId';
import { showWhile } from './tabsCache';
import { absorption, mergeTabInto } from './tabsMerge';

interface Together {
  bill: string;
  others: readonly string[];
  joined?: Promise<unknown>;
}

let present: Together | null = null;

/**
 * Some pay for others. Until money comes, each keeps a bill of their own, and only this till shows them as one.
 * Answers how to end that.
 */
export function showTogether(bill: string, others: readonly string[]): () => void {
  const mine: Together = { bill, others };
  present = mine;
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  for (const other of others) {
    const joining = absorption(resolveOrderId(bill), resolveOrderId(other));
    void showWhile(joining, ended, { isOnTop: true });
  }
  return () => {
    if (present === mine) present = null;
    end();
  };
}

/** Also once they are joined, until that payment ends. */
export const isPaidWithOthers = (orderId: string | null): orderId is string =>
  present !== null && orderId !== null && resolveOrderId(present.bill) === resolveOrderId(orderId);

/** It still is one among several, though this till shows all that stands on them as its own. */
export const isOnlyShownTogether = (orderId: string | null): boolean =>
  isPaidWithOthers(orderId) && !present?.joined;

/** The other bills that are paid with this one, as the server knows them. */
export const paidWith = (orderId: string): string[] | undefined =>
  isPaidWithOthers(orderId)
    ? present?.others.map(resolveOrderId).filter((id) => !isLocalOrderId(id))
    : undefined;

/** Somebody pays now: whatever was shown as one bill becomes one, for every till. */
export async function joinForPayment(orderId: string | null): Promise<void> {
  const paid = present;
  if (!paid || !isPaidWithOthers(orderId)) return;
  paid.joined ??= Promise.all(paid.others.map((other) => mergeTabInto(paid.bill, other)));
  try {
    await paid.joined;
  } catch (error) {
    paid.joined = undefined;
    throw error;
  }
}
