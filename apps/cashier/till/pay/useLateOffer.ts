import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { useState } from 'react';
import { pickPromoName } from '../../cart/billPromotions';
import { emptyCart } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { rewardLineFor } from '../../cart/stampReward';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useStampCard } from '../../packs/useStampCard';
import type { PaymentSheetProps } from '../../payment/PaymentSheet';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { useOffersFor } from '../discount/useOffers';
import { openSheet } from '../sheets';
import type { DueBill } from './dueBill';

/** What the order has for a member who is named only at its payment: it stands behind the sheet, which `close` leaves. */
export function useLateOffer({ cart, outlet }: DueBill, close: () => void): PaymentSheetProps['offer'] {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const isIntake = useIsIntake();
  const [before] = useState(cart.customer?.id);
  const now = useCart((live) => live);
  // Whoever has paid a part has agreed to the sum.
  const isAgreed = now.promotions.length > 0 || (now.discount?.amount ?? 0) > 0 || now.paidToDate > 0;
  const isLate = now.epoch === cart.epoch && now.customer !== null && now.customer.id !== before;
  const order = isLate && !isAgreed && !isIntake ? now : emptyCart;
  const card = useStampCard(outlet, order.customer?.id);
  const { offers } = useOffersFor(order);
  const [offer, ...others] = offers;
  // What anybody may have stood on the order before, and who may have something only once may have had it.
  const isTheirs = ({ promotion }: (typeof offers)[number]) =>
    isForMembers(promotion) && !promotion.usage_limit_per_customer;
  if (offer && offers.some(isTheirs)) {
    return {
      label:
        others.length > 0
          ? t('promo.fittingTpl', { n: others.length + 1 })
          : t('promo.fitsTpl', { name: pickPromoName(offer.promotion, locale) }),
      onPress: () => {
        close();
        openSheet({ kind: 'discount' });
      },
    };
  }
  const isFull = card?.status.ready && rewardLineFor(order, card, knownItemsById);
  return isFull ? { label: t('stamp.chipReady'), onPress: close } : undefined;
}
