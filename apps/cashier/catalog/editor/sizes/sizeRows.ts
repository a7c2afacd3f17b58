import type { NewSizes } from '@meradin/wire/catalog/itemWrites';

/** A size that is yet to be made, as it is typed. */
export interface SizeRow {
  label: string;
  /** Digits; empty until somebody names a price. */
  priceText: string;
  stockText: string;
}

const LONGEST = 40;

export const sizeKey = (label: string) => label.trim().toLowerCase();

export const hasSize = (rows: readonly SizeRow[], label: string) =>
  rows.some((row) => sizeKey(row.label) === sizeKey(label));

export const toggleSize = (rows: readonly SizeRow[], label: string, priceText: string): SizeRow[] =>
  hasSize(rows, label)
    ? rows.filter((row) => sizeKey(row.label) !== sizeKey(label))
    : [...rows, { label, priceText, stockText: '' }];

export function addCustomSize(rows: readonly SizeRow[], text: string, priceText: string): SizeRow[] {
  const label = text.trim();
  const isTaken = !label || label.length > LONGEST || hasSize(rows, label);
  return isTaken ? [...rows] : [...rows, { label, priceText, stockText: '' }];
}

/**
 * The first size takes the place of what is sold today: its past sales, open orders and stock, and what the till offers
 * first. That is the one that costs the same.
 */
export function soldTodayFirst(rows: readonly SizeRow[], price: number): readonly SizeRow[] {
  const same = rows.find(({ priceText }) => Number(priceText) === price);
  return same ? [same, ...rows.filter((row) => row !== same)] : rows;
}

/** What the server is asked for; null while a row lacks its price or has the name of another size. */
export function buildGenerateBody(
  rows: readonly SizeRow[],
  liveNames: ReadonlySet<string>,
  outletId?: string,
  keptText = '',
): NewSizes | null {
  const keys = new Set(rows.map(({ label }) => sizeKey(label)));
  const isClear = keys.size === rows.length && !keys.has('') && [...keys].every((key) => !liveNames.has(key));
  if (rows.length === 0 || !isClear || rows.some(({ priceText }) => !/^\d+$/.test(priceText))) return null;
  const sizes = rows.map(({ label, priceText, stockText }) => ({
    label: label.trim(),
    unit_price_minor: Number(priceText),
    ...(outletId && stockText && { stock_quantity: String(Number(stockText)) }),
  }));
  const isCounted = outletId && (keptText || sizes.some(({ stock_quantity }) => stock_quantity));
  return {
    sizes,
    ...(isCounted && { stock_outlet_id: outletId, ...(keptText && { kept_stock_quantity: keptText }) }),
  };
}
