import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { AppLang } from '../../i18n/lang';
import { displayLineName } from './txLine';

const contains = (query: string, texts: readonly (string | undefined)[]): boolean =>
  texts.some((text) => text?.toLowerCase().includes(query));

const itemTexts = new WeakMap<RecentOrder, { lang: AppLang; text: string }>();

/** What was sold, as the record and the person call it. Kept, since a list is searched with every letter. */
function itemText(order: RecentOrder, lang: AppLang): string {
  const known = itemTexts.get(order);
  if (known?.lang === lang) return known.text;
  const names = order.lines.flatMap((line) => [line.name, displayLineName(line, lang)]);
  const text = names.join('\n').toLowerCase();
  itemTexts.set(order, { lang, text });
  return text;
}

/** Plates are read with spaces, and typed without. */
const plain = (text: string) => text.toLowerCase().replace(/[\s.-]/g, '');

function isOnNota({ preorder, dropoff }: RecentOrder, query: string): boolean {
  const typed = plain(query);
  const texts = [preorder?.nota_number, dropoff?.nota_number, dropoff?.ref_label];
  return typed !== '' && texts.some((text) => text && plain(text).includes(typed));
}

/** By number, table, nota, plate or item, in whatever language the item is known. */
export function matchesRecentOrderQuery(order: RecentOrder, text: string, lang: AppLang): boolean {
  const query = text.trim().replace(/^#/, '').toLowerCase();
  return (
    contains(query, [order.order_number, order.table_code]) ||
    isOnNota(order, query) ||
    itemText(order, lang).includes(query)
  );
}

/** By number, table, customer or item; `query` is in lower case. */
export const txMatchesQuery = (order: RecentOrder, query: string): boolean =>
  contains(query, [order.order_number, order.table_code, order.customer_name]) ||
  contains(
    query,
    order.lines.map(({ name }) => name),
  );

/** By number, table or customer; a delivery also by who got it, and from where they call. */
export const matchesTxQuery = (order: RecentOrder, text: string): boolean =>
  contains(text.trim().toLowerCase(), [
    order.order_number,
    order.table_code,
    order.customer_name,
    order.delivery_recipient,
    order.delivery_phone,
  ]);

export type FulfillmentFilter = 'all' | NonNullable<RecentOrder['fulfillment_type']>;

/** Whoever takes something away may also fetch it. */
export const matchesFulfillment = (
  { fulfillment_type: type }: RecentOrder,
  filter: FulfillmentFilter,
): boolean => filter === 'all' || type === filter || (filter === 'takeaway' && type === 'pickup');
