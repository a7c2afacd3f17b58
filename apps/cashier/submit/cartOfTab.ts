/*
 * Turns an open bill into the fields with which a cart goes on with it. The lines are projected
 * first, and that one array then gives the cart's order, its baseline and the base for a discount
 * that follows a rule. Discount, promotions, approval and tip are gathered in one exported
 * function that also works without lines; a discount with a rule then keeps its stored amount.
 */
import { isSalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ActiveTab } from '../api/bills/tabsView';
import type { AppliedPromotion, Cart, DiscountApproval, ManualDiscount } from '../cart/cart';
import { discountBaseOf } from '../cart/followDiscount';
import { storedDelivery } from '../order/deliveryDetails';
import { phoneOrderTypeForFulfillment } from '../order/orderType';
import { projectActiveTabLines, storedTabManualDiscount } from '../order/projectTabLines';
import { NO_PLATFORM_ORDER, platformRefDigits } from '../order/salesPlatform';

/** The cart that goes on with an open bill. */
export function cartOfTab(
  tab: ActiveTab,
  locale: string,
  itemsById?: ReadonlyMap<string, CatalogItem>,
): Partial<Cart> {
  // Each projected line counts as being on the bill already, so the baseline is the array's
  // length: three lines give baseline 3, and what is added behind them is a draft.
  const order = projectActiveTabLines(tab, locale, itemsById);
  const { table_id, table_code = '', customer_id, customer_name = '' } = tab;
  // A value that isn't a known platform becomes null, and then the bill's platform reference and
  // app total are left out too.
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
    ...reductionsOfTab(tab, order),
  };
}

/** What was taken off the whole bill, and its tip, at whichever till. */
export const reductionsOfTab = (
  tab: ActiveTab,
  order?: Cart['order'],
): Pick<Cart, 'discount' | 'promotions' | 'approval' | 'tip'> => ({
  discount: discountOfTab(tab, order),
  promotions: promotionsOfTab(tab),
  approval: approvalOfTab(tab),
  tip: tab.tip_amount ?? 0,
});

/**
 * The stored discount is spread first, so that an amount worked out from the rule overrides it.
 * Where 5.000 is stored and the rule gives 6.000 for the present lines, the cart gets 6.000.
 * Without a stored discount there is none, whatever preset or rule the bill names.
 */
function discountOfTab(tab: ActiveTab, order: Cart['order'] | undefined): ManualDiscount | null {
  const { manual_discount_preset_id: presetId, manual_discount_rule: rule } = tab;
  const stored = storedTabManualDiscount(tab);
  return (
    stored && {
      ...stored,
      ...(rule && order && { amount: computePresetDiscount(rule, discountBaseOf(order)) }),
      ...(presetId && { presetId }),
      ...(rule && { rule }),
    }
  );
}

function approvalOfTab({ discount_approval: given }: ActiveTab): DiscountApproval | undefined {
  if (!given) return undefined;
  const { discount_approval_id: id, approver_user_id: approverId, amount, base, is_sum } = given;
  // An empty id and a false `is_sum` are left out rather than passed on.
  return { ...(id && { id }), approverId, amount, base, ...(is_sum && { isSum: true }) };
}

/** Where some of the guests have paid with them, the others get them too. */
const promotionsOfTab = ({ declared_promotions: declared = [] }: ActiveTab): readonly AppliedPromotion[] =>
  declared.flatMap(({ promotion_id: id, definition, coupon, may_change }) =>
    definition ? { id, definition, ...(may_change ? coupon && { hasCoupon: true } : { isHeld: true }) } : [],
  );
