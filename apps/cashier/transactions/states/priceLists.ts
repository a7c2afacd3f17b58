import type { RecentOrder } from '../../api/transactions/recentOrders';

/** What a shop sells by: those who buy much have prices of their own. */
export const PRICE_LISTS = ['retail', 'wholesale'] as const;
export type PriceList = (typeof PRICE_LISTS)[number];

export const matchesPriceList = ({ price_list }: RecentOrder, list: PriceList): boolean =>
  price_list === list;
