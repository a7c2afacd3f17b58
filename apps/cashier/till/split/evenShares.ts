import { planEvenShares } from '@meradin/domain/refund/planEvenShares';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';

/** No till has smaller coins. */
const SMALLEST_COIN = 100;

/** What each of the people who still have to pay gives; together it is exactly what is due. */
export const evenShares = (due: number, people: number, roundingStep: number): number[] =>
  planEvenShares(due, people, Math.max(roundingStep, SMALLEST_COIN));

/** Whether just the next guest's share has come by code. What has come for all of them makes each share smaller. */
export function isShareOfOne(arrived: number, due: number, people: number, roundingStep: number): boolean {
  const [share, ...others] = evenShares(due + arrived, people, roundingStep);
  return arrived > 0 && others.length > 0 && share === arrived;
}

/** "1 × Rp 33.400 + 2 × Rp 33.300" */
export function sharesSummary(amounts: readonly number[], money: (amount: number) => string): string {
  const counts = new Map<number, number>();
  for (const amount of amounts) counts.set(amount, (counts.get(amount) ?? 0) + 1);
  return [...counts].map(([amount, count]) => `${count} × ${money(amount)}`).join(' + ');
}

const SHARE = 'share-';

/** Every till of the outlet sees by its id that a payment was one guest's share, and not money paid ahead. */
export const newShareId = (): string => SHARE + newClientEventId();
export const countShares = (paymentIds: readonly string[]): number =>
  paymentIds.filter((id) => id.startsWith(SHARE)).length;

/** How many guests of a bill still have to pay, as the cashier has said when so many had paid. */
const stillToPay = createStore<{ orderId: string; people: number; paid: number } | null>(null);

/** Opened without a connection, the bill gets another name from the server while its guests pay. */
const isSameBill = (one: string, other: string) => resolveOrderId(one) === resolveOrderId(other);

export const setPeople = (orderId: string, people: number, paid: number) =>
  stillToPay.set((before) => {
    // The list of bills may not have the last payment yet.
    const known = before && isSameBill(before.orderId, orderId) ? before.paid : 0;
    return { orderId, people, paid: Math.max(known, paid) };
  });

/** Other tills take shares of the same bill. */
export function usePeople(orderId: string, guests: number, paid: number): number {
  const known = useStore(stillToPay);
  if (!known || !isSameBill(known.orderId, orderId)) return Math.max(2, guests);
  return Math.max(1, known.people - Math.max(0, paid - known.paid));
}
