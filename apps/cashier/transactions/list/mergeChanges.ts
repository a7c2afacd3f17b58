import type { RecentOrder } from '../../api/transactions/recentOrders';

/** Every change up to then is in the list; empty for an empty one. */
export const newestChange = (orders: readonly RecentOrder[]): string =>
  orders.reduce((last, { updated_at: at }) => (at.localeCompare(last) > 0 ? at : last), '');

/**
 * The list of a period with what has changed since, the latest first; the same list when nothing concerns it.
 * Null when money went back: how much that is in the period is known to the server only.
 */
export function mergeChanges(
  orders: RecentOrder[],
  changed: readonly RecentOrder[],
  { from, to }: { from: string; to: string },
): RecentOrder[] | null {
  const known = new Map(orders.map((order) => [order.id, order]));
  const news = changed.filter(({ id, updated_at }) => known.get(id)?.updated_at !== updated_at);
  const gaveBack = ({ id, status, refund_count }: RecentOrder) =>
    refund_count !== (known.get(id)?.refund_count ?? 0) ||
    (status === 'voided' && known.get(id)?.status !== status);
  if (news.some(gaveBack)) return null;

  const isInPeriod = ({ closed_at }: RecentOrder) =>
    closed_at !== null && closed_at >= from && closed_at < to;
  const concerns = news.filter((order) => known.has(order.id) || isInPeriod(order));
  if (concerns.length === 0) return orders;
  for (const order of concerns) {
    if (isInPeriod(order)) known.set(order.id, order);
    else known.delete(order.id);
  }
  return [...known.values()].sort((a, b) => (a.closed_at! < b.closed_at! ? 1 : -1));
}
