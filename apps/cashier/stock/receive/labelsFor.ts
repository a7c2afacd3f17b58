import { catalogLists } from '../../catalog/catalogStore';
import { getActivePrinter } from '../../printer/registry';
import type { OfferedLabel } from '../labels/LabelOffer';
import { labelOf } from '../labels/labelOf';
import { type ReceiveLine, receivedOf } from './deliveries';

/** One for each piece that came, of goods that are found by a code at the till. */
export function labelsFor(lines: readonly ReceiveLine[], locale: string): OfferedLabel[] {
  if (!getActivePrinter()) return [];
  const items = catalogLists.get()?.items ?? [];
  return lines.flatMap((line) => {
    const item = items.find(({ variants }) => variants?.some(({ id }) => id === line.variantId));
    const label = labelOf(item, line.variantId, locale);
    const isCounted = item?.kind !== 'weight' && !line.baseUnit;
    return label?.code ? { label, copies: isCounted ? Math.max(1, Math.floor(receivedOf(line))) : 1 } : [];
  });
}
