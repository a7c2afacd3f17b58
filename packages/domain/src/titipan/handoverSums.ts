import type { MoneyMinor } from '../money/amounts.ts';

export interface HandoverSums {
  total: MoneyMinor;
  paid: MoneyMinor;
  /** Still to pay. */
  rest: MoneyMinor;
  /** Paid beyond the total. */
  over: MoneyMinor;
  action: 'pay' | 'handBack' | 'handover';
}

/** What is left to settle when goods are fetched, with the money that this till has taken and the server doesn't know. */
export function handoverSums(
  { total, paid }: { total: MoneyMinor; paid: MoneyMinor },
  unsent: MoneyMinor = 0,
): HandoverSums {
  const all = paid + unsent;
  const rest = Math.max(0, total - all);
  const over = Math.max(0, all - total);
  return { total, paid: all, rest, over, action: rest > 0 ? 'pay' : over > 0 ? 'handBack' : 'handover' };
}
