import { addAmounts } from '@meradin/domain/money/amounts';
import { stillOwed } from '@meradin/domain/titipan/stillOwed';
import { paidAtSale } from '../bills/money.ts';
import { type OrderRow, type PaymentRow, payments, type RefundRow, refunds } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';
import { owedNow } from './goodsAccount.ts';
import { stateOf, type TitipanStateRow } from './rows.ts';

/** Where an order stands with its customer. Boards, papers and refusals all ask this. */
export interface Stand {
  /** Without what the shop keeps for them since it was too much. */
  paid: number;
  /** Taken at a till that hasn't sent it yet. */
  awaited: number;
  /** Below zero: so much goes back. */
  owes: number;
}

interface Money {
  total: number;
  money: readonly PaymentRow[];
  back: readonly RefundRow[];
  now: string;
}

export function standWith(
  order: OrderRow,
  state: TitipanStateRow,
  { total, money, back, now }: Money,
): Stand {
  const kept = state.overpaid_returned_at ? 0 : state.overpaid_kept_minor;
  const isSold = order.status === 'closed';
  // A refund of what was fetched doesn't mean that it left without its money.
  const came = isSold ? paidAtSale(money) : addAmounts(money.map(({ amount }) => amount));
  const paid = came - kept;
  const awaited = awaitedMoney(state, now);
  const due = isSold ? paid + owedNow(order, money, back) : total;
  return { paid, awaited, owes: stillOwed({ total: due, paid, awaited }) };
}

export const standOf = (
  db: Db,
  order: OrderRow,
  now: string,
  total = figuresOfBill(db, order).grand_total,
): Stand =>
  standWith(order, stateOf(db, order), {
    total,
    money: db.list(payments, { order_id: order.id }),
    back: db.list(refunds, { order_id: order.id }),
    now,
  });

/** It has been lowered by what has come since: payments may become smaller later, and nobody waits for those again. */
const awaitedMoney = ({ awaited_minor = 0, awaited_until }: TitipanStateRow, now: string): number =>
  awaited_until === undefined || now >= awaited_until ? 0 : awaited_minor;
