import {
  type DiscountLimitPct,
  manualDiscountGate,
  ROUNDING_SLACK,
  readDiscountLimit,
} from '@meradin/domain/promo/discountLimit';
import { isAutoDerivedReason } from '@meradin/domain/promo/discountReason';
import { translateApiError } from '../../api/http/translateApiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { getTillTenant } from '../../api/outlet/useTillTenant';
import { pickPromoName } from '../../cart/billPromotions';
import type { Cart } from '../../cart/cart';
import { cartIdentity } from '../../cart/cartIdentity';
import { hasAhead, visitParts } from '../../cart/visitParts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { askManager } from '../../session/approval/askManager';
import { askOverLimit, takesOwnerCodes } from '../../session/approval/owner/askOverLimit';
import { adoptOwnerCodeCart, tabCodeKey } from '../../session/approval/ownerCodes';
import { useCapMode } from '../../session/permissions/useCan';
import { manualDiscountOf } from './cartManualDiscount';
import { approveByOwner, approveManualDiscount, manualDiscountApproved } from './discountApproval';

const limitHere = (): DiscountLimitPct => readDiscountLimit(getTillTenant());

export function useDiscountLimit() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const mode = useCapMode('sales.discount.over_threshold');
  const canOutright = mode === 'allow' || mode === 'self_pin';
  const figureOf = (cart: Cart) => {
    const limitPct = limitHere();
    const figure = manualDiscountOf(cart);
    const gateOf = (off: { amount: number; base: number }) =>
      manualDiscountGate({ ...off, limitPct, canOutright, needsPin: mode === 'approval' });
    // Each part of an order for several days is a bill of its own, and may have more off than the whole.
    const gates = [figure, ...partsOff(cart)].map(gateOf);
    const gate = gates.find((each) => each !== 'free') ?? 'free';
    return { limitPct, figure, gate: manualDiscountApproved(cart) ? 'free' : gate };
  };
  return {
    /** Told before anybody types; null for people whom no limit holds back. */
    hint: canOutright ? null : limitLabel(t, limitHere()),
    /** Whether a manager has to agree to the discounts of the order. */
    asks: (cart: Cart): boolean => figureOf(cart).gate === 'pin',
    /** Whether the order may have the discounts that are in it, if need be with a manager's PIN. */
    allow: async (cart: Cart): Promise<boolean> => {
      const { limitPct, figure, gate } = figureOf(cart);
      if (gate === 'free') return true;
      if (gate === 'blocked') {
        toast.show(limitBlockedText(t, limitPct), { tone: 'danger' });
        return false;
      }
      const question = {
        title: t('manualDiscount.overLimit.titleTpl', { share: shareLabel(figure.amount, figure.base) }),
        subtitle: [cartIdentity(cart, t), sourceOf(cart, locale), limitLabel(t, limitPct)]
          .filter(Boolean)
          .join(' · '),
        capability: 'sales.discount.over_threshold',
      } as const;
      try {
        if (!takesOwnerCodes()) {
          const pin = await askManager(question);
          if (pin) await approveManualDiscount(cart, pin);
          return pin !== null;
        }
        const given = await askOverLimit({ ...question, ...figure, ...orderOf(cart, t) });
        if (given?.by === 'pin') await approveManualDiscount(cart, given.pin);
        if (given && 'approval' in given) approveByOwner(cart, given.approval);
        return given !== null;
      } catch (error) {
        toast.show(translateApiError(error, t, 'ownerCode.failed'), { tone: 'danger', wrap: true });
        return false;
      }
    },
  };
}

function partsOff(cart: Cart): { amount: number; base: number }[] {
  if (!hasAhead(cart)) return [];
  const { sale, ahead } = visitParts(cart);
  return [...(sale ? [sale] : []), ...ahead.map((part) => part.cart)].map((part) => {
    const { amount, base } = manualDiscountOf(part);
    return { amount: amount - ROUNDING_SLACK, base };
  });
}

/** What the business has ready needs nobody. */
const arePresetsFree = (): boolean => getTillTenant()?.manual_discount_includes_presets === false;

/** What the discount comes from, where it has a name. */
function sourceOf({ discount, promotions }: Cart, locale: string): string {
  const offers = promotions.map(({ definition }) => pickPromoName(definition, locale)).join(', ');
  return offers || (discount && !isAutoDerivedReason(discount.reason) ? discount.reason : '');
}

/** By what an owner who is elsewhere knows it. */
function orderOf(cart: Cart, t: Translate) {
  const orderId = serverBillId(cart);
  const draftKey = `cart ${cart.epoch}`;
  // A code that was sent before the kitchen had the order still counts.
  if (orderId) adoptOwnerCodeCart(draftKey, tabCodeKey(orderId));
  return {
    cartKey: orderId ? tabCodeKey(orderId) : draftKey,
    orderId,
    orderRef: cartIdentity(cart, t),
    reason: sourceOf(cart, 'id-ID') || undefined,
  };
}

function limitLabel(t: Translate, limit: DiscountLimitPct): string | null {
  if (limit === null) return null;
  if (limit !== 'all') return t('manualDiscount.overLimit.limitTpl', { pct: limit });
  return t(arePresetsFree() ? 'manualDiscount.overLimit.limitAll' : 'manualDiscount.overLimit.limitAllIncl');
}

function limitBlockedText(t: Translate, limit: DiscountLimitPct): string {
  if (limit !== 'all') return t('manualDiscount.overLimit.blockedTpl', { pct: limit ?? 0 });
  return t(
    arePresetsFree() ? 'manualDiscount.overLimit.blockedAll' : 'manualDiscount.overLimit.blockedAllIncl',
  );
}

/** "25%", or in rupiah what is too little for a percent. */
export function shareLabel(amount: number, base: number): string {
  const share = base > 0 ? Math.round((amount * 100) / base) : 0;
  return share >= 1 ? `${share}%` : fmtIDR(amount);
}
