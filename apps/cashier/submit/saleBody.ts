import { lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillTerms, Tender } from '@meradin/wire/bills/bills';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Cart } from '../cart/cart';
import { effectiveCustomerName } from '../order/customerName';
import { deliveryPayloadFields } from '../order/deliveryDetails';
import { fulfillmentForOrderType, priceListFor, pricingOrderType } from '../order/orderType';
import { pb1ChargedFor, taxRatesChargedFor } from '../order/outletCharges';
import { platformPayloadFields } from '../order/salesPlatform';
import { billFigures } from './billFigures';
import { billLines } from './billLines';
import { manualDiscountFields } from './manualDiscount';
import { promoWireFields, type SoldTotals } from './promoWireFields';
import { serviceSaleFields } from './serviceFields';
import { settlementOf } from './settlement';

export interface PaidCart {
  cart: Cart;
  totals: SoldTotals;
  /** In the order of tendering; together what is due. */
  tenders: readonly Tender[];
  outlet: Outlet;
  /** Who owes it or agreed to its discount, a voucher, how an overpayment goes back, or whose bill a guest shares. */
  terms?: Pick<
    CloseOrder,
    | 'bon'
    | 'voucher_code'
    | 'dp_change_method'
    | 'hand_back_cash_minor'
    | 'discount_approved_by_user_id'
    | 'discount_approval'
    | 'split'
    | 'terms_known_at'
  >;
}

/** What the sale of a cart has, whether it ends at the counter or on an open bill. */
const paidFields = ({ cart, totals, tenders, outlet, terms }: PaidCart) => ({
  lines_gross_minor: addAmounts(cart.order.map(lineGross)),
  ...chargeTerms(cart, outlet),
  ...billFigures(totals),
  ...manualDiscountFields(totals, cart.discount, cart.order),
  ...promoWireFields(totals, cart.order),
  ...serviceSaleFields(cart),
  ...settlementOf(tenders),
  ...terms,
});

function chargeTerms({ orderType, platform }: Cart, outlet: Outlet): BillTerms {
  return {
    pb1_charged: pb1ChargedFor(outlet, pricingOrderType(orderType, platform)),
    ppn_on_service_charge: outlet.ppn_on_service_charge,
    tax_rates_charged: taxRatesChargedFor(outlet),
  };
}

/** Who and where the guest is. */
export function guestFields(cart: Cart) {
  const { orderType, platform, platformOrder, table, guests, customer, customerName, delivery } = cart;
  const name = effectiveCustomerName(customer, customerName);
  return {
    fulfillment_type: fulfillmentForOrderType(orderType),
    ...(orderType === 'dinein' &&
      table && { table_id: table.id, ...(guests > 0 && { guest_count: guests }) }),
    ...(customer && { customer_id: customer.id }),
    ...(name && { customer_name: name }),
    ...platformPayloadFields(platform, platformOrder),
    ...deliveryPayloadFields(delivery, orderType === 'delivery'),
  };
}

/** Pays and closes the open bill that the cart stands on. */
export const buildClosePayBody = (
  sale: PaidCart,
  about: Pick<CloseOrder, 'client_event_id' | 'client_created_at' | 'device_id'>,
): CloseOrder => ({ ...about, ...paidFields(sale) });

export function buildSaleBody(
  sale: PaidCart,
  about: Pick<NewSale, 'client_event_id' | 'client_created_at' | 'device_id' | 'device_seq'>,
): NewSale {
  const { cart, totals, outlet } = sale;
  return {
    ...about,
    outlet_id: outlet.id,
    vertical: outlet.vertical,
    price_list: priceListFor(outlet.vertical, cart.orderType),
    ...guestFields(cart),
    lines: billLines(cart.order, totals),
    ...paidFields(sale),
    ...(outlet.vertical === 'fnb' && {
      kitchen_print_client_mode: outlet.kitchen_print_mode ?? ('cashier' as const),
    }),
  };
}
