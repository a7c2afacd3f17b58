import { withAbsorbed } from '../../api/bills/mergedTab';
import { findActiveTab } from '../../api/bills/tabsCache';
import { mergeTabInto } from '../../api/bills/tabsMerge';
import { changesSettled } from '../../api/bills/tabsUnderWay';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { billTitle } from '../../bills/billTitle';
import { resumeTab } from '../../bills/resumeTab';
import { type Cart, emptyCart, type ManualDiscount } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { manualDiscountReason } from '../../cart/discountReason';
import { asAmount } from '../../cart/followDiscount';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { cartOfTab } from '../../submit/cartOfTab';
import { saveLiveCart } from '../../submit/liveCart';
import { discardParked, loadParkedOrders, moveParked } from '../../submit/parkedOrders';
import { tellQuietly } from '../../submit/reductions';
import { takeUpParked } from '../../submit/takeUpParked';

/** Puts the bills of guests who sit together now onto one of them. */
export function useMergeBills(): (target: ActiveTab, sources: readonly ActiveTab[]) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return async (target, sources) => {
    const outcomes = new Set<'merged' | 'queued'>();
    try {
      for (const source of sources) outcomes.add(await merge(target.id, source));
    } catch (error) {
      toast.show(translateApiError(error, t, 'merge.failedToast'), { tone: 'danger' });
      return;
    }
    const src = [...new Set(sources.map((bill) => billTitle(bill, t)))].join(', ');
    if (outcomes.has('queued')) toast.show(t('merge.pendingToast'), { tone: 'warn', ms: 5000, wrap: true });
    else toast.show(t('moveMerge.mergedTpl', { src, dst: billTitle(target, t) }), { tone: 'success' });
  };
}

async function merge(targetId: string, source: ActiveTab): Promise<'merged' | 'queued'> {
  await changesSettled(resolveOrderId(source.id));
  const promised = discountOf(source.id);
  // A tenth off one table must not become a tenth off two.
  const own = discountOf(targetId);
  if (own?.rule) promise(targetId, asAmount(own));
  const offers = promotionsOf(source.id);
  const target = findActiveTab(targetId);
  const wasInCart = isInCart(source.id) && target !== null;
  // Before its own bill is gone.
  if (wasInCart) resumeWithDrafts(withAbsorbed(target, findActiveTab(source.id) ?? source));
  const { epoch } = getCart();
  try {
    const outcome = await mergeTabInto(targetId, source.id);
    moveParked(source.outlet_id, source.id, targetId);
    const joined = findActiveTab(targetId);
    if (joined && isInCart(targetId)) takeUpParked(joined);
    if (promised) promise(targetId, addDiscounts(discountOf(targetId), asAmount(promised)));
    keepBetterOffer(targetId, offers);
    return outcome;
  } catch (error) {
    if (own?.rule) promise(targetId, own);
    if (wasInCart && getCart().epoch === epoch) resumeWithDrafts(source);
    throw error;
  }
}

/** The cart may still know a bill by the id that it had before the server knew it. */
const isInCart = (orderId: string): boolean =>
  resolveOrderId(getCart().orderId ?? '') === resolveOrderId(orderId);

/** Goes on with a bill whose guests are the same: what they haven't sent to the kitchen yet comes along. */
function resumeWithDrafts(bill: ActiveTab): void {
  const { outlet_id } = bill;
  if (!resumeTab(bill)) return;
  const parked = loadParkedOrders(outlet_id).at(-1);
  if (!parked) return;
  changeOrder((cart) => ({ ...cart, order: [...cart.order, ...parked.order] }), parked);
  // Only now is it safe elsewhere.
  saveLiveCart(outlet_id, getCart());
  discardParked(outlet_id, parked.id);
}

/** What was promised to some of the guests, all of them get. */
function discountOf(orderId: string): ManualDiscount | null {
  if (isInCart(orderId)) return getCart().discount;
  const bill = findActiveTab(orderId);
  return (bill && cartOfTab(bill, 'id-ID').discount) ?? null;
}

const cartOfBill = (orderId: string): Cart | null => {
  if (isInCart(orderId)) return getCart();
  const bill = findActiveTab(orderId);
  return bill && { ...emptyCart, ...cartOfTab(bill, 'id-ID', getCatalog().knownItemsById) };
};
const promotionsOf = (orderId: string) => cartOfBill(orderId)?.promotions ?? [];

/** Of two offers the guests who sit together now have the one that gives them more. */
function keepBetterOffer(orderId: string, offers: Cart['promotions']): void {
  const joined = cartOfBill(orderId);
  if (!joined || offers.length === 0 || joined.promotions.some(({ isHeld }) => isHeld)) return;
  const offWith = (promotions: Cart['promotions']) =>
    getTotals({ ...joined, promotions }).promo?.result.totalGross ?? 0;
  if (joined.discount || offWith(joined.promotions) >= offWith(offers)) return;
  tellQuietly({ orderId, discount: null, promotions: offers });
  if (isInCart(orderId)) changeCart((cart) => ({ ...cart, promotions: offers }));
}

function addDiscounts(a: ManualDiscount | null, b: ManualDiscount): ManualDiscount {
  if (!a) return b;
  const amount = a.amount + b.amount;
  return { amount, reason: manualDiscountReason('nominal', amount, 0) };
}

function promise(orderId: string, discount: ManualDiscount): void {
  tellQuietly({ orderId, discount, promotions: [] });
  if (isInCart(orderId)) changeCart((cart) => ({ ...cart, discount }));
}
