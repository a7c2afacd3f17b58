import { enginePaymentMethod } from '@meradin/domain/promo/bill/storedPromotion';
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import type { Promotion } from '@meradin/wire/promo/promotions';
import type { RecentOrder } from '../../api/transactions/recentOrders';

/** The offers of a paid bill that it would never have had by this way to pay. */
export const offersLost = (
  { promo_totals }: Pick<RecentOrder, 'promo_totals'>,
  promotions: readonly Promotion[],
  method: string,
) =>
  (promo_totals?.promotions ?? []).filter(({ promotion_id }) => {
    const offer = promotions.find(({ id }) => id === promotion_id);
    const { paymentMethods } = readConditions(offer?.conditions);
    return paymentMethods.length > 0 && !paymentMethods.includes(String(enginePaymentMethod(method)));
  });
