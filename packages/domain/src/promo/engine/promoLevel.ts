/** Whether a promotion discounts certain units ("item") or the whole bill. */
export type PromoLevel = 'item' | 'bill';

/** A kind that isn't known, the empty one included, counts as "bill". */
export function promoLevel(kind: string): PromoLevel {
  return kind === 'bxgy' || kind === 'bundle_price' ? 'item' : 'bill';
}
