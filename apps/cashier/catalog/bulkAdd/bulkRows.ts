import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { secureUuidV4 } from '../../platform/random';

/** One of many new goods, as it is typed. Amounts are digits. */
export interface BulkRow {
  key: string;
  name: string;
  price: string;
  cost: string;
  barcode: string;
  /** Sold by weight; its price and cost are those of a kilogram. */
  isPerKg?: boolean;
}

export const BULK_FIELDS = ['name', 'price', 'cost', 'barcode'] as const;
export type BulkField = (typeof BULK_FIELDS)[number];

export type BulkRowState =
  | { kind: 'empty' | 'noName' | 'noPrice' | 'exists' | 'ready' | 'pending' }
  | { kind: 'dupName' | 'dupBarcode'; line: number }
  | { kind: 'barcodeUsed'; by: string }
  | { kind: 'refused'; code: string };

export const newBulkRow = (): BulkRow => ({
  key: secureUuidV4(),
  name: '',
  price: '',
  cost: '',
  barcode: '',
});

export const isEmptyRow = ({ name, price, cost, barcode }: BulkRow): boolean =>
  !name.trim() && !price && !cost && !barcode.trim();

/** How much it costs more than it sells for. */
export const lossOf = ({ price, cost }: BulkRow): number =>
  Number(price) > 0 ? Math.max(0, Number(cost) - Number(price)) : 0;

/** What is sold already: names by their key, and whose a barcode is. */
export interface KnownGoods {
  names: ReadonlySet<string>;
  barcodes: ReadonlyMap<string, string>;
}

export function knownGoods(items: readonly CatalogItem[]): KnownGoods {
  const names = new Set<string>();
  const barcodes = new Map<string, string>();
  for (const { archived_at, name_localized, barcode, variants = [] } of items) {
    if (archived_at) continue;
    const name = name_localized['id-ID'] ?? '';
    names.add(nameKey(name));
    for (const code of [
      barcode,
      ...variants.filter((size) => !size.archived_at).map((size) => size.barcode),
    ]) {
      if (code?.trim()) barcodes.set(code.trim(), name);
    }
  }
  return { names, barcodes };
}

// The same ones each time: a new one would draw its row again with each letter that is typed into another.
const EMPTY: BulkRowState = { kind: 'empty' };
const READY: BulkRowState = { kind: 'ready' };

/** Rows `held` have been sent without an answer. What the server refused stays so until the row changes. */
export function bulkRowStates(
  rows: readonly BulkRow[],
  known: KnownGoods,
  held: ReadonlySet<string> = new Set(),
  refusals: Readonly<Record<string, string>> = {},
): BulkRowState[] {
  const byName = new Map<string, number>();
  const byBarcode = new Map<string, number>();
  return rows.map((row, at): BulkRowState => {
    if (isEmptyRow(row)) return EMPTY;
    const name = nameKey(row.name);
    const barcode = row.barcode.trim();
    const isHeld = held.has(row.key);
    const [nameAt, barcodeAt] = [byName.get(name), byBarcode.get(barcode)];
    if (name && nameAt === undefined) byName.set(name, at);
    if (barcode && barcodeAt === undefined) byBarcode.set(barcode, at);
    if (isHeld) return { kind: 'pending' };
    if (!name) return { kind: 'noName' };
    if (known.names.has(name)) return { kind: 'exists' };
    if (nameAt !== undefined) return { kind: 'dupName', line: nameAt + 1 };
    const by = known.barcodes.get(barcode);
    if (barcode && by !== undefined) return { kind: 'barcodeUsed', by };
    if (barcode && barcodeAt !== undefined) return { kind: 'dupBarcode', line: barcodeAt + 1 };
    if (!(Number(row.price) > 0)) return { kind: 'noPrice' };
    const code = refusals[row.key];
    return code ? { kind: 'refused', code } : READY;
  });
}

export const needsLook = ({ kind }: BulkRowState): boolean => !['empty', 'ready', 'pending'].includes(kind);

/** The field that mends what is wrong. */
export function troubledField(state: BulkRowState): BulkField | null {
  if (!needsLook(state)) return null;
  if (state.kind === 'noPrice') return 'price';
  if (state.kind === 'barcodeUsed' || state.kind === 'dupBarcode') return 'barcode';
  if (state.kind !== 'refused') return 'name';
  if (state.code.startsWith('barcode')) return 'barcode';
  return { price_too_large: 'price' as const, cost_edit_forbidden: 'cost' as const }[state.code] ?? 'name';
}
