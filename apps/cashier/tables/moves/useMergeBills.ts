import { withAbsorbed } from '../../api/bills/mergedTab';
import { findActiveTab } from '../../api/bills/tabsCache';
import { mergeTabInto, partTabs } from '../../api/bills/tabsMerge';
import { changesSettled } from '../../api/bills/tabsUnderWay';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { isLocalOrderId } from '../../api/write/clientEventId';
import { billTitle } from '../../bills/billTitle';
import { joinTab, resumeTab } from '../../bills/resumeTab';
import { draftsOf } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { saveLiveCart } from '../../submit/liveCart';
import { discardParked, loadParkedOrders, moveParked } from '../../submit/parkedOrders';

/** Puts the bills of guests who sit together now onto one of them. */
export function useMergeBills(): (target: ActiveTab, sources: readonly ActiveTab[]) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return async (target, sources) => {
    const merged: Merged[] = [];
    try {
      for (const source of sources) merged.push(await merge(target.id, source));
    } catch (error) {
      toast.show(translateApiError(error, t, 'merge.failedToast'), { tone: 'danger' });
      return;
    }
    const src = [...new Set(sources.map((bill) => billTitle(bill, t)))].join(', ');
    if (merged.some(({ isQueued }) => isQueued))
      toast.show(t('merge.pendingToast'), { tone: 'warn', ms: 5000, wrap: true });
    else {
      const isUndoable = merged.every(({ undo }) => undo);
      toast.show(t('moveMerge.mergedTpl', { src, dst: billTitle(target, t) }), {
        tone: 'success',
        ms: isUndoable ? 8000 : undefined,
        action: isUndoable ? { label: t('order.undo'), onPress: () => void part(merged) } : undefined,
      });
    }
  };

  /** The last one first: each knows the bill as it was before it. */
  async function part(merged: readonly Merged[]): Promise<void> {
    try {
      for (const { undo } of merged.toReversed()) await undo!();
    } catch (error) {
      toast.show(translateApiError(error, t, 'merge.partFailed'), { tone: 'danger', wrap: true });
    }
  }
}

interface Merged {
  isQueued: boolean;
  /** Missing where more hangs on the bill than what was ordered. */
  undo: (() => Promise<void>) | undefined;
}

/** What was promised to its guests or paid by them is in the sums of both by now. */
const isPlain = (bill: ActiveTab): boolean =>
  !bill.paid_to_date_minor &&
  !bill.qris_arrived_minor &&
  !bill.manual_discount_gross_minor &&
  !bill.tip_amount &&
  !bill.delivery_fee_minor &&
  !bill.declared_promotions?.length &&
  !bill.split_paid_count &&
  !isLocalOrderId(bill.id);

async function merge(targetId: string, source: ActiveTab): Promise<Merged> {
  await changesSettled(resolveOrderId(source.id));
  const target = findActiveTab(targetId);
  const wasInCart = isInCart(source.id) && target !== null;
  const hadDrafts = wasInCart && draftsOf(getCart()).length > 0;
  // Before its own bill is gone.
  if (wasInCart) resumeWithDrafts(withAbsorbed(target, findActiveTab(source.id) ?? source));
  const { epoch } = getCart();
  try {
    const outcome = await mergeTabInto(targetId, source.id);
    const takeBack = moveParked(source.outlet_id, source.id, targetId);
    const joined = findActiveTab(targetId);
    if (joined && isInCart(targetId)) joinTab(joined);
    const undo = async () => {
      await partTabs(target!, source);
      takeBack();
      const own = findActiveTab(source.id);
      if (wasInCart && own && isInCart(targetId)) resumeTab(own);
    };
    const isUndoable = target !== null && outcome === 'merged' && !hadDrafts && isPlain(source);
    return { isQueued: outcome === 'queued', undo: isUndoable ? undo : undefined };
  } catch (error) {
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
