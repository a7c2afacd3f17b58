import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

/** Once a shift has brought this much from the drawer to the safe on nobody's word, a manager agrees to the rest. */
const DROP_MANAGER_FROM: MoneyMinor = 1_000_000;

/** Cash that a shift has moved beside its sales. */
type Moved = readonly {
  type: string;
  amount: MoneyMinor;
  manager_override_user_id?: string | undefined;
}[];

export const droppedAlone = (moved: Moved): MoneyMinor =>
  addAmounts(
    moved
      .filter(({ type, manager_override_user_id }) => type === 'drop' && !manager_override_user_id)
      .map(({ amount }) => amount),
  );

export const dropNeedsManager = (amount: MoneyMinor, moved: Moved): boolean =>
  amount + droppedAlone(moved) >= DROP_MANAGER_FROM;

/** A small cost, such as ice, that people at the till pay out of the drawer alone. An outlet with limit 0 has none. */
export const isPettyExpense = (payOut: {
  purposeKind: string | undefined;
  amount: MoneyMinor;
  thresholdMinor: MoneyMinor;
}): boolean => payOut.purposeKind === 'expense' && payOut.amount < payOut.thresholdMinor;

/**
 * Goods and the float of another till are put right where they stand, and their cash with them. What somebody has written
 * down at a till, such as money for a supplier, has an id of its own.
 */
export const isCorrectable = ({
  type,
  purpose,
  client_event_id,
}: {
  type: string;
  purpose?: { kind: string } | undefined;
  client_event_id?: string | undefined;
}): boolean => {
  if (purpose?.kind === 'supplier_payment') return type === 'pay_out' && client_event_id !== undefined;
  return type !== 'no_sale' && purpose?.kind !== 'opening_float';
};
