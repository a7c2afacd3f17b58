/*
 * Watches the totals for a promotion that no longer takes anything off, removes it from the cart
 * and says why in a toast. One goes at a time: the changed cart gives new totals, in which the
 * next one is found.
 */
import { useEffect } from 'react';
import { pickPromoName } from '../../cart/billPromotions';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { useTotals } from '../../cart/useTotals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { promoReasonText } from '../../promo/promoTexts';
import { tellQuietly } from '../../submit/reductions';

/** An offer that the order doesn't fit any more goes, and the cashier hears of it before the guest does. */
export function usePromotionsFollowCart(): void {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { promo } = useTotals();
  const isEmpty = useCart((cart) => cart.order.length === 0);
  // Held promotions stay even when they give nothing, and an empty order loses none. An applied
  // amount of 0 counts as lost.
  const lost =
    promo && !isEmpty
      ? promo.applied.find(
          ({ id, isHeld }) =>
            !isHeld &&
            !promo.result.applied.some(
              ({ promotionId, amountGross }) => promotionId === id && amountGross > 0,
            ),
        )
      : undefined;
  const code =
    promo?.result.reasons.find(({ promotionId }) => promotionId === lost?.id)?.code ?? 'nothing_to_discount';
  const reason =
    lost && promo
      ? promoReasonText({ promotion: lost.definition, reason: code }, promo.lines, t, locale)
      : '';
  useEffect(() => {
    // The cart may have changed since this render. Without this look at the current one, a second
    // run would tell of the same loss again.
    if (!lost || !getCart().promotions.includes(lost)) return;
    changeCart((cart) => ({ ...cart, promotions: cart.promotions.filter((one) => one !== lost) }));
    tellQuietly(getCart());
    const name = pickPromoName(lost.definition, locale);
    toast.show(t('promo.droppedTpl', { name, reason }), {
      tone: 'warn',
      wrap: true,
    });
  }, [lost, reason, locale, t, toast]);
}
