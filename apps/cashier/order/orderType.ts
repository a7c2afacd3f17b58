import type { FulfillmentType } from '@meradin/wire/bills';

/** How the guest is served; "retail" and "wholesale" are how a shop sells. */
export type OrderType = 'dinein' | 'takeaway' | 'delivery' | 'retail' | 'wholesale';
export type SalesPlatform = 'gofood' | 'grabfood' | 'shopeefood';
/** What prices and charges follow: an order of a delivery platform has its own. */
export type PricingType = OrderType | SalesPlatform;

const FULFILLMENT: Record<OrderType, FulfillmentType> = {
  dinein: 'dine_in',
  takeaway: 'takeaway',
  delivery: 'delivery',
  retail: 'in_store',
  wholesale: 'in_store',
};

export const fulfillmentForOrderType = (type: string): FulfillmentType | undefined =>
  FULFILLMENT[type as OrderType];
