import type { MoneyMinor } from '../../money/amounts.ts';
import { parseBundlePriceRule } from '../engine/bundlePrice.ts';
import { parseBxgyRule } from '../engine/bxgy.ts';
import { promoLevel } from '../engine/promoLevel.ts';
import type { PromoEngineLine, PromoReasonCode, PromoUnit } from '../engine/types.ts';
import type { BillContext, GivenPromotion } from './paidBy.ts';
import { promotionsOfBill } from './promotionsOfBill.ts';
import type { StoredPromotion } from './storedPromotion.ts';

type Rule = Pick<StoredPromotion, 'kind' | 'value' | 'is_exclusive'>;

/**
 * Which of the given offers stay when another one is chosen: one about the whole bill, and for each item one. What
 * comes back later of an item could else not be told apart.
 */
export const joinPromotions = <Given>(
  given: readonly Given[],
  next: Given,
  ruleOf: (given: Given) => Rule,
): Given[] => [...given.filter((one) => goTogether(ruleOf(one), ruleOf(next))), next];

function goTogether(one: Rule, other: Rule): boolean {
  if (one.is_exclusive || other.is_exclusive) return false;
  const levels = [one, other].map(({ kind }) => promoLevel(kind));
  if (levels[0] !== levels[1]) return true;
  const [items, others] = [itemsOf(one), itemsOf(other)];
  return (
    levels[0] === 'item' && items !== null && others !== null && !items.some((id) => others.includes(id))
  );
}

/** Null for all of them. */
function itemsOf({ kind, value }: Rule): readonly string[] | null {
  if (kind === 'bundle_price') return parseBundlePriceRule(value)?.itemIds ?? null;
  const rule = parseBxgyRule(value);
  return rule?.restricted ? rule.itemIds : null;
}

export interface PromotionTry {
  /** How much less the guest would pay than now. */
  amount: MoneyMinor;
  /** Null when it gives something. */
  reason: PromoReasonCode | null;
  units: readonly PromoUnit[];
}

/** What choosing one more offer would change. */
export function tryPromotion(
  lines: readonly PromoEngineLine[],
  given: readonly GivenPromotion[],
  next: GivenPromotion,
  ctx: BillContext,
): PromotionTry {
  const others = given.filter(({ promotion }) => promotion.id !== next.promotion.id);
  const joined = joinPromotions(others, next, ({ promotion }) => promotion);
  const { result } = promotionsOfBill(lines, joined, ctx);
  const own = result.applied.find(({ promotionId }) => promotionId === next.promotion.id);
  const amount =
    result.totalGross - (others.length > 0 ? promotionsOfBill(lines, others, ctx).result.totalGross : 0);
  const refusal = result.reasons.find(({ promotionId }) => promotionId === next.promotion.id)?.code;
  const reason = !own?.amountGross
    ? (refusal ?? 'nothing_to_discount')
    : amount > 0
      ? null
      : 'exclusive_rest_better';
  return {
    amount,
    reason,
    units: result.units.filter(({ promotionId }) => promotionId === next.promotion.id),
  };
}
