import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { debtOutstanding } from '../../api/customers/debts';
import { newClientEventId } from '../../api/write/clientEventId';

/** One intention to pay some debts, or a part of them. */
export interface DebtAttempt {
  /**
   * What is still open of them, the oldest first. They stay what they were when it began: a list that is read anew must
   * not change the sum under a hand.
   */
  debts: readonly CustomerDebt[];
  /** How much is paid now. */
  amount: number;
  /** One for each debt, by which the server knows a payment that it has taken already. */
  ids: ReadonlyMap<string, string>;
  /** Why it isn't over yet. */
  notice?: string;
  /** What the cashier still holds. */
  inHand?: Tender;
  /** Sent without an answer: only the same may follow. */
  sent?: readonly Tender[] | undefined;
}

/** By debt. They outlive the sheet: whoever opens it again would take the same money under a new id. */
const unanswered = new Map<string, DebtAttempt>();

export const owedOf = (debts: readonly CustomerDebt[]): number => addAmounts(debts.map(debtOutstanding));

export const attemptFor = (debts: readonly CustomerDebt[]): DebtAttempt =>
  debts.flatMap(({ id }) => unanswered.get(id) ?? [])[0] ?? {
    debts,
    amount: owedOf(debts),
    ids: new Map(debts.map(({ id }) => [id, newClientEventId()])),
  };

/** Until somebody knows what became of it. */
export function remember(attempt: DebtAttempt): void {
  for (const id of attempt.ids.keys()) unanswered.delete(id);
  if (attempt.sent) for (const { id } of attempt.debts) unanswered.set(id, attempt);
}

/** The oldest are paid first; the last may be paid in part. */
export function sharesOf({ debts, amount }: DebtAttempt): { debt: CustomerDebt; share: number }[] {
  let rest = amount;
  return debts.flatMap((debt) => {
    const share = Math.min(debtOutstanding(debt), rest);
    rest -= share;
    return share > 0 ? [{ debt, share }] : [];
  });
}

/** What is left to do once `paid` has come in, by what each debt is known to leave open. */
export function restOf(
  { debts, amount, ids }: DebtAttempt,
  paid: number,
  left: ReadonlyMap<string, number>,
): DebtAttempt {
  const open = debts
    .map((debt) => ({
      ...debt,
      paid_minor: debt.amount_minor - (left.get(debt.id) ?? debtOutstanding(debt)),
    }))
    .filter((debt) => debtOutstanding(debt) > 0);
  return { debts: open, amount: Math.min(amount - paid, owedOf(open)), ids };
}
