import type { MoneyMinor } from '../../money/amounts.ts';
import { type ById, lookUp } from '../../money/lookUp.ts';
import type { PromoDraft } from './promoDraft.ts';

/** A catalogue item as the editor's examples need it. */
export interface PromoItem {
  id: string;
  name: string;
  price: MoneyMinor;
  weighed: boolean;
}

/** The chosen items that a rule on units can discount: still for sale, counted, and not free already. */
export function eligibleProducts(
  draft: Pick<PromoDraft, 'products'>,
  itemsById: ById<PromoItem>,
): PromoItem[] {
  return draft.products.flatMap(({ itemId }) => lookUp(itemsById, itemId) ?? []).filter(isEligible);
}

export function isEligible(item: PromoItem): boolean {
  return !item.weighed && item.price > 0;
}
