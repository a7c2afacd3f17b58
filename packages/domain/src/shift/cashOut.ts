import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

/** Once a shift has brought this much from the drawer to the safe on nobody's word, a manager agrees to the rest. */
const DROP_MANAGER_FROM: MoneyMinor = 1_000_000;

/** `moved` is the cash that the shift has moved beside its sales so far. */
export function dropNeedsManager(
  amount: MoneyMinor,
  moved: readonly { type: string; amount: MoneyMinor; manager_override_user_id?: string | undefined }[],
): boolean {
  const alone = moved.filter((each) => each.type === 'drop' && !each.manager_override_user_id);
  return addAmounts([amount, ...alone.map((each) => each.amount)]) >= DROP_MANAGER_FROM;
}

/** A small cost, such as ice, that people at the till pay out of the drawer alone. An outlet with limit 0 has none. */
export const isPettyExpense = (payOut: {
  purposeKind: string | undefined;
  amount: MoneyMinor;
  thresholdMinor: MoneyMinor;
}): boolean => payOut.purposeKind === 'expense' && payOut.amount < payOut.thresholdMinor;
