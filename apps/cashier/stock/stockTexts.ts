import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtStock } from '../kit/format/quantity';
import type { StockRow } from './stockRows';

/** Pieces say so as well: a column of figures is read by its units. */
export const stockText = (
  t: Translate,
  quantity: number,
  unit: string | undefined,
  beside: number | null = null,
): string => fmtStock(quantity, unit ?? t('stock.pieces'), beside ?? 0);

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

/** Why somebody should look at it, else from when on. */
export function stockLine(t: Translate, row: StockRow): string {
  const { reason, minimum, uncounted, sizes } = row;
  if (reason) {
    const list = reason.labels.join(', ');
    return t(reason.kind === 'out' ? 'stock.sizesOutTpl' : 'stock.sizesLowTpl', { list });
  }
  if (uncounted > 0 && uncounted < sizes.length) return t('stock.sizesUncountedTpl', { n: uncounted });
  if (minimum === null || row.class === 'uncounted' || row.class === 'none')
    return t(`stock.class.${row.class}`);
  const least = stockText(t, minimum, row.unit);
  return row.class === 'ok'
    ? t('stock.minimumTpl', { minimum: least })
    : t('stock.withMinimumTpl', { state: t(`stock.class.${row.class}`), minimum: least });
}
