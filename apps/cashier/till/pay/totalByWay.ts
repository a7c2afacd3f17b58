import { readConditions } from '@meradin/domain/promo/engine/conditions';
import type { Cart } from '../../cart/cart';
import { type BillTotals, totalsOfPart } from '../../cart/useTotals';
import type { Translate } from '../../i18n/translate';
import { conditionMethod } from '../../promo/promoTexts';

/** No way to pay that an offer asks for. */
const OTHERWISE = 'otherwise';

export interface TotalByWay {
  /** By which ways the total holds. */
  ways: string;
  /** What it is by any other. */
  otherwise: number;
}

/** Which ways the offers that an order has now ask for. */
export function waysAskedFor({ promotions }: Cart, { promo }: Partial<BillTotals>): readonly string[] {
  const given = new Set(promo?.result.applied.map(({ promotionId }) => promotionId));
  return promotions.flatMap(({ id, isHeld, definition }) =>
    given.has(id) && !isHeld ? readConditions(definition.conditions).paymentMethods : [],
  );
}

/** Null where it is the same however the guest pays. */
export function totalByWay(cart: Cart, totals: BillTotals, t: Translate): TotalByWay | null {
  const methods = waysAskedFor(cart, totals);
  if (methods.length === 0 || cart.payBy) return null;
  const otherwise = totalsOfPart({
    ...cart,
    payBy: [{ method: OTHERWISE, amount: totals.totalRounded }],
  }).totalRounded;
  if (otherwise === totals.totalRounded) return null;
  return { ways: [...new Set(methods)].map((method) => conditionMethod(method, t)).join(', '), otherwise };
}
