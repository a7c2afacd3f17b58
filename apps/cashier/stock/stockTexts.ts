import { piecesLeft } from '@meradin/domain/stock/dualUnit';
import type { OrderedAhead } from '@meradin/domain/stock/stockSnapshot';
import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtQty, fmtStock, groupThousands } from '../kit/format/quantity';
import { owedTo, type StockRow, type StockSize } from './stockRows';

/** Pieces say so as well: a column of figures is read by its units. */
export const stockText = (
  t: Translate,
  quantity: number,
  unit: string | undefined,
  beside: number | null = null,
): string => fmtStock(quantity, unit ?? t('stock.pieces'), beside ?? 0);

export const unitName = (t: Translate, { label }: PadUnit): string => label || t('stock.pieces');

/** What was typed into a pad so far. */
export const typedText = (t: Translate, { text, unit }: { text: string; unit: PadUnit }): string =>
  `${groupThousands(text) || '0'} ${unitName(t, unit)}`;

/** The figure and its unit, which stand in columns of their own. */
export function useStockFigure(
  quantity: number,
  unit: string | undefined,
  minimum: number | null = null,
): [figure: string, unit: string] {
  const t = useT();
  const [figure = '', ...label] = stockText(t, quantity, unit, minimum).split(' ');
  return [figure, label.join(' ')];
}

/** "3 ekor · 4,2 kg" where the pieces are counted, too. */
export function leftText(t: Translate, row: StockRow, size?: StockSize): string {
  const weight = stockText(t, size?.quantity ?? row.quantity, row.unit, row.minimum);
  const pieces = piecesOf(row, size);
  return pieces ? `${pieces.join(' ')} · ${weight}` : weight;
}

/** How many pieces there are, and their word. */
export function piecesOf(row: StockRow, size?: StockSize): [count: string, label: string] | undefined {
  const left = piecesLeft((size ? [size] : row.sizes).flatMap(({ dual }) => dual ?? []));
  return left && [fmtQty(left.pieces), left.label];
}

/** For how many customers wait. */
export const orderedText = (t: Translate, { wanted, kept }: OrderedAhead): string =>
  t(kept > 0 ? 'stock.orderedKeptTpl' : 'stock.orderedTpl', { n: fmtQty(wanted), kept: fmtQty(kept) });

/** Why somebody should look at it, or at this size of it, else from when on. */
export function stockLine(t: Translate, row: StockRow, size?: StockSize): string {
  const { reason, minimum, uncounted, sizes, scarcest } = row;
  if (scarcest) return t('stock.derivedTpl', { name: scarcest });
  if (reason) {
    const list = reason.labels.join(', ');
    return t(reason.kind === 'out' ? 'stock.sizesOutTpl' : 'stock.sizesLowTpl', { list });
  }
  if (uncounted > 0 && uncounted < sizes.length) return t('stock.sizesUncountedTpl', { n: uncounted });
  if (row.class === 'ok' && sizes.some(({ awaitsCount }) => awaitsCount)) return t('stock.class.uncounted');
  const { ordered } = size ?? row;
  // Customers wait for more than there is.
  const isOwed = (size ? [size] : sizes).some((each) => owedTo(each) > each.quantity);
  if (row.class === 'ok' && ordered && isOwed) return orderedText(t, ordered);
  if (minimum === null || ['uncounted', 'recount', 'none'].includes(row.class))
    return t(`stock.class.${row.class}`);
  const dual = sizes.length === 1 ? sizes[0]!.dual : undefined;
  const least = dual?.minPieces ? `${dual.minPieces} ${dual.label}` : stockText(t, minimum, row.unit);
  return row.class === 'ok'
    ? t('stock.minimumTpl', { minimum: least })
    : t('stock.withMinimumTpl', { state: t(`stock.class.${row.class}`), minimum: least });
}
