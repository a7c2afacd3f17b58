import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import { apiErrorCode } from '../../../api/http/errors';

type Recount = NonNullable<ItemChange['stock_recount']>;
export type StockCountNeed = Omit<Recount[number], 'quantity'>;

export const needKey = ({ outlet_id, item_variant_id }: StockCountNeed) => `${outlet_id}/${item_variant_id}`;

const isNeed = (value: unknown): value is StockCountNeed => {
  const { outlet_id, item_variant_id } = (value ?? {}) as Partial<StockCountNeed>;
  return typeof outlet_id === 'string' && typeof item_variant_id === 'string';
};

/** What has to be counted anew before pieces may become kilograms; null for any other failure. */
export function stockCountNeeds(error: unknown): StockCountNeed[] | null {
  if (apiErrorCode(error) !== 'kind_change_stock_count_required') return null;
  const { needs } = (error as { body: { needs?: unknown } }).body;
  return Array.isArray(needs) ? needs.filter(isNeed) : null;
}

/** Null while one of the counts is missing or no number. */
export function stockRecountBody(
  needs: readonly StockCountNeed[],
  typed: Readonly<Record<string, string>>,
): Recount | null {
  const counts = needs.map((need) => ({ ...need, quantity: quantityOf(typed[needKey(need)] ?? '') }));
  return counts.every(({ quantity }) => /^\d+(\.\d+)?$/.test(quantity)) ? counts : null;
}

/** "1.250,5" is 1250.5 to the server. */
const quantityOf = (text: string) => text.trim().replaceAll('.', '').replace(',', '.').replace(/\.$/, '');
