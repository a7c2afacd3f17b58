import { pickName } from '@meradin/domain/catalog/localizedName';
import { onShelf } from '@meradin/domain/stock/dualUnit';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CountFigure } from '@meradin/wire/stock/stockCounts';
import { useMemo } from 'react';
import { catalogLists } from '../../catalog/catalogStore';
import { useLocale } from '../../i18n/I18nProvider';
import { useStore } from '../../platform/createStore';
import type { FoundBoth } from '../dualUnit/bothTyped';
import { onRecord, type StockRow, type StockSize, sizeName } from '../stockRows';
import { useStockRows } from '../useStockRows';
import { type CountDesk, countDesk, scannedOf, type Typing } from './countDesk';

/** One size, as somebody finds it on a shelf. */
export interface CountLine {
  key: string;
  row: StockRow;
  size: StockSize;
  name: string;
}

export interface Shelf {
  /** Empty for goods without a category. */
  id: string;
  name: string;
  lines: CountLine[];
}

/** How much there is; in pieces, too, of what is weighed and counted. */
export interface Figure {
  quantity: number;
  pieces?: number | undefined;
}

/** What was counted of one size, on whatever device. */
export interface Counted extends Figure {
  /** Null of what nobody has counted before. */
  expected: Figure | null;
  /** Which of the two nobody has found out. */
  estimated?: FoundBoth['estimated'] | undefined;
  by: string;
  isSent: boolean;
}

/** Everything that can be counted, by category: goods of one kind stand together. */
export function useShelves(): Shelf[] {
  const rows = useStockRows();
  const categories = useStore(catalogLists, (lists) => lists?.categories);
  const locale = useLocale();
  return useMemo(() => shelvesOf(rows, categories ?? [], locale), [rows, categories, locale]);
}

function shelvesOf(
  rows: readonly StockRow[],
  categories: readonly CatalogCategory[],
  locale: string,
): Shelf[] {
  const sorted = [...categories].sort((a, b) => a.display_order - b.display_order);
  const shelves = new Map<string, Shelf>(
    sorted.map((category) => [category.id, { id: category.id, name: pickName(category, locale), lines: [] }]),
  );
  const others: Shelf = { id: '', name: '', lines: [] };
  for (const row of rows) {
    if (row.class === 'derived') continue;
    const { lines } = shelves.get(row.categoryId ?? '') ?? others;
    for (const size of row.sizes) {
      const name = sizeName(row, size);
      lines.push({ key: size.variantId, row, size, name });
    }
  }
  const filled = [...shelves.values(), others].filter(({ lines }) => lines.length > 0);
  // The rows come with what is short first, which changes while people count.
  for (const { lines } of filled) lines.sort((a, b) => (a.name < b.name ? -1 : a.name > b.name ? 1 : 0));
  return filled;
}

/** Those that this count is about. */
export function inScope(shelves: readonly Shelf[], open: CountDesk['open']): Shelf[] {
  if (!open || open.scope === 'all') return [...shelves];
  if (open.scope === 'category') return shelves.filter(({ id }) => id === (open.category_id ?? ''));
  const moved = new Set(open.moved_ids);
  return shelves
    .map((shelf) => ({ ...shelf, lines: shelf.lines.filter(({ key }) => moved.has(key)) }))
    .filter(({ lines }) => lines.length > 0);
}

export const foundIn = ({ counted, pieces }: CountFigure): Figure => ({
  quantity: Number(counted),
  pieces: pieces === undefined ? undefined : Number(pieces),
});
export const expectedIn = ({ expected, expected_pieces: pieces }: CountFigure): Figure | null =>
  expected === null
    ? null
    : { quantity: Number(expected), pieces: pieces === undefined ? undefined : Number(pieces) };

/** By size, the latest last: what the server knows, and over it what waits here. */
export function countedSizes({ figures, waiting }: Pick<CountDesk, 'figures' | 'waiting'>) {
  const counted = new Map<string, Counted>();
  const byTime = [...figures.values()].sort((a, b) => (a.counted_at < b.counted_at ? -1 : 1));
  for (const figure of byTime) {
    counted.set(figure.item_variant_id, {
      ...foundIn(figure),
      expected: expectedIn(figure),
      estimated: figure.estimated,
      by: figure.counted_by,
      isSent: true,
    });
  }
  for (const { variantId, kind, quantity, both } of waiting) {
    const before = counted.get(variantId);
    counted.delete(variantId);
    if (quantity === null) continue;
    counted.set(variantId, {
      quantity: kind === 'add' ? (before?.quantity ?? 0) + quantity : quantity,
      pieces: both && (kind === 'add' ? (before?.pieces ?? 0) + both.pieces : both.pieces),
      expected: before?.expected ?? null,
      estimated: both?.estimated,
      by: '',
      isSent: false,
    });
  }
  return counted;
}

export function useCounted(): ReadonlyMap<string, Counted> {
  const figures = useStore(countDesk, (desk) => desk.figures);
  const waiting = useStore(countDesk, (desk) => desk.waiting);
  return useMemo(() => countedSizes({ figures, waiting }), [figures, waiting]);
}

/** What lies on another shelf, as well. */
export const plus = (counted: Figure, more: Figure): Figure => ({
  quantity: roundQuantity(counted.quantity + more.quantity),
  pieces: more.pieces === undefined ? undefined : (counted.pieces ?? 0) + more.pieces,
});

/** What somebody had counted before they came to type; undefined where that was nothing. */
export function countedBefore(typing: Typing, counted: Counted | undefined): Counted | undefined {
  const quantity = (counted?.quantity ?? 0) - scannedOf(typing);
  return counted && quantity > 0 ? { ...counted, quantity } : undefined;
}

/** Of how many sizes somebody has counted one, of all that this count is about. */
export function useCountShare(): { n: number; total: number } {
  const open = useStore(countDesk, (desk) => desk.open);
  const shelves = useShelves();
  const counted = useCounted();
  const lines = inScope(shelves, open).flatMap((shelf) => shelf.lines);
  return { n: lines.filter(({ key }) => counted.has(key)).length, total: lines.length };
}

/** What should be there: as it was when somebody counted, else as it is now. */
export const expectedOf = ({ size }: CountLine, counted: Counted | undefined): Figure | null =>
  counted?.expected ??
  (size.neverCounted ? null : { quantity: onRecord(size), pieces: size.dual && onShelf(size.dual).pieces });
