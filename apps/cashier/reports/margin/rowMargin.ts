import type { ItemMarginRow } from '@meradin/wire/reports/itemMargin';

type Row = Pick<
  ItemMarginRow,
  'item_variant_id' | 'revenue_minor' | 'cogs_minor' | 'estimated_cogs_minor' | 'cogs_status'
>;

/** Also of what has come back and can't be sold again: it cost something, and brought nothing. */
export const isCostKnown = ({ cogs_status }: Pick<Row, 'cogs_status'>): boolean =>
  cogs_status === 'costed' || cogs_status === 'estimated';

/** What an item cost, of its price; null where a part of that isn't known, since the rest would look like profit. */
export function rowHppPct(row: Row): number | null {
  const cost = row.cogs_minor + row.estimated_cogs_minor;
  return isCostKnown(row) && row.revenue_minor > 0 ? (100 * cost) / row.revenue_minor : null;
}

export function rowMarginPct(row: Row): number | null {
  const cost = rowHppPct(row);
  return cost === null ? null : 100 - cost;
}

/** Sold from the menu, and somebody should write down what it costs. */
export const isMissingCost = ({ item_variant_id, revenue_minor, cogs_status }: Row): boolean =>
  item_variant_id !== '' && revenue_minor > 0 && (cogs_status === 'uncosted' || cogs_status === 'partial');
