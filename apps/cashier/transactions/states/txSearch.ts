import type { RecentOrder } from '../../api/recentOrders';
import type { AppLang } from '../../i18n/lang';
import { displayLineName } from './txLine';

const contains = (query: string, texts: readonly (string | undefined)[]): boolean =>
  texts.some((text) => text?.toLowerCase().includes(query));

/** By number, table or item, in whatever language the item is known. */
export function matchesRecentOrderQuery(order: RecentOrder, text: string, lang: AppLang): boolean {
  const query = text.trim().replace(/^#/, '').toLowerCase();
  return (
    contains(query, [order.order_number, order.table_code]) ||
    order.lines.some((line) => contains(query, [line.name, displayLineName(line, lang)]))
  );
}

/** By number, table, customer or item; `query` is in lower case. */
export const txMatchesQuery = (order: RecentOrder, query: string): boolean =>
  contains(query, [order.order_number, order.table_code, order.customer_name]) ||
  contains(
    query,
    order.lines.map(({ name }) => name),
  );

/** By number, table or customer. */
export const matchesTxQuery = (order: RecentOrder, text: string): boolean =>
  contains(text.trim().toLowerCase(), [order.order_number, order.table_code, order.customer_name]);

export type FulfillmentFilter = 'all' | NonNullable<RecentOrder['fulfillment_type']>;

/** Whoever takes something away may also fetch it. */
export const matchesFulfillment = (
  { fulfillment_type: type }: RecentOrder,
  filter: FulfillmentFilter,
): boolean => filter === 'all' || type === filter || (filter === 'takeaway' && type === 'pickup');
