/** Somebody waits for so many of one thing, some of which may be kept for them already. */
export interface WaitingOrder {
  orderId: string;
  wanted: number;
  ready: number;
  orderedAt: string;
}

/** Gives what has come to those who have waited longest. Answers how many each order has then, in that order. */
export function shareArrived(
  orders: readonly WaitingOrder[],
  free: number,
): { orderId: string; ready: number; gets: number }[] {
  let left = Math.max(0, free);
  return orders
    .toSorted((a, b) => a.orderedAt.localeCompare(b.orderedAt) || a.orderId.localeCompare(b.orderId))
    .map(({ orderId, wanted, ready }) => {
      const gets = Math.min(Math.max(0, wanted - ready), left);
      left -= gets;
      return { orderId, ready: ready + gets, gets };
    });
}
