import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import {
  preorderCancelFee,
  preorderCancelFeeBase,
  preorderCancelFeeCap,
  preorderForfeitCapStands,
} from './cancelFee.ts';

/** What the end of a preorder hangs on, as its row says it. */
export interface EndingPreorder {
  paid_minor: MoneyMinor;
  cancel_fee_kind?: string | undefined;
  cancel_fee_value?: number | undefined;
  dp_forfeit_cap_minor?: MoneyMinor | null | undefined;
  unavailable_at?: string | null | undefined;
  bill?:
    | {
        grand_total: MoneyMinor;
        rounding_adjustment: MoneyMinor;
        compensation_total?: MoneyMinor | undefined;
      }
    | undefined;
  lines: readonly { price_minor?: MoneyMinor | undefined; line_subtotal: MoneyMinor }[];
  preorder?: { visit_cancel_fee_taken: boolean } | undefined;
}

export interface CancelPreview {
  fee: MoneyMinor;
  /** What goes back to the customer. */
  refund: MoneyMinor;
  maxFee: MoneyMinor;
  /** The fee that somebody typed is none that may be taken. */
  tooHigh: boolean;
}

/** Nobody pays for goods that can't be had. */
export const NOT_AVAILABLE = 'not_available';

const feeBase = ({ bill, lines }: EndingPreorder): MoneyMinor =>
  bill
    ? preorderCancelFeeBase(bill.grand_total, bill.rounding_adjustment)
    : Math.max(0, addAmounts(lines.map(({ price_minor, line_subtotal }) => price_minor ?? line_subtotal)));

/** What it comes to when some preorders of a visit are cancelled, one after another. A fixed fee is taken once. */
export function visitCancelPreview(
  rows: readonly EndingPreorder[],
  reasons: readonly string[],
  asked: readonly (MoneyMinor | null)[] = [],
): CancelPreview[] {
  let isFeeTaken = rows.some(({ preorder }) => preorder?.visit_cancel_fee_taken === true);
  return rows.map((row, index) => {
    const { cancel_fee_kind: kind = 'none', cancel_fee_value: value = 0, paid_minor } = row;
    const paid = Math.max(0, paid_minor);
    const isFree = reasons[index] === NOT_AVAILABLE || Boolean(row.unavailable_at);
    const isSpent = kind === 'fixed' && isFeeTaken;
    const rule =
      isFree || isSpent ? 0 : preorderCancelFee(kind, value, feeBase(row), row.dp_forfeit_cap_minor ?? 0);
    const maxFee = Math.max(0, rule);
    const typed = asked[index] ?? null;
    const tooHigh = !isFree && typed !== null && (typed < 0 || typed > Math.min(maxFee, paid));
    const wished = typed === null || isFree || tooHigh ? Math.min(maxFee, paid) : typed;
    const madeGood = row.bill?.compensation_total ?? 0;
    const fee = madeGood > 0 ? Math.min(wished, Math.max(0, maxFee - madeGood)) : wished;
    if (kind === 'fixed' && fee > 0) isFeeTaken = true;
    return { fee, refund: Math.max(0, paid_minor - fee), maxFee, tooHigh };
  });
}

export const cancelPreview = (of: {
  row: EndingPreorder;
  reasonCode: string;
  asked: MoneyMinor | null;
}): CancelPreview => visitCancelPreview([of.row], [of.reasonCode], [of.asked])[0]!;

/** The deposit that the customer agreed to lose, where it is a part of the price and not all of it. */
export const agreedDpCap = (row: EndingPreorder): MoneyMinor =>
  preorderCancelFeeCap(row.dp_forfeit_cap_minor ?? 0, feeBase(row));

/** What the shop keeps when nobody comes: never more than was agreed, and never more than there is. */
export const forfeitKeeps = (paid: MoneyMinor, cap: MoneyMinor, total: MoneyMinor): MoneyMinor =>
  preorderForfeitCapStands(cap, total) ? Math.max(0, Math.min(paid, cap)) : 0;
