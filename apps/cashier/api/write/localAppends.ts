const KEPT = 300;
const appends = new Map<string, number>();

/** This till has just added lines to the bill: an older answer about it may still lack them. */
export function noteLocalAppend(orderId: string) {
  if (!orderId) return;
  if (appends.size >= KEPT) for (const id of [...appends.keys()].slice(0, KEPT / 2)) appends.delete(id);
  appends.set(orderId, Date.now());
}

export const lastLocalAppendAt = (orderId: string) => appends.get(orderId) ?? 0;
