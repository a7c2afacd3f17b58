import { normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import { type Reductions, SetReductions } from '@meradin/wire/bills/reductions';
import { changeOrder } from '../bills/announce.ts';
import { ifOpen, orderOfGuests } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { joinDiscount } from '../bills/split/splitShares.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuseRight } from '../core/mayCall.ts';
import { keepNewest } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { modeOf } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { bindApproval } from './discountApprovals.ts';
import { promotions } from './promotionRows.ts';

/** What guests were promised stands with their bill, so that every till asks for the same money. */
export const reductionRoutes = resource('reductions', (route) => {
  route.patch(
    '/v1/orders/:order_id/reductions',
    // Offers and codes are everybody's to give who sells; a discount by hand is asked for below.
    { who: { canWithPin: 'sales.order.create' }, fromQueue: true, body: SetReductions },
    (call) => {
      const { db, body, params, isFromQueue } = call;
      const order = ifOpen(orderOfGuests(call, params.order_id));
      if (order.promised?.length) {
        // Some of the guests have paid with its offers, so the others get them too. Their tip is their own.
        const { declared } = order;
        const { tip_amount = declared?.tip_amount ?? 0 } = body;
        if (tip_amount !== (declared?.tip_amount ?? 0))
          changeOrder(call, order, { declared: { ...declared, tip_amount } });
        else if (!isFromQueue) refuse(422, 'promotions_promised');
        return;
      }
      keepNewest(call, 'reductions of bill', order.id);
      // Each line has its share of a discount that is no more.
      const whole = order.split_locked ? { ...order, ...joinDiscount(db, order) } : order;
      if (!mayDiscount(call) && !isSameDiscount(whole, body)) refuseRight('sales.discount.manual');
      changeOrder(call, order, { split_locked: whole.split_locked, ...reduced(call, whole, body) });
    },
  );
});

/** Whoever needs a manager's PIN for it has shown one at the till. */
const mayDiscount = ({ db, user, isFromQueue }: BusinessCall): boolean =>
  isFromQueue || modeOf(db, user.role, 'sales.discount.manual') !== 'deny';

/** A percentage is the same one while the bill grows. */
const isSameDiscount = ({ declared }: OrderRow, { discount }: Reductions): boolean =>
  (discount?.amount ?? 0) === (declared?.manual_discount_gross ?? 0) ||
  (discount?.rule !== undefined && discount.rule.value === declared?.manual_discount_rule?.value);

/** Of a bill that begins with them. The kitchen starts to cook, whoever was not allowed to give a discount. */
export const reduce = (call: BusinessCall, order: OrderRow, reductions: Reductions): OrderRow => {
  const allowed = mayDiscount(call) ? reductions : { ...reductions, discount: undefined };
  return call.db.update(orders, order.id, reduced(call, order, allowed));
};

/** Only notes them: whether they may be given is decided when somebody pays. */
const reduced = (
  { db }: Pick<BusinessCall, 'db'>,
  order: OrderRow,
  { discount, promotions: offers, discount_approval_id, tip_amount }: Reductions,
): Partial<OrderRow> => ({
  declared: {
    ...order.declared,
    // Worked out anew from here on.
    discount_total: undefined,
    manual_discount_gross: discount?.amount ?? 0,
    manual_discount_reason: discount?.reason,
    manual_discount_preset_id: discount?.preset_id,
    manual_discount_rule: discount?.rule,
    ...(tip_amount !== undefined && { tip_amount }),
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
