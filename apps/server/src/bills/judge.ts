import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillFigures } from '@meradin/wire/bills/bills';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { NewSale } from '@meradin/wire/bills/sales';
import { type FiguresFault, unseenLines } from './figures.ts';
import { tendersOf } from './money.ts';
import type { OrderItemRow, OrderRow } from './rows.ts';
import { figuresOf } from './workedOut.ts';

export type Settling = NewSale | CloseOrder;

/** A payment as its till tells of it, and the bill that it meets. */
export interface Facts {
  body: Settling;
  /** It comes out of a queue: whatever is wrong with the money, it has been taken. */
  isPaid: boolean;
  order: Pick<OrderRow, 'titipan'>;
  lines: readonly OrderItemRow[];
  /** What came in for the bill before. */
  before: number;
  /** What it comes to today. */
  total: number;
  /** By the charges that its till knew. */
  totals: CartTotals;
  /** What of the till's figures doesn't agree with those of today. */
  differs: FiguresFault | null;
  /** Of a guest who pays apart: another till had changed the bill of all since they were told their sum. */
  isOther: boolean;
  /** Of a counter sale: what its till counted as paid ahead, and isn't there, is still to be paid. */
  countsAhead: boolean;
}

type Fault = FiguresFault | 'tab_overpaid_non_cash' | 'payment_sum_mismatch';

type Verdict =
  | { is: 'refused'; fault: Fault }
  /** A rest is due: guests have ordered more, or their deposit isn't there any more. */
  | { is: 'part'; fault: Fault | null; changeGiven: number }
  | Sold;

export interface Sold {
  is: 'sold';
  fault: Fault | null;
  figures: BillFigures;
  /** Paid ahead beyond the bill: it goes back. */
  over: number;
}

/**
 * What a payment makes of its bill. What comes out of a till's queue has been paid: the money is in the drawer, so nothing
 * about the sums can refuse it any more.
 */
export function judge(facts: Facts): Verdict {
  const { body, isPaid, lines, before, total, totals } = facts;
  const told = facts.differs ?? paymentFault(body, before);
  if (told && !isPaid) return { is: 'refused', fault: told };
  // Whoever hands over goods settles what was paid too much or too little for them.
  if (facts.order.titipan) return { is: 'sold', fault: told, figures: body, over: 0 };

  const money = before + broughtWith(body);
  const changeGiven = isPaid && body.dp_change_method ? (body.hand_back_cash_minor ?? 0) : 0;
  // A counter sale brings all its lines along, but an open bill may have changed since it was paid.
  const mayDiffer = isPaid && !('lines' in body);
  const unseen = mayDiffer ? unseenLines(body, lines, totals) : 0;
  // Another till was paid for the rest, has taken it off, or has added what the money is enough for: what stands is sold.
  const isAsItStands =
    body.lines_gross_minor !== undefined && (unseen < 0 || (unseen > 0 && money - changeGiven >= total));
  const fault = isAsItStands ? null : told;
  if (unseen > 0 && !isAsItStands) return { is: 'part', fault, changeGiven };

  const asTold = facts.isOther ? roundedOnce(body, total, totals.roundingStep) : body;
  const figures = isAsItStands ? { ...body, ...figuresOf(totals) } : asTold;
  // What the till counted as paid ahead has gone back to the guests meanwhile, or paid for others who came with them.
  const surplus = money - figures.grand_total;
  // A step of rounding is none of theirs.
  const isShort = surplus < 0 || changeGiven - surplus >= Math.max(1, totals.roundingStep);
  if (isShort && (mayDiffer || facts.countsAhead)) return { is: 'part', fault, changeGiven };
  // A card that was charged stays charged, also when a dish was cancelled before the rest was paid.
  const paid = body.dp_change_method ? money : before;
  const over = Math.max(0, paid - Math.max(body.grand_total, figures.grand_total));
  return { is: 'sold', fault, figures, over };
}

const broughtWith = (body: Settling): number => addAmounts(tendersOf(body).map(({ amount }) => amount));

/** Two tills have each rounded the bill for their guest: what that is too much goes back. */
function roundedOnce(body: Settling, total: number, step: number): BillFigures {
  const twice = body.grand_total - total;
  if (twice <= 0 || twice > step) return body;
  return { ...body, grand_total: total, rounding_adjustment: body.rounding_adjustment - twice };
}

/** Whether the payments come to what is due. What was paid ahead beyond the bill goes back, so nothing is due then. */
function paymentFault(body: Settling, before: number): Fault | null {
  const missing = Math.max(0, body.grand_total - before) - broughtWith(body);
  // It is taken whole where the till says how the difference goes back.
  if (missing === 0 || (missing < 0 && body.dp_change_method)) return null;
  const isCash = tendersOf(body).every(({ method }) => method === 'cash');
  return missing < 0 && !isCash ? 'tab_overpaid_non_cash' : 'payment_sum_mismatch';
}
