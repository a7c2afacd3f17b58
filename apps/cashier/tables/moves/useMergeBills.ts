import { withAbsorbed } from '../../api/bills/mergedTab';
import { findActiveTab } from '../../api/bills/tabsCache';
import { mergeTabInto } from '../../api/bills/tabsMerge';
import { changesSettled } from '../../api/bills/tabsUnderWay';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { billTitle } from '../../bills/billTitle';
import { joinTab, resumeTab } from '../../bills/resumeTab';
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
  const target = findActiveTab(targetId);
  const wasInCart = isInCart(source.id) && target !== null;
  // Before its own bill is gone.
  if (wasInCart) resumeWithDrafts(withAbsorbed(target, findActiveTab(source.id) ?? source));
  const { epoch } = getCart();
  try {
    const outcome = await mergeTabInto(targetId, source.id);
    moveParked(source.outlet_id, source.id, targetId);
    const joined = findActiveTab(targetId);
    if (joined && isInCart(targetId)) joinTab(joined);
    return outcome;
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
