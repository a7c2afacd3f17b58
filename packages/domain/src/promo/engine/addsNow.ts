/*
 * Compares the discount of the selected promotions with and without one more, and tells how the
 * new one would affect the others. Both sides are stacked from the same bill and the same gated
 * candidates, so the difference comes from the choice of ids alone.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { gateAll, promotionsById, selectedOf } from './candidates.ts';
import { chooseStack } from './chooseStack.ts';
import { promoLevel } from './promoLevel.ts';
import { readBill } from './readBill.ts';
import { stackGross } from './stackOf.ts';
import type { PromoEngineInput } from './types.ts';

export interface PromoAddOutcome {
  /** May be 0 or negative. */
  amountGross: MoneyMinor;
  /** "replace" pushes out the selected promotion on the bill, "alone" all the others. */
  action: 'add' | 'alone' | 'replace';
}

/** What choosing one more promotion would change. */
export function addsNow(input: PromoEngineInput, promotionId: string): PromoAddOutcome {
  const promotions = promotionsById(input.promotions ?? []);
  const promotion = promotions.get(promotionId);
  if (!promotion) return { amountGross: 0, action: 'add' };
  // Leaving the promotion itself out measures one that is already selected as if it were new.
  const others = (input.selectedIds ?? []).filter((id) => id !== promotionId);

  const bill = readBill(input);
  // Ids without a promotion vanish here but stay in `others`, so they still count when the action
  // is decided.
  const involved = [...new Set([...others, promotionId])].flatMap((id) => promotions.get(id) ?? []);
  const { candidates } = gateAll(involved, bill);
  const grossOf = (ids: readonly string[]) =>
    stackGross(chooseStack(selectedOf(ids, candidates), bill.force));

  if (promotion.isExclusive && others.length > 0) {
    // This is the whole discount of the exclusive promotion, not the difference from what the
    // others give now.
    return { amountGross: grossOf([promotionId]), action: 'alone' };
  }
  const isOnBill = (id: string) => promoLevel(promotions.get(id)?.kind ?? '') === 'bill';
  const replaces = isOnBill(promotionId) && others.some(isOnBill);
  const kept = replaces ? others.filter((id) => !isOnBill(id)) : others;
  return {
    amountGross: grossOf([...kept, promotionId]) - grossOf(others),
    action: replaces ? 'replace' : 'add',
  };
}
