import type { PayableBill } from '../../api/stock/payableBills';
import { type DueExpense, dueMeant } from './due/useRecurringDues';
import { amountOfBill, type FilledAmount, typedAmount } from './filledAmount';
import type { DrawerForm } from './openDrawerSheet';
import { useKeptAdvance } from './people/useKeptAdvance';

/** What the money is for, and what it may settle. */
interface Paid {
  categoryId: string | undefined;
  /** What else the cost may have been called when somebody wrote down that it falls due. */
  dueAs?: string | undefined;
  dues: readonly DueExpense[];
  billId: string | undefined;
  bills: readonly PayableBill[];
}

/** The amount of a form, and what it settles: a bill, what has fallen due, or wages of which an advance stays here. */
export function useFilledAmount(
  opened: DrawerForm,
  entered: FilledAmount & { due: DueExpense | null },
  { categoryId, dueAs, dues, billId, bills }: Paid,
  change: (next: Partial<FilledAmount>) => void,
) {
  const { due, byHand } = entered;
  const bill = [...bills, opened.bill].find((each) => each?.id === billId);
  const keptAdvance = useKeptAdvance(opened, categoryId, due, entered.typed);
  const typed = keptAdvance.paid;
  const amount = Number(typed);
  const dueOf = (categoryId: string | undefined) =>
    dueMeant(dues, { categoryId, isWages: keptAdvance.isWages, amountMinor: amount });
  const meant = due ? null : (dueOf(categoryId) ?? dueOf(dueAs));
  const settled = due ?? meant;
  return {
    amount,
    keptAdvance,
    bill,
    settled,
    recurring: settled ? { template_id: settled.template_id, due_date: settled.due_date } : undefined,
    dueTiles: { dues, chosen: due, meant },
    amountEntry: {
      typed,
      proposed: entered.typed === null ? amount : bill && Number(amountOfBill(bill, byHand).typed),
      wasTyped: typed === byHand,
      // A scan puts back what was there before it.
      onType: (digits: string) =>
        change(digits === typed ? { typed: entered.typed, byHand } : typedAmount(digits)),
    },
  };
}
