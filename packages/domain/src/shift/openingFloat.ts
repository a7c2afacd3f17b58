import type { MoneyMinor } from '../money/amounts.ts';

/** Whether a float that was `short` of the drawer accounts for what a count found, but for a little money. */
export const explainsDifference = (short: MoneyMinor, difference: MoneyMinor): boolean =>
  short !== 0 && Math.abs(difference - short) * 10 <= Math.abs(short);

/**
 * What had really been in the drawer when its shift began, where that explains what a count is off by: the money of the
 * shift before, a digit too many or too few, or where nobody knows of that money, what nobody had typed. What explains it
 * best holds. Null where nothing does, also where the float was just what had lain there.
 */
export function rightFloat(shift: {
  opening: MoneyMinor;
  before: MoneyMinor | null;
  /** Counted less expected. */
  difference: MoneyMinor;
}): MoneyMinor | null {
  const { opening, before, difference } = shift;
  if (opening === before) return null;
  const slips = opening > 0 ? [opening / 10, opening * 10] : before === null ? [Math.max(0, difference)] : [];
  const unexplained = (float: MoneyMinor) => Math.abs(difference - (float - opening));
  const [best] = [...(before === null ? [] : [before]), ...slips]
    .filter((float) => Number.isInteger(float) && explainsDifference(float - opening, difference))
    .sort((a, b) => unexplained(a) - unexplained(b));
  return best ?? null;
}

/**
 * The float of a drawer that nobody had counted, and whose money is all still there. What somebody has typed holds, but for a
 * zero too many; a tap on the last float and an empty field say nothing, and then it is what should be there.
 */
export function floatStillThere(drawer: {
  typed: MoneyMinor;
  left: MoneyMinor;
  /** With what that shift had begun. */
  began: MoneyMinor;
  /** On the keys. Earlier tills don't say. */
  isTyped?: boolean | undefined;
}): MoneyMinor {
  const { typed, left, began, isTyped } = drawer;
  if (isTyped) return Math.abs(typed - left * 10) <= left ? left : typed;
  return typed === 0 || typed === began || typed > left * 5 ? left : typed;
}
