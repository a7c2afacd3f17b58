import type { MoneyMinor } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';

// A balance has a face value, which can be spent, and a paid part, which the customer put in; the rest of
// the face value is bonus.

/** `of` in proportion to `part` of `whole`. Taking the whole takes exactly all of it. */
function proRata(part: MoneyMinor, whole: MoneyMinor, of: MoneyMinor): MoneyMinor {
  if (part === whole) return of;
  return whole > 0 ? mulDivFloor(part, of, whole) : 0;
}

export function saldoSpendSplit(
  spent: MoneyMinor,
  paid: MoneyMinor,
  face: MoneyMinor,
): { paidShare: MoneyMinor; bonusShare: MoneyMinor } {
  const paidShare = proRata(spent, face, paid);
  return { paidShare, bonusShare: spent - paidShare };
}

/** The face value that leaves the balance when `cashOut` of its paid part is paid out. */
export function saldoCashOutFace(cashOut: MoneyMinor, paid: MoneyMinor, face: MoneyMinor): MoneyMinor {
  // A balance that is all bonus has nothing to pay out, and a cash-out of nothing must not cost the bonus.
  return cashOut > 0 && paid > 0 ? proRata(cashOut, paid, face) : 0;
}

export function saldoRefundPaidShare(
  amount: MoneyMinor,
  whole: MoneyMinor,
  paidOfWhole: MoneyMinor,
): MoneyMinor {
  return proRata(amount, whole, paidOfWhole);
}

/** What a downward correction takes from the paid part: it uses up the bonus first. */
export function saldoCorrectionMinusPaid(
  correction: MoneyMinor,
  paid: MoneyMinor,
  face: MoneyMinor,
): MoneyMinor {
  return Math.max(0, correction - (face - paid));
}
