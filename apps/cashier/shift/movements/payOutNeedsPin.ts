import { isPettyExpense } from '@meradin/domain/shift/cashOut';

/** Whether a manager has to agree before cash is paid out. Without a connection only small costs go without. */
export function payOutNeedsPin(payOut: {
  purposeKind: string | undefined;
  amount: number;
  thresholdMinor: number;
  holdsPayOut: boolean;
  holdsExpenseCreate: boolean;
  offline: boolean;
}): boolean {
  if (payOut.holdsExpenseCreate && isPettyExpense(payOut)) return false;
  return !payOut.holdsPayOut || payOut.offline;
}
