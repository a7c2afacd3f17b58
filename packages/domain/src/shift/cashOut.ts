import type { MoneyMinor } from '../money/amounts.ts';

/** From this amount on, a manager agrees to cash that goes from the drawer to the safe. */
export const DROP_MANAGER_FROM: MoneyMinor = 1_000_000;

export const dropNeedsManager = (amount: MoneyMinor): boolean => amount >= DROP_MANAGER_FROM;

/** A small cost, such as ice, that people at the till pay out of the drawer alone. An outlet with limit 0 has none. */
export const isPettyExpense = (payOut: {
  purposeKind: string | undefined;
  amount: MoneyMinor;
  thresholdMinor: MoneyMinor;
}): boolean => payOut.purposeKind === 'expense' && payOut.amount < payOut.thresholdMinor;
