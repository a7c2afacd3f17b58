import type { MoneyMinor } from '../money/amounts.ts';
import { roundByPolicy } from '../money/cashRounding.ts';
import { type CancellableOrder, roundingOf } from './cancelFee.ts';

interface Billed extends Pick<CancellableOrder, 'rounding_step' | 'rounding_direction'> {
  grand_total_minor: MoneyMinor;
  bill: {
    subtotal: MoneyMinor;
    discount_total: MoneyMinor;
    rounding_adjustment: MoneyMinor;
    /** Of the discount: what stays the same, whatever the lines cost. */
    fixed_off?: MoneyMinor;
  };
}

/** What an order comes to once so much is taken off it: its taxes fall along. */
export function totalAfterCut(order: Billed, cut: MoneyMinor): MoneyMinor {
  const { grand_total_minor: total, bill } = order;
  if (cut <= 0) return total;
  const net = Math.max(0, bill.subtotal - bill.discount_total);
  const left = Math.max(0, net - cut);
  if (left === 0) return 0;
  const scaled = Math.floor(((total - bill.rounding_adjustment) * left) / net + 0.5);
  return Math.max(0, roundByPolicy(scaled, order.rounding_step, roundingOf(order)).rounded);
}

/** The same once its lines cost something else, before the server has worked it out to the rupiah. */
export function totalAfterLines(order: Billed, before: MoneyMinor, after: MoneyMinor): MoneyMinor {
  if (before <= 0) return after;
  const { subtotal, discount_total, rounding_adjustment, fixed_off = 0 } = order.bill;
  const net = subtotal - discount_total;
  const charged = net > 0 ? (order.grand_total_minor - rounding_adjustment) / net : 1;
  const netThen = ((net + fixed_off) * after) / before - fixed_off;
  const scaled = Math.floor(netThen * charged + 0.5);
  return Math.max(0, roundByPolicy(scaled, order.rounding_step, roundingOf(order)).rounded);
}
