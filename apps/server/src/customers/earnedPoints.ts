import { multipliedRate, pointsToEarn } from '@meradin/domain/customers/points';
import { addAmounts } from '@meradin/domain/money/amounts';
import { waysThat } from '@meradin/domain/money/waysToPay';
import { tipLeft } from '@meradin/domain/refund/refundPreview';
import { paidAtSale, paymentsOf } from '../bills/money.ts';
import { billsOfParty } from '../bills/party.ts';
import { type OrderRow, orders, payments, refunds } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { titipanStates } from '../titipan/rows.ts';
import { debts } from './debts.ts';
import { summaryOf } from './findCustomers.ts';
import { pointLevel } from './pointLevels.ts';
import { activeProgram, type By, movePoints, pointMoves } from './pointMoves.ts';
import { customers } from './rows.ts';

/** What somebody was given earns nothing when they spend it. */
const GIVEN = waysThat(({ is }) => is === 'given');

/** A sale earns by the rate and the level of its day, also when the member pays it weeks later. */
export function startEarning(db: Db, order: OrderRow, by: By): OrderRow {
  const program = order.customer_id && !order.kind ? activeProgram(db) : undefined;
  if (!program) return order;
  const { customer_id: customer, status, grand_total } = order;
  // The sale that reaches a level earns by the one before, as the member could be told.
  const before = () =>
    summaryOf(db, customer!).lifetime_net_spend_minor - (status === 'closed' ? grand_total : 0);
  const level = pointLevel(db, before);
  const rate = level ? multipliedRate(program.earn_rate, level.earn_multiplier) : program.earn_rate;
  const earning = db.update(orders, order.id, { earn_rate: rate });
  countPoints(db, earning, by);
  return earning;
}

/** Gives or takes what the sale's money makes of its points by now: paid, owed, refunded or taken back. */
export function countPoints(db: Db, order: OrderRow, by: By): void {
  for (const sale of [order, ...paidWith(db, order)]) {
    const { earned, customerId } = pointsOf(db, sale);
    if (!customerId) continue;
    movePoints(db, {
      customer_id: customerId,
      kind: 'earned',
      points: earned - movedBy(db, sale),
      order_id: sale.id,
      actor_user_id: by.userId,
      created_at: by.at,
    });
  }
}

/**
 * Sales of the same member that are one to them: guests of a table who pay apart, and preorders that are fetched and paid
 * in one go.
 */
function paidWith(db: Db, order: OrderRow): OrderRow[] {
  const { id, titipan, customer_id } = order;
  if (!customer_id) return [];
  const others = titipan ? fetchedWith(db, order) : billsOfParty(db, order);
  return db
    .list(orders, { id: others.filter((other) => other !== id), customer_id })
    .filter(({ earn_rate }) => earn_rate);
}

function fetchedWith(db: Db, { id, titipan }: OrderRow): string[] {
  const moment = titipan === 'preorder' && db.find(titipanStates, id)?.moment_id;
  return moment ? db.list(titipanStates, { moment_id: moment }).map((state) => state.id) : [];
}

const movedBy = (db: Db, { id }: Pick<OrderRow, 'id'>) =>
  addAmounts(db.list(pointMoves, { order_id: id }).map(({ points }) => points));

/** Those of a sale, and those that come once its debt is paid. */
export function pointsOf(db: Db, order: OrderRow) {
  const { earn_rate: rate, customer_id, status } = order;
  const customerId = customer_id && db.find(customers, customer_id) ? customer_id : null;
  if (!rate || !customerId || status === 'voided') return { customerId, earned: 0, pending: 0, owed: 0 };
  const { spent, owed } = spentOn(db, order);
  // Together they earn what one sale of the same sum would.
  const before = paidWith(db, order)
    .filter(({ sequence, status }) => sequence < order.sequence && status !== 'voided')
    .map((sale) => spentOn(db, sale))
    .reduce((sum, sale) => sum + sale.spent - sale.owed, 0);
  const pointsFor = (amount: number) => pointsToEarn(rate, before + amount) - pointsToEarn(rate, before);
  const earned = pointsFor(spent - owed);
  return { customerId, earned, pending: pointsFor(spent) - earned, owed };
}

/** What a sale has brought in, and how much of that is still owed. */
function spentOn(db: Db, order: OrderRow): { spent: number; owed: number } {
  const { id, titipan, grand_total } = order;
  const tip = tipLeft(order, db.list(refunds, { order_id: id }));
  const rows = db.list(payments, { order_id: id });
  // What was paid beyond the price of goods is still their customer's.
  const over = titipan ? Math.max(0, paidAtSale(rows) - grand_total) : 0;
  const held = paymentsOf(rows)
    .filter(({ method }) => !GIVEN.includes(method))
    .map(({ amount, refunded }) => amount - refunded);
  const owed = db
    .list(debts, { source_order_id: id })
    .map(({ amount_minor, paid_minor }) => amount_minor - paid_minor);
  return { spent: addAmounts(held) - over - tip, owed: addAmounts(owed) };
}
