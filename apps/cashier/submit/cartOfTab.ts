import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ActiveTab } from '../api/bills/tabsView';
import type { AppliedPromotion, Cart } from '../cart/cart';
import { storedDelivery } from '../order/deliveryDetails';
import { isSalesPlatform, phoneOrderTypeForFulfillment } from '../order/orderType';
import { projectActiveTabLines, storedTabManualDiscount } from '../order/projectTabLines';
import { NO_PLATFORM_ORDER, platformRefDigits } from '../order/salesPlatform';
import { keptBillDiscount } from './billDiscounts';

/** The cart that goes on with an open bill. */
export function cartOfTab(
  tab: ActiveTab,
  locale: string,
  itemsById?: ReadonlyMap<string, CatalogItem>,
): Partial<Cart> {
  const order = projectActiveTabLines(tab, locale, itemsById);
  const kept = keptBillDiscount(tab.id);
  const { table_id, table_code = '', customer_id, customer_name = '' } = tab;
  const platform = isSalesPlatform(tab.sales_platform) ? tab.sales_platform : null;
  return {
    order,
    baseline: order.length,
    orderId: tab.id,
    orderNumber: tab.order_number,
    paidToDate: Math.max(0, tab.paid_to_date_minor),
    paidAhead: tab.paid_ahead ?? null,
    qrisArrived: tab.qris_arrived_minor ?? 0,
    orderType: phoneOrderTypeForFulfillment(tab.fulfillment_type),
    platform,
    platformOrder: platform
      ? {
          digits: platformRefDigits(platform, tab.platform_order_ref),
          appTotal: tab.platform_app_total_minor ?? null,
        }
      : NO_PLATFORM_ORDER,
    table: table_id ? { id: table_id, code: table_code } : null,
    guests: tab.guest_count ?? 0,
    customer: customer_id ? { id: customer_id, name: customer_name } : null,
    customerName: customer_id ? '' : customer_name,
    delivery: storedDelivery(tab),
    tip: tab.tip_amount ?? 0,
    // Guests who pay separately have taken their shares of it along.
    discount: (tab.split_locked ? null : kept.discount) ?? storedTabManualDiscount(tab),
    promotions: heldPromotions(tab) ?? kept.promotions,
    approval: kept.approval,
  };
}

/** Some of the guests have paid with them, perhaps at another till. */
function heldPromotions({ declared_promotions: declared }: ActiveTab): readonly AppliedPromotion[] | null {
  const held = declared?.flatMap(({ promotion_id: id, definition }) =>
    definition ? { id, definition, isHeld: true as const } : [],
  );
  return held?.length ? held : null;
}
