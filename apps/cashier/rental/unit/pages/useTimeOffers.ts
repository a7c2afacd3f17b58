/*
 * Turns the promotions of the business into discounts for the time of one session. The hook
 * gathers the unit, the start of the game and a context for the promotion rules, then drops each
 * offer that has no time rule, is not for this unit or is given a reason against it. What remains
 * keeps its rule and id beside the plain kind and value.
 */
import { promoClock } from '@meradin/domain/promo/bill/promotionsOfBill';
import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { isForUnit, timeOfferReason, timeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import { presentTerms } from '@meradin/domain/rental/session/presentTerms';
import { useActiveTabs } from '../../../api/bills/tabs';
import { findActiveTab } from '../../../api/bills/tabsCache';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { usePromotions } from '../../../api/promo/promotions';
import type { RentalSession } from '../../../api/rental/rentalBoard';
import { peekCachedRentalConfig } from '../../../api/rental/rentalConfig';
import { pickPromoName } from '../../../cart/billPromotions';
import { useLocale } from '../../../i18n/I18nProvider';
import type { TimeDiscount } from './timeDiscount';

/** Offers of the business that guests at this unit can have on their time. */
export function useTimeOffers(session: RentalSession): TimeDiscount[] {
  const outlet = useTillOutlet();
  const promotions = usePromotions();
  const online = useOnlineStatus() === 'online';
  const locale = useLocale();
  // Whoever is on the bill as a member counts, too.
  useActiveTabs(session.outlet_id);
  const bill = session.order_id ? findActiveTab(session.order_id) : null;
  const { kelasId = '' } = presentTerms(session.record);
  const kelas = peekCachedRentalConfig()?.kelas.find(({ id }) => id === kelasId);
  const unit = { tableId: session.table_id, kelasId, categoryId: kelas?.category_id ?? '' };
  // `startedAt` is in seconds, while `Date` counts milliseconds.
  const startedAt = new Date(session.record.startedAt * 1000).toISOString();
  // `at` follows the spread so that it wins over one from the clock: offers are judged by when the
  // game began, not by the present moment.
  const ctx = {
    ...promoClock(outlet),
    at: startedAt,
    online,
    isMember: Boolean(session.member_customer_id ?? bill?.customer_id),
    outletId: session.outlet_id,
    paymentMethod: null,
    orderType: '',
  };
  // An empty array drops the offer, and a single object is kept as one entry, so this filters and
  // maps in one pass.
  return promotions.flatMap((offer) => {
    const rule = timeOfferRule(offer);
    if (!rule || !isForUnit(offer, unit) || timeOfferReason(offer, { startedAt, ctx })) return [];
    const isShare = rule.kind === 'percent_off';
    // Basis points become percent: 1,250 gives 12.5. Any rule that is not a percentage is passed
    // on as an amount, undivided.
    return {
      kind: isShare ? 'percent' : 'amount',
      value: isShare ? (rule.percentBp ?? 0) / 100 : (rule.amount ?? 0),
      promo_id: offer.id,
      promo_rule: rule,
      for_members: isForMembers(offer),
      reason: pickPromoName(offer, locale),
    };
  });
}
