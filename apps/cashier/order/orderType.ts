import { isSalesPlatform, type SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { Vertical } from '@meradin/wire/outlet/outlets';

/** How the guest is served; "retail" and "wholesale" are how a shop sells. */
export type OrderType = 'dinein' | 'takeaway' | 'delivery' | 'retail' | 'wholesale';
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

export function phoneOrderTypeForFulfillment(fulfillment: string | undefined): OrderType {
  if (fulfillment === 'takeaway' || fulfillment === 'delivery') return fulfillment;
  return fulfillment === 'in_store' ? 'retail' : 'dinein';
}

/** A platform's own prices and charges are those of what its driver takes away. */
export const pricingOrderType = (type: OrderType, platform: SalesPlatform | null): PricingType =>
  type === 'takeaway' && platform ? platform : type;

/** Only shops have two price lists. */
export function priceListFor(
  vertical: Vertical | undefined,
  type: string,
): 'retail' | 'wholesale' | undefined {
  if (vertical !== 'retail') return undefined;
  return type === 'wholesale' ? 'wholesale' : 'retail';
}

/** What the charges of an open bill follow. */
export const tabPricingType = (bill: { sales_platform?: string; fulfillment_type?: string }): string =>
  isSalesPlatform(bill.sales_platform) ? bill.sales_platform : (bill.fulfillment_type ?? '');
