import type { ItemMarginRow } from '@meradin/wire/reports/itemMargin';

type Row = Pick<
  ItemMarginRow,
  'item_variant_id' | 'revenue_minor' | 'cogs_minor' | 'estimated_cogs_minor' | 'cogs_status'
>;

/** What an item cost, of its price; null where a part of that isn't known, since the rest would look like profit. */
export function rowHppPct(row: Row): number | null {
  const cost = row.cogs_minor + row.estimated_cogs_minor;
  const isKnown = row.cogs_status === 'costed' || row.cogs_status === 'estimated';
  return isKnown && row.revenue_minor > 0 ? (100 * cost) / row.revenue_minor : null;
}

export function rowMarginPct(row: Row): number | null {
  const cost = rowHppPct(row);
  return cost === null ? null : 100 - cost;
}

/** Sold from the menu, and somebody should write down what it costs. */
export const isMissingCost = ({ item_variant_id, revenue_minor, cogs_status }: Row): boolean =>
  item_variant_id !== '' && revenue_minor > 0 && (cogs_status === 'uncosted' || cogs_status === 'partial');
