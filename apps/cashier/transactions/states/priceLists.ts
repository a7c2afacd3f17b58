import type { RecentOrder } from '../../api/transactions/recentOrders';

export const PRICE_LIST_FILTERS = [
  { id: 'all', labelKey: 'tx.priceList.all' },
  { id: 'retail', labelKey: 'tx.priceList.retail' },
  { id: 'wholesale', labelKey: 'tx.priceList.wholesale' },
] as const;
export type PriceListFilter = (typeof PRICE_LIST_FILTERS)[number]['id'];

export const hasPriceList = (orders: readonly RecentOrder[]): boolean =>
  orders.some(({ price_list }) => price_list === 'retail' || price_list === 'wholesale');

export const matchesPriceList = ({ price_list }: RecentOrder, filter: PriceListFilter): boolean =>
  filter === 'all' || price_list === filter;
