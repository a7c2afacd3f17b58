/*
 * Gives and takes back the discount and the offers of an order, and tells the staff what came of
 * it. A request first passes the question of who may do this, then give or givePromotion works out
 * the next discount and offers together, and change checks them, writes them to the cart and
 * closes the sheet. Nothing else here writes to the cart. Since a question or a request may take a
 * while, the steps read the cart from the store when they run and don't rely on what was rendered.
 */
import { isFixedCartLine, isTimeLine } from '@meradin/domain/bill/billLine';
import { joinPromotions } from '@meradin/domain/promo/bill/joinPromotions';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { joinForPayment } from '../../api/bills/payTogether';
import { translateApiError } from '../../api/http/translateApiError';
import { usePromotions } from '../../api/promo/promotions';
import { pickPromoName } from '../../cart/billPromotions';
import type { AppliedPromotion, Cart, ManualDiscount } from '../../cart/cart';
import { cartIdentity } from '../../cart/cartIdentity';
import { changeCart, getCart, useCart } from '../../cart/cartStore';

import { getTotals } from '../../cart/useTotals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { tellReductions } from '../../submit/reductions';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { closeSheet } from '../sheets';
import { useDiscountLimit } from './useDiscountLimit';
import { useManualDiscount } from './useManualDiscount';

/**
 * The two travel together, so whoever changes one also has to say what becomes of the other.
 */
type Discounts = Pick<Cart, 'discount' | 'promotions'>;

/** An order has a discount or offers of the business: the later one takes the place of the earlier. */
export function useGiveDiscount() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const limit = useDiscountLimit();
  const manual = useManualDiscount();
  // While somebody plays, their time isn't a line yet.
  const isOnlyTime = useCart(
    ({ order }) => (order.length === 0 || order.some(isTimeLine)) && order.every(isFixedCartLine),
  );

  const isIntake = useIsIntake();
  const lacksOffers = usePromotions().some(({ archived_at }) => !archived_at) && isIntake;

  // Returns false wherever the cart was left alone, after which callers say nothing of success. A
  // single held offer blocks every change, taking back included.
  const change = async (next: Discounts): Promise<boolean> => {
    const before = getCart();
    if (before.promotions.some(({ isHeld }) => isHeld)) {
      toast.show(t('promo.held'), { tone: 'warn', wrap: true });
      return false;
    }
    // What stays beside something that is taken back was allowed already.
    const isMore =
      (next.discount !== null && next.discount !== before.discount) ||
      next.promotions.some((one) => !before.promotions.includes(one));
    // The limit judges the order as it would become. What is new is told by identity: a discount
    // typed again with the same amount is another object and is judged again, while a filtered
    // list of the same offers isn't.
    if (isMore && !(await limit.allow({ ...before, ...next }))) return false;
    try {
      // Whoever pays for all has something off all of it.
      await joinForPayment(before.orderId);
    } catch (error) {
      toast.show(translateApiError(error, t, 'error.generic'), { tone: 'danger', wrap: true });
      return false;
    }
    // The PIN and the request take time. If the till has moved on to another cart meanwhile, the
    // discount must not land there.
    if (getCart().epoch !== before.epoch) return false;
    // Spread over the cart as it is now, not over the earlier copy, so lines added during the wait
    // are kept.
    changeCart((cart) => ({ ...cart, ...next }));
    // Not waited for: a failure here is shown, but the discount stands and the sheet closes.
    tellReductions(getCart()).catch((error) =>
      toast.show(translateApiError(error, t, 'error.generic'), { tone: 'danger', wrap: true }),
    );
    closeSheet();
    return true;
  };

  const give = async (discount: ManualDiscount | null): Promise<void> => {
    // Read before the change, because the messages below name what was there until then.
    const { discount: had, promotions } = getCart();
    // On a bill that was joined, both stand.
    if (!(await change({ discount, promotions: discount ? [] : promotions }))) return;
    if (discount && promotions.length > 0) {
      const other = promotions.map(({ definition }) => pickPromoName(definition, locale)).join(', ');
      toast.show(t('promo.replacedOfferTpl', { name: discount.reason, other }), { tone: 'warn', wrap: true });
    } else if (discount) {
      const amount = fmtIDR(discount.amount);
      toast.show(t('toast.manualDiscountApplied', { amount }), { tone: 'success' });
    } else if (had) toast.show(t('toast.manualDiscountRemoved'));
  };

  const givePromotion = async (definition: Promotion, couponCode?: string): Promise<void> => {
    const { discount } = getCart();
    const applied: AppliedPromotion = { id: definition.id, definition, ...(couponCode && { couponCode }) };
    // The same offer given again replaces its earlier entry, for instance to add a code, and
    // doesn't stand twice.
    const before = getCart().promotions.filter(({ id }) => id !== applied.id);
    const promotions = joinPromotions(before, applied, (one) => one.definition);
    if (!(await change({ discount: null, promotions }))) return;
    const name = pickPromoName(definition, locale);
    if (discount && discount.amount > 0) {
      const amount = fmtIDR(discount.amount);
      toast.show(t('promo.replacedManualTpl', { name, amount }), { tone: 'warn' });
      return;
    }
    // joinPromotions settles which offers may stand beside the new one. Those it left out are
    // named to the staff.
    const gone = before.filter((one) => !promotions.includes(one));
    if (gone.length > 0) {
      const other = gone.map((one) => pickPromoName(one.definition, locale)).join(', ');
      toast.show(t('promo.replacedOfferTpl', { name, other }), { tone: 'warn', wrap: true });
      return;
    }
    // Of these, since the order follows its bill, which hears of them only now.
    const { promo } = getTotals({ ...getCart(), discount: null, promotions });
    const own = promo?.result.applied.find(({ promotionId }) => promotionId === applied.id);
    // An offer that the totals don't list among the applied ones is reported as 0.
    const amount = fmtIDR(own?.amountGross ?? 0);
    toast.show(t('promo.givenTpl', { name, amount }), { tone: 'success' });
  };

  // The question shows the change in rupiah, with no discount counted as 0: taking back 5,000 goes
  // from 5,000 to 0.
  const withWord = (discount: ManualDiscount | null, give: () => Promise<void>): Promise<void> => {
    const cart = getCart();
    const sums = fmtChange(cart.discount?.amount ?? 0, discount?.amount ?? 0);
    return manual.atTheDiscount(give, { subtitle: `${cartIdentity(cart, t)} · ${sums}` });
  };
  /** Whoever agrees to one beyond the limit has agreed to it. */
  const withRight = (next: Discounts, give: () => Promise<void>): Promise<void> =>
    limit.asks({ ...getCart(), ...next }) ? give() : withWord(next.discount, give);

  // Of the hints, an order of only time comes first, then offers that can't be used here, and the
  // limit last.
  return {
    /** Others give only what the business offers. */
    isManualOffered: manual.isOffered,
    hint: isOnlyTime ? t('discountSheet.onlyTime') : lacksOffers ? t('titipanForm.noOffers') : limit.hint,
    // Taking a discount back never reaches the limit, as change finds nothing new in it, so it
    // goes straight to withWord.
    give: (discount: ManualDiscount | null): Promise<void> =>
      discount
        ? withRight({ discount, promotions: [] }, () => give(discount))
        : withWord(null, () => give(null)),
    async givePromotion(definition: Promotion, couponCode?: string): Promise<void> {
      const { discount } = getCart();
      const give = () => givePromotion(definition, couponCode);
      // With no discount to end, nobody is asked here; change still holds the offer against the
      // limit.
      if (!discount) return give();
      // It ends the discount, which is for those who may give one.
      if (manual.isOffered)
        return withRight({ discount: null, promotions: [{ id: definition.id, definition }] }, give);
      const name = pickPromoName(definition, locale);
      toast.show(t('promo.keepsDiscountTpl', { name }), { tone: 'warn', wrap: true });
    },
    // Hands on the current discount and the offers that remain, so nothing is new and no limit is
    // asked. On a joined bill the discount therefore stays.
    async takePromotion(definition: Promotion) {
      const name = pickPromoName(definition, locale);
      const { discount, promotions: all } = getCart();
      const promotions = all.filter(({ id }) => id !== definition.id);
      if (await change({ discount, promotions })) toast.show(t('promo.removedTpl', { name }));
    },
  };
}
