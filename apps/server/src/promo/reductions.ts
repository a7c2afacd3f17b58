import { normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import { type Reductions, SetReductions } from '@meradin/wire/bills/reductions';
import { changeOrder } from '../bills/announce.ts';
import { ifOpen, orderOfGuests } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { joinDiscount } from '../bills/split/splitShares.ts';
import type { BusinessCall } from '../core/call.ts';
import { keepNewest } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { bindApproval } from './discountApprovals.ts';
import { promotions } from './promotionRows.ts';

/** What guests were promised stands with their bill, so that every till asks for the same money. */
export const reductionRoutes = resource('reductions', (route) => {
  route.patch(
    '/v1/orders/:order_id/reductions',
    { who: { can: 'sales.discount.manual' }, fromQueue: true, body: SetReductions },
    (call) => {
      const { db, body, params, isFromQueue } = call;
      const order = ifOpen(orderOfGuests(call, params.order_id));
      if (order.promised?.length) {
        // Some of the guests have paid with its offers, so the others get them too.
        if (!isFromQueue) refuse(422, 'promotions_promised');
        return;
      }
      keepNewest(call, 'reductions of bill', order.id);
      // Each line has its share of a discount that is no more.
      const whole = order.split_locked ? { ...order, ...joinDiscount(db, order) } : order;
      changeOrder(call, order, { split_locked: whole.split_locked, ...reduced(call, whole, body) });
    },
  );
});

/** Of a bill that begins with them. The kitchen starts to cook, whoever was not allowed to give them. */
export const reduce = (call: BusinessCall, order: OrderRow, reductions: Reductions): OrderRow =>
  call.isFromQueue || call.can('sales.discount.manual')
    ? call.db.update(orders, order.id, reduced(call, order, reductions))
    : order;

/** Only notes them: whether they may be given is decided when somebody pays. */
const reduced = (
  { db }: Pick<BusinessCall, 'db'>,
  order: OrderRow,
  { discount, promotions: offers, discount_approval_id }: Reductions,
): Partial<OrderRow> => ({
  declared: {
    ...order.declared,
    // Worked out anew from here on.
    discount_total: undefined,
    manual_discount_gross: discount?.amount ?? 0,
    manual_discount_reason: discount?.reason,
    manual_discount_preset_id: discount?.preset_id,
    manual_discount_rule: discount?.rule,
  },
  given: offers.filter((offer) => isHad(db, order, offer)).map(({ promotion_id }) => promotion_id),
  discount_approval_id: bindApproval(db, order, discount_approval_id),
});

/** Another till doesn't know the code that a guest has said at the first one. */
function isHad(
  db: Db,
  { given = [] }: OrderRow,
  { promotion_id, coupon_code = '' }: Reductions['promotions'][number],
): boolean {
  const promotion = db.find(promotions, promotion_id);
  const code = promotion?.coupon_code;
  return (
    promotion !== undefined &&
    (!code || given.includes(promotion_id) || normaliseCouponCode(coupon_code) === code)
  );
}
