/*
 * Turns a query object into URL parameters and unwraps the orders from the page.
 */
import type { RecentOrder, RecentOrderPage, RecentOrderQuery } from '@meradin/wire/recentOrders';
import { apiFetch } from './http/client';

/** The outlet's orders, the latest first. */
export async function listRecentOrders(query: RecentOrderQuery): Promise<RecentOrder[]> {
  // A key whose value is undefined would be sent as the text "undefined".
  const asked = Object.entries(query).map(([name, value]) => [name, String(value)]);
  const page = await apiFetch<RecentOrderPage>(`/v1/orders/recent?${new URLSearchParams(asked)}`);
  return page.orders;
}
