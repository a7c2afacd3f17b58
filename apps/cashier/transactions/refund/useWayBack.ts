/*
 * Turns an order and an amount into one preview of the refund. The legs come first, because the
 * cash and the points are both worked out from them, while the voucher follows from the order and
 * isWhole.
 */
import {
  previewRefundCash,
  previewRefundTenders,
  refundCashRuleFor,
} from '@meradin/domain/refund/previewRefundTenders';
import { useMemo } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTillTenant } from '../../api/outlet/useTillTenant';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { pointsBack, type RefundWay, voucherBack } from './refundLegs';

/** How an amount goes back, in notes and coins that this outlet has. */
export function useWayBack(order: RecentOrder, amount: number, isWhole = true, isStamped = true): RefundWay {
  const outlet = useTillOutlet();
  const tenant = useTillTenant();
  // An order object rebuilt with equal contents runs the preview again, as the dependencies are
  // compared by identity.
  return useMemo(() => {
    const legs = previewRefundTenders(order, amount, isStamped);
    const cash = previewRefundCash(order, legs, refundCashRuleFor(outlet, tenant));
    return { legs, cash, points: pointsBack(legs, order), voucher: voucherBack(order, isWhole) };
  }, [order, amount, isWhole, isStamped, outlet, tenant]);
}
