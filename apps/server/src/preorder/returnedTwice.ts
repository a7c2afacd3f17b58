import { addAmounts } from '@meradin/domain/money/amounts';
import type { ReturnedTwice } from '@meradin/wire/payment/gatewayReturns';
import { orders, payments } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { titipanStates } from '../titipan/rows.ts';

/** Whoever cancelled had their deposit back at the counter, and then from the gateway, too. */
export function returnedTwice(db: Db, outletId: string): ReturnedTwice[] {
  const ids = db.select<{ id: string }>(
    `SELECT DISTINCT orders.id FROM payments JOIN orders ON orders.id = payments.order_id
    WHERE gateway_returned > 0 AND outlet_id = :outlet AND titipan = 'preorder'`,
    { outlet: outletId },
  );
  return ids.flatMap(({ id }) => {
    const state = db.get(titipanStates, id);
    if (state.status !== 'cancelled') return [];
    const all = db.list(payments, { order_id: id });
    const back = all.filter(({ amount }) => amount < 0);
    let left = -addAmounts(back.map(({ amount }) => amount));
    return all.flatMap(({ id: payment_id, gateway_returned = 0, gateway_returned_at = '' }) => {
      const amount = Math.min(gateway_returned, left);
      left -= amount;
      const returned_at = [gateway_returned_at, ...back.map((each) => each.processed_at)].sort().at(-1)!;
      const { customer_name } = db.get(orders, id);
      return amount > 0
        ? {
            payment_id,
            order_id: id,
            order_number: state.nota_number,
            amount,
            returned_at,
            customer_name: customer_name ?? '',
          }
        : [];
    });
  });
}
