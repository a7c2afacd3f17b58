import { readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import { discountRule, foldRentalDiscounts } from '@meradin/domain/promo/rental/heldDiscounts';
import { judgeTimeDiscount } from '@meradin/domain/promo/rental/timeDiscountLimit';
import { timeOfferEffect } from '@meradin/domain/promo/rental/timeOfferEffect';
import type { TimeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import { getTillTenant } from '../../../api/outlet/useTillTenant';
import type { RentalSession } from '../../../api/rental/rentalBoard';
import { priceAtStop } from '../../session/timeLines';

/** What can be taken off the time, in the words of the server. */
export interface TimeDiscount {
  kind: 'percent' | 'amount';
  value: number;
  max_off?: number | undefined;
  preset_id?: string;
  /** An offer of the business; the server goes by its own record of it. */
  promo_id?: string;
  promo_rule?: TimeOfferRule;
  for_members?: boolean;
  reason?: string;
}

/** An amount is taken off the price as guests read it. */
export const ruleOf = ({ kind, value, max_off, promo_rule }: TimeDiscount): TimeOfferRule => ({
  ...(promo_rule ?? discountRule(kind, value, max_off)),
  ofPrice: true,
});

/** What stands already. Of two offers the later one counts. */
const besideOf = (promoId: string | undefined, { record }: RentalSession) =>
  foldRentalDiscounts(record.events).filter((held) => !(promoId && held.promoId));

/** What a rule takes off by now, and how many minutes are missing until it does. */
export const effectOf = (
  rule: TimeOfferRule,
  promoId: string | undefined,
  session: RentalSession,
  at: number,
) => timeOfferEffect(priceAtStop(session, at), besideOf(promoId, session), rule);

/** Whether it is more than staff may give by themselves. */
export function isOverLimit(discount: TimeDiscount, session: RentalSession, at: number): boolean {
  const tenant = getTillTenant();
  if (discount.promo_id && tenant?.manual_discount_includes_presets === false) return false;
  const { lines, deviceResult } = priceAtStop(session, at);
  const time = { lines, segments: deviceResult.segments };
  const limit = readDiscountLimit(tenant);
  return judgeTimeDiscount(time, besideOf(discount.promo_id, session), ruleOf(discount), limit).isOver;
}
