import { joinPromotions } from './joinPromotions.ts';
import type { StoredPromotion } from './storedPromotion.ts';

/**
 * The offers of two bills that become one. Of those that don't go together, the ones stay that give the guests more:
 * `worthOf` says how much.
 */
export function joinOffers<Offer>(
  one: readonly Offer[],
  other: readonly Offer[],
  ruleOf: (offer: Offer) => StoredPromotion,
  worthOf: (offers: readonly Offer[]) => number,
): readonly Offer[] {
  if (one.length === 0 || other.length === 0) return one.length > 0 ? one : other;
  const following = (first: readonly Offer[], more: readonly Offer[]) =>
    more.reduce<readonly Offer[]>((all, next) => {
      const others = all.filter((offer) => ruleOf(offer).id !== ruleOf(next).id);
      return joinPromotions(others, next, ruleOf);
    }, first);
  const [first, second] = [following(one, other), following(other, one)];
  return worthOf(second) > worthOf(first) ? second : first;
}
