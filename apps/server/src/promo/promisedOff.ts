import { type CartCharges, computeCartTotals, type TaxContext } from '@meradin/domain/bill/cartTotals';
import type { TaxedLine } from '@meradin/domain/bill/taxContext';
import {
  type OrderedLine,
  promoClock,
  promoLines,
  promotionsOfBill,
} from '@meradin/domain/promo/bill/promotionsOfBill';
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import type { OrderRow } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { keptOf, promisedView, promotions } from './promotionRows.ts';

/** The offers that an open bill has, as they are now; as they were where some of its guests have paid with them. */
export const offersOf = (db: Db, { promised = [], given = [] }: OrderRow) =>
  promised.length > 0
    ? promised.map(promisedView)
    : given.flatMap((id) => {
        const row = db.find(promotions, id);
        return row ? { ...promisedView(keptOf(row)), may_change: true } : [];
      });

export interface BilledLine extends OrderedLine {
  /** Joined the bill after its discount was promised, which doesn't follow it. */
  isLater?: boolean;
}

/** What an open bill was promised, as the tills take it off. */
export function promisedOff(
  db: Db,
  order: OrderRow,
  { facts, context }: { facts: readonly BilledLine[]; context: TaxContext<TaxedLine> },
): Pick<CartCharges, 'manualDiscount' | 'promoDiscountById'> {
  const { manual_discount_gross = 0, manual_discount_rule: rule } = order.declared ?? {};
  const promisedFor = facts.filter(({ isLater }) => !isLater);
  const base = rule ? computeCartTotals(promisedFor, context, {}).discountBase : 0;
  const offers = offersOf(db, order);
  const outlet = db.get(outlets, order.outlet_id);
  const at = new Date().toISOString();
  return {
    manualDiscount: rule ? computePresetDiscount(rule, base) : manual_discount_gross,
    ...(offers.length > 0 && {
      promoDiscountById: promotionsOfBill(
        promoLines(facts, context, at),
        offers.map(({ definition }) => ({ promotion: definition, couponSatisfied: true })),
        {
          ...promoClock(outlet),
          at,
          online: true,
          isMember: order.customer_id !== null,
          outletId: outlet.id,
          paymentMethod: null,
          orderType: order.fulfillment_type ?? '',
        },
      ).byLine,
    }),
  };
}
