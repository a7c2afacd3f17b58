import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { usePromotions } from '../../api/promo/promotions';
import { useT } from '../../i18n/I18nProvider';
import { promoBucketOf } from '../../promo/manage/promoGroups';
import { useGuarded } from '../../session/approval/useGuarded';
import { useIsIntake } from '../../titipan/intake/intakeMode';

/** Whether the business offers something that whoever sells may give. What is left here can't have it. */
export function useHasOffers(): boolean {
  const isIntake = useIsIntake();
  return usePromotions().some(({ archived_at }) => archived_at === null) && !isIntake;
}

/** Whether this outlet offers something on orders, or on played time, today or later. What has ended helps nobody. */
export function useOffersSomethingOn(scope: Promotion['scope']): boolean {
  const outletId = useTillOutlet()?.id ?? '';
  return usePromotions().some((offer) => {
    const { outletIds } = readConditions(offer.conditions);
    const isHere = isForOutlet(outletIds, outletId);
    return offer.scope === scope && isHere && promoBucketOf(offer, clockNow()) !== 'ended';
  });
}

/** Taking off what one likes is not for all. The way to it is open: only what is given asks, and once. */
export function useManualDiscount() {
  const t = useT();
  const hasOffers = useHasOffers();
  const isForAll = useOffersSomethingOn('order') && hasOffers;
  const { isOffered, run } = useGuarded('sales.discount.manual', { title: t('totals.manualDiscount') });
  return { isOffered, hasWay: isForAll || isOffered, atTheDiscount: run };
}
