import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import type { Translate } from '../../i18n/translate';
import { fmtQty } from '../../kit/format/quantity';
import { stockText } from '../stockTexts';
import type { CountLine, Figure } from './countLines';

const piecesText = ({ size }: CountLine, pieces: number) => `${fmtQty(pieces)} ${size.dual?.label ?? ''}`;

/** "5 ekor", or "2,4 kg" of what is only weighed. */
export const countText = (t: Translate, line: CountLine, { quantity, pieces }: Figure): string =>
  pieces === undefined ? stockText(t, quantity, line.row.unit) : piecesText(line, pieces);

/** "5 ekor · 7 kg" */
export const fullText = (t: Translate, line: CountLine, figure: Figure): string =>
  [figure.pieces !== undefined && countText(t, line, figure), stockText(t, figure.quantity, line.row.unit)]
    .filter(Boolean)
    .join(' · ');

/** By how many pieces a figure is wrong, else by how much it weighs; null where it is right. */
export function differenceOf(
  t: Translate,
  line: CountLine,
  found: Figure,
  expected: Figure | null,
): { amount: string; isLess: boolean } | null {
  if (!expected) return null;
  const pieces = (found.pieces ?? 0) - (expected.pieces ?? found.pieces ?? 0);
  const quantity = roundQuantity(found.quantity - expected.quantity);
  const by = pieces || quantity;
  if (!by) return null;
  const amount = pieces
    ? piecesText(line, Math.abs(pieces))
    : stockText(t, Math.abs(quantity), line.row.unit);
  return { amount, isLess: by < 0 };
}

/** In pieces, unless only the weight differs. */
export function changeOf(t: Translate, line: CountLine, from: Figure, to: Figure) {
  const text = ({ quantity, pieces }: Figure) =>
    countText(t, line, from.pieces === to.pieces ? { quantity } : { quantity, pieces });
  return { from: text(from), to: text(to) };
}

/** Such as "−1 ekor". */
export const signed = ({ amount, isLess }: { amount: string; isLess: boolean }) =>
  `${isLess ? '−' : '+'}${amount}`;
