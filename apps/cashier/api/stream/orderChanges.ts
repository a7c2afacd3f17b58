import type { RecentOrder, RecentOrderPage } from '@meradin/wire/transactions/recentOrders';
import { apiFetch } from '../http/client';
import { serverNow } from '../http/serverClock';
import type { OrderStreamEvent } from './orderStreamEvent';

const OVERLAP_MS = 30_000;
const MOST = 200;
const REMEMBERED = 500;
/** How far the till's idea of the server's clock may be off while server or network are slow. */
const CLOCK_ERROR_MS = 5_000;

/**
 * Finds out by asking what a stream would have told. Times are the server's: a till whose clock runs ahead would
 * ask about the future and hear nothing.
 */
export function createOrderChanges(outletId: string, tell: (event: OrderStreamEvent) => void) {
  /** What happened before is known; null while the server's time isn't. */
  let knownUntil = serverNow();
  const told = new Map<string, string>();

  function remember({ id, updated_at }: RecentOrder) {
    told.delete(id);
    told.set(id, updated_at);
    const [oldest] = told.keys();
    if (told.size > REMEMBERED && oldest) told.delete(oldest);
  }

  return {
    /** The stream has just said something, so there is nothing that it hasn't said. */
    noteLive() {
      knownUntil = serverNow() ?? knownUntil;
    },

    /** Tells what has changed since everything was known. False when the server can't be asked: ask again. */
    async read(how: 'polled' | 'catchup'): Promise<boolean> {
      const since = knownUntil;
      const asked = serverNow();
      const from = since === null ? null : since - (how === 'catchup' ? OVERLAP_MS : 0);
      const orders = await changedOrders(outletId, from).catch(() => null);
      if (!orders) return false;
      knownUntil = asked ?? serverNow();
      if (since === null) return true;

      for (const order of orders) {
        if (told.get(order.id) === order.updated_at) continue;
        // Someone may have paid a bill of this morning: that is no new order.
        const isRecent = Date.parse(order.opened_at) >= since - CLOCK_ERROR_MS;
        const isNew = how === 'polled' && !told.has(order.id) && isRecent;
        remember(order);
        tell({
          topic: isNew ? 'order.created' : 'order.updated',
          order_id: order.id,
          source: 'cashier',
          table_id: null,
          table_code: order.table_code,
          order_number: order.order_number,
          occurred_at: order.updated_at,
          [how]: true,
        });
      }
      return true;
    },
  };
}

/** The earliest change first. Not a list to show or keep: it lacks whatever didn't change. */
async function changedOrders(outletId: string, since: number | null): Promise<RecentOrder[]> {
  const query = new URLSearchParams({ outlet_id: outletId, limit: `${since === null ? 1 : MOST}` });
  if (since !== null) query.set('updated_since', new Date(since).toISOString());
  const { orders } = await apiFetch<RecentOrderPage>(`/v1/orders/recent?${query}`);
  return [...orders].reverse();
}
