/*
 * Sets up the loyalty programme, lets the closed bills of each customer earn points and grants
 * opening balances to a few members. Customers and past sales have to be there first, as later
 * ones are not seen here.
 */
import { orders } from '../bills/rows.ts';
import { users } from '../core/identity.ts';
import { startEarning } from '../customers/earnedPoints.ts';
import { loyaltyPrograms, movePoints } from '../customers/pointMoves.ts';
import { customers } from '../customers/rows.ts';
import type { SampleShop } from './sampleShop.ts';

/**
 * At 100 a point, 240 points are worth 24,000; even the smallest balance is above the minimum of
 * 10.
 */
const COLLECTED: [name: string, points: number][] = [
  ['Ayu Wulandari', 240],
  ['Budi Santoso', 86],
  ['Hesti Kurniawati', 512],
  ['Joko Purnomo', 35],
];

/** A point for each 10.000, worth 100; some members have brought theirs from the old stamp book. */
export function addPoints({ db, now }: SampleShop): void {
  db.insert(loyaltyPrograms, {
    is_active: true,
    earn_rate: { points: 1, per_amount: 10_000 },
    redeem_rate: { points: 1, discount_amount: 100 },
    min_redemption_points: 10,
  });
  const members = db.list(customers);
  for (const { id } of members) {
    for (const order of db.list(orders, { customer_id: id, status: 'closed' })) {
      startEarning(db, order, { at: order.closed_at!, userId: order.opened_by_user_id });
    }
  }
  const owner = db.first(users, { role: 'owner' })!;
  // Each name must belong to an existing customer, or reading its id throws.
  for (const [name, points] of COLLECTED) {
    movePoints(db, {
      customer_id: members.find((member) => member.name === name)!.id,
      kind: 'granted',
      points,
      reason: 'Dari kartu lama',
      actor_user_id: owner.id,
      created_at: new Date(now.getTime() - 86_400_000).toISOString(),
    });
  }
}
