import { LockSplit, SplitShares } from '@meradin/wire/bills/billSplits';
import type { Callers } from '../../core/callers.ts';
import { resource } from '../../core/resource.ts';
import { changeOrder } from '../announce.ts';
import { openOrder } from '../openOrder.ts';
import { joinDiscount, shareDiscount } from './splitShares.ts';

const who: Callers = { canWithPin: 'sales.payment.take' };

/** Guests of one bill who pay separately. Each payment is a close with a `split` of its own. */
export const billSplitRoutes = resource('bill_splits', (route) => {
  route.post('/v1/orders/:order_id/split-lock', { who, body: LockSplit, answer: SplitShares }, (call) => {
    const { db, body, params } = call;
    const order = openOrder(db, params.order_id);
    const lines = shareDiscount(db, order, { amount: body.bill_discount });
    const shares = lines.map(({ id, split_discount_share = 0 }) => ({
      order_item_id: id,
      share: split_discount_share,
    }));
    const discount_total = shares.reduce((sum, { share }) => sum + share, 0);
    const { manual_discount_reason } = body;
    changeOrder(call, order, {
      split_locked: true,
      declared: {
        ...order.declared,
        manual_discount_gross: discount_total,
        manual_discount_reason,
        // Each guest takes a fixed part of it along.
        manual_discount_rule: undefined,
      },
    });
    return { shares, discount_total };
  });

  route.post('/v1/orders/:order_id/split-unlock', { who }, (call) => {
    const order = openOrder(call.db, call.params.order_id);
    if (order.split_locked) changeOrder(call, order, joinDiscount(call.db, order));
  });
});
