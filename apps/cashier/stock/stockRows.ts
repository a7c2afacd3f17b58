import { pickName } from '@meradin/domain/catalog/localizedName';
import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import { upcEanAlias } from '@meradin/domain/catalog/upcEanAlias';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { DualUnitFacts } from '@meradin/domain/stock/dualUnit';
import { isGoneFrom, type StockClass, stockClass } from '@meradin/domain/stock/stockClass';
import {
  type FreeStock,
  type OrderedAhead,
  roundQuantity,
  type StockMap,
  sum,
} from '@meradin/domain/stock/stockSnapshot';
import {
  productStatusReason,
  productTotal,
  type StatusReason,
  sizeFactsOf,
} from '@meradin/domain/stock/stockStatus';
import { type PadUnit, stockPadUnits } from '@meradin/domain/stock/stockUnits';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { clockNow } from '../api/http/serverClock';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { freeStock } from '../api/stock/stockMap';
import { isIngredient } from '../catalog/isIngredient';
import { selectableVariants, variantLabel } from '../catalog/variantLabel';

export interface StockSize {
  variantId: string;
  label: string;
  /** By which a scanner finds it. */
  codes: readonly string[];
  /** What is free to be sold, and what lies beside it for customers who will fetch it. */
  quantity: number;
  putAside: number;
  neverCounted: boolean;
  /** It is known by what has come; what else lies there, somebody has still to count. */
  awaitsCount?: boolean | undefined;
  minimum: number | undefined;
  /** What one was bought for last, for whoever sees costs. */
  costMicros?: number | undefined;
  /** For which one is sold, where that is one of those that are counted. */
  sellsFor?: number | undefined;
  /** Of what is weighed and counted in pieces, too. */
  dual?: DualUnitFacts;
  /** Of what is made by a recipe: the ingredient that runs out first. */
  limitedBy?: string;
  ordered?: OrderedAhead | undefined;
  /** By a recipe, before anybody orders it. */
  isMadeHere?: boolean | undefined;
}

/** An item that is counted, with what is on the shelf. */
export interface StockRow {
  itemId: string;
  name: string;
  categoryId: string | undefined;
  codes: readonly string[];
  class: StockClass;
  /** Which of its sizes are short, where not all are. */
  reason: StatusReason | null;
  quantity: number;
  minimum: number | null;
  /** At least one. */
  sizes: readonly StockSize[];
  /** Of how many sizes nobody knows how many there are. */
  uncounted: number;
  /** Of what is made by a recipe: the name of the ingredient that runs out first. */
  scarcest?: string | undefined;
  /** Missing for what is counted in pieces. */
  unit: string | undefined;
  /** What may be typed; the unit that the stock is kept in stands last. */
  units: readonly PadUnit[];
  tracksBatches: boolean;
  tracksSerials: boolean;
  /** So many are wanted for online orders. */
  online?: number | undefined;
  /** By customers who wait for them. */
  ordered?: OrderedAhead | undefined;
  /** Nobody sells it here any more, nor takes it to use or to send it on. */
  isGone?: true;
}

/** What an item had before it came in sizes has only the item's name. */
export const sizeName = (row: StockRow, size: StockSize): string =>
  row.sizes.length > 1 && size.label !== row.name ? `${row.name} · ${size.label}` : row.name;

/** In the person's language; what is no longer counted is called as the server wrote it. */
export function nameOfSize(row: StockRow | undefined, id: string, written: string): string {
  const size = row?.sizes.find(({ variantId }) => variantId === id);
  return row && size ? sizeName(row, size) : written;
}

const ORDER: readonly StockClass[] = ['out', 'low', 'recount', 'uncounted', 'ok', 'none', 'derived'];

function rowOf(
  item: CatalogItem,
  stock: FreeStock,
  locale: string,
  nameOf: (itemId: string) => string | undefined,
): StockRow {
  const facts = sizeFactsOf(stock);
  const about = { isIngredient: isIngredient(item), isSold: isSoldAtOutlet(item, getTillOutlet()) };
  const now = clockNow();
  const isWeight = item.kind === 'weight';
  const isSoldByOne = item.is_sellable && !isWeight && item.price_basis !== 'per_kg' && !stock.dual;
  const units = stockPadUnits(
    {
      isWeight,
      weightUnit: item.weight_unit_label,
      baseUnit: item.base_unit_label,
      altUnits: item.alt_units,
    },
    { big: true },
  );
  const name = pickName(item, locale);
  const variants = selectableVariants(item.variants ?? []);
  const sizes = [...stock.byVariant].map(([variantId, quantity], at) => {
    const place = variants.findIndex(({ id }) => id === variantId);
    const variant = variants[place];
    return {
      variantId,
      label: variant
        ? variantLabel(variant, place, { fallback: name, locale })
        : (stock.variantNames.get(variantId) ?? ''),
      codes: codesOf(variant),
      quantity,
      putAside: stock.putAside?.get(variantId) ?? 0,
      neverCounted: facts[at]!.neverCounted === true,
      awaitsCount: stock.awaitingCount?.has(variantId),
      minimum: facts[at]!.minimum,
      costMicros: costOf(variant) ?? costOf(item),
      sellsFor: isSoldByOne ? (variant ?? item).unit_price_minor : undefined,
      dual: stock.dual?.get(variantId),
      limitedBy: stock.limitedBy?.get(variantId),
      ordered: stock.ordered?.get(variantId),
      isMadeHere: stock.madeHere?.has(variantId),
    };
  });
  const labelled = facts.map((fact, at) => ({ ...fact, label: sizes[at]!.label }));
  const few = sizes.filter(({ limitedBy }) => limitedBy).sort((a, b) => a.quantity - b.quantity)[0];
  const order = new Map(variants.map(({ id }, at) => [id, at]));
  return {
    itemId: item.id,
    name,
    categoryId: item.category_id,
    codes: codesOf(item),
    class: stockClass(stock, about, now),
    ...(isGoneFrom(stock, about, now) && { isGone: true }),
    reason: productStatusReason(stock.reorderThreshold, labelled),
    quantity: stock.neverCounted ? stock.quantity : productTotal(facts),
    minimum: stock.reorderThreshold,
    sizes: sizes.sort((a, b) => (order.get(a.variantId) ?? 0) - (order.get(b.variantId) ?? 0)),
    ...(few && { scarcest: nameOf(few.limitedBy!) }),
    uncounted: sizes.filter(({ neverCounted }) => neverCounted).length,
    unit: units.at(-1)!.label || undefined,
    units,
    tracksBatches: item.tracks_batches === true,
    tracksSerials: item.tracks_serials === true,
    online: stock.marketplaceHeld,
    ordered: stock.ordered && orderedOf([...stock.ordered.values()]),
  };
}

const costOf = (
  of: { unit_cost_minor?: number; unit_cost_micros?: number } | undefined,
): number | undefined => of?.unit_cost_micros || (of?.unit_cost_minor ?? 0) * MICROS_PER_RUPIAH || undefined;

const orderedOf = (sizes: readonly OrderedAhead[]): OrderedAhead => ({
  wanted: sum(sizes.map(({ wanted }) => wanted)),
  kept: sum(sizes.map(({ kept }) => kept)),
});

const codesOf = (of: { sku?: string; barcode?: string } | undefined): string[] =>
  [of?.barcode, of?.sku].flatMap((code) => code?.trim().toLowerCase() || []);

/** A sale changes one item of 20,000: the others keep their rows, which then aren't drawn again. */
const made = new WeakMap<FreeStock, { item: CatalogItem; locale: string; row: StockRow }>();

/** What needs somebody first, then by name. */
export function stockRows(itemsByName: readonly CatalogItem[], stock: StockMap, locale: string): StockRow[] {
  let names: ReadonlyMap<string, CatalogItem> | undefined;
  const nameOf = (id: string) => {
    names ??= new Map(itemsByName.map((item) => [item.id, item]));
    const item = names.get(id);
    return item && pickName(item, locale);
  };
  const byClass = new Map<StockClass, StockRow[]>(ORDER.map((kind) => [kind, []]));
  for (const item of itemsByName) {
    const free = item.is_inventory_tracked ? freeStock(item.id, stock.get(item.id)) : undefined;
    if (!free) continue;
    let known = made.get(free);
    if (known?.item !== item || known.locale !== locale) {
      known = { item, locale, row: rowOf(item, free, locale, nameOf) };
      made.set(free, known);
    }
    byClass.get(known.row.class)!.push(known.row);
  }
  return [...byClass.values()].flat();
}

export function sortedByName(items: readonly CatalogItem[], locale: string): CatalogItem[] {
  // Rules of a language would take seconds for 20,000 goods on a small tablet.
  return items
    .map((item) => ({ item, key: pickName(item, locale).toLowerCase() }))
    .sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0))
    .map(({ item }) => item);
}

export type StockFilter = 'all' | 'short' | 'uncounted';

/** What somebody who counts should find. */
export const onRecord = ({ quantity, putAside }: StockSize): number => roundQuantity(quantity + putAside);

export const isIn = (row: StockRow, filter: StockFilter): boolean =>
  filter === 'all' ||
  (filter === 'short'
    ? row.class === 'out' || row.class === 'low'
    : row.class === 'recount' ||
      (row.uncounted > 0 && row.class !== 'none') ||
      row.sizes.some(({ awaitsCount }) => awaitsCount));

/** What customers wait for, beside what is kept for them. */
export const owedTo = ({ ordered }: StockSize): number => (ordered ? ordered.wanted - ordered.kept : 0);

/** A scanner types the code of the next goods behind the text that is being written. */
export const codeBehind = (rows: readonly StockRow[], text: string): string | undefined =>
  rows
    .flatMap(({ codes, sizes }) => [...codes, ...sizes.flatMap((size) => size.codes)])
    .find((code) => /^\d{8,}$/.test(code) && text.endsWith(code));

/** What a scanned code stands for: a size, or the item itself. */
export function findByCode(
  rows: readonly StockRow[],
  text: string,
): { row: StockRow; size: StockSize | undefined } | undefined {
  const code = text.trim().toLowerCase();
  if (!code) return undefined;
  const forms = [code, upcEanAlias(code)];
  const isIts = ({ codes }: Pick<StockRow, 'codes'>) => codes.some((own) => forms.includes(own));
  for (const row of rows) {
    const size = row.sizes.find(isIts);
    if (size) return { row, size };
    if (isIts(row)) return { row, size: row.sizes.length === 1 ? row.sizes[0] : undefined };
  }
  return undefined;
}
