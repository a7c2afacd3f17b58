import { lineDiscountGross } from '@meradin/domain/bill/billLine';
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { cutParts } from '@meradin/domain/money/cutParts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { shareOfUnits } from '@meradin/domain/money/shareOfUnits';
import { splitEvenly } from '@meradin/domain/money/splitEvenly';
import type { CartLine } from '../../order/cartLine';
import type { SplitLine } from './splitLines';
import type { SplitPickState } from './splitPick';

export interface PricedPayment {
  lines: CartLine[];
  /** Their part of the bill's discount. */
  discountTotal: number;
  totals: CartTotals;
}

/** Works out the sums of some lines by the rules of their bill. */
export type PriceLines = (lines: readonly CartLine[], discount: number) => CartTotals;

interface Part {
  lines: CartLine[];
  discount: number;
}

/** What the picks of one guest cost. */
export function pricePayment(
  sources: readonly SplitLine[],
  { picks }: SplitPickState,
  price: PriceLines,
): PricedPayment {
  const parts = sources.map((source): Part => {
    const pick = picks[source.orderItemId];
    if (!pick) return { lines: [], discount: 0 };
    return 'cut' in pick ? piecesOf(source, pick.cut) : unitsOf(source, pick.units);
  });
  const lines = parts.flatMap((part) => part.lines);
  const discountTotal = parts.reduce((sum, { discount }) => sum + discount, 0);
  return { lines, discountTotal, totals: price(lines, discountTotal) };
}

function unitsOf({ line, share, mode }: SplitLine, units: number): Part {
  if (units <= 0) return { lines: [], discount: 0 };
  if (mode === 'whole' || units >= line.qty) return { lines: [line], discount: share };
  const lineDiscount = shareOfUnits(lineDiscountGross(line), units, line.qty);
  return { lines: [{ ...line, qty: units, lineDiscount }], discount: shareOfUnits(share, units, line.qty) };
}

/** One unit, cut: whoever pays the last part pays what doesn't divide. */
function piecesOf({ line, share }: SplitLine, { parts, taken }: { parts: number; taken: number }): Part {
  const pieces = cutParts(line.price, line.price, parts).map(({ money }) => money);
  const discounts = largestRemainder(shareOfUnits(share, 1, line.qty), pieces);
  const own = splitEvenly(shareOfUnits(lineDiscountGross(line), 1, line.qty), parts);
  const lines = pieces.slice(0, taken).map(
    (price, at): CartLine => ({
      ...line,
      id: `${line.id}~p${at + 1}of${parts}`,
      ...namedAs(line, `1/${parts}`),
      qty: 1,
      price,
      lineDiscount: own[at],
    }),
  );
  return { lines, discount: discounts.slice(0, taken).reduce((sum, part) => sum + part, 0) };
}

function namedAs({ name, variantLabel }: CartLine, piece: string): Pick<CartLine, 'name' | 'variantLabel'> {
  return variantLabel
    ? { name: `${name} ${piece}`, variantLabel: `${variantLabel} ${piece}` }
    : { name: `${name} — ${piece}`, variantLabel: piece };
}
