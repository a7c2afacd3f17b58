/*
 * Looks up the point moves and shifts for a whole set of payments, then hands back a function that
 * shapes the payments of one bill. The payments given to that function have to come from the set,
 * since nothing else was asked for.
 */
import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';
import { paymentsOf } from '../bills/money.ts';
import type { PaymentRow } from '../bills/rows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { pointMoves } from '../customers/pointMoves.ts';
import { shifts } from '../shift/shiftRows.ts';

type Payments = RecentOrder['payments'];

/** The payments of a bill with the points that they have cost, and with the shift that counts them where it began later. */
export function paymentViews(db: Db, all: readonly PaymentRow[]): (money: readonly PaymentRow[]) => Payments {
  const byPoints = all.filter(({ method }) => method === 'loyalty_points');
  const pointsOf = lookUpBy(db, pointMoves, 'payment_id', byPoints, ({ id }) => id);
  const shiftOf = lookUp(db, shifts, all, ({ shift_id }) => shift_id);
  const shiftAt = new Map(all.map(({ id, shift_id }) => [id, shiftOf(shift_id)?.opened_at]));
  return (money) =>
    paymentsOf(money).map((payment) => {
      const redeemed = pointsOf(payment.id).find(({ kind }) => kind === 'redeemed');
      const late_shift_at = shiftAt.get(payment.id);
      // A move of -50 points shows as 50. A shift that began before the payment, or at the same
      // moment, adds no field.
      return {
        ...payment,
        ...(redeemed && { points: -redeemed.points }),
        ...(late_shift_at && late_shift_at > payment.processed_at && { late_shift_at }),
      };
    });
}
