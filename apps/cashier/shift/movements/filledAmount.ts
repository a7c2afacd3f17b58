import type { RecurringDue } from '../../api/shift/recurringDue';
import type { PayableBill } from '../../api/stock/payableBills';

/** The amount of a form: somebody types it, or a bill or what is due fills it in. */
export interface FilledAmount {
  /** As it stands there; null while it is what has fallen due. */
  typed: string | null;
  /** What somebody has typed themselves. */
  byHand: string;
}

export const typedAmount = (digits: string): FilledAmount => ({ typed: digits, byHand: digits });

/** As much as somebody has typed, unless less is left. */
export const amountOfBill = ({ leftMinor }: PayableBill, byHand: string): FilledAmount => ({
  typed: Number(byHand) > 0 && Number(byHand) <= leftMinor ? byHand : String(leftMinor),
  byHand,
});

export const amountOfDue = (due: RecurringDue | null, { byHand }: FilledAmount): FilledAmount =>
  due?.amount_minor ? { typed: null, byHand } : typedAmount('');

/** What a bill or a due had filled in goes with it. */
export const amountWithout = ({ typed, byHand }: FilledAmount): FilledAmount =>
  typedAmount(typed === null ? '' : byHand);
