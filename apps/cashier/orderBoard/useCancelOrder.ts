/*
 * Cancels a bill as a whole. `cancel` gets a manager's approval where one is needed, takes the
 * bill out of this till's cart, sends the void, and then prints a slip for the kitchen and shows a
 * toast, with an undo in the cases that allow it. Errors on the way end as a toast too, so callers
 * needn't wait for it or catch anything.
 */
import type { ActiveTab } from '../api/bills/tabsView';
import { voidTab } from '../api/bills/tabsVoid';
import { translateApiError } from '../api/http/translateApiError';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { newClientEventId } from '../api/write/clientEventId';
import { holdPaymentWhile } from '../api/write/paymentInProgress';
import { getCart } from '../cart/cartStore';
import { nextGuest } from '../cart/nextGuest';
import { useT } from '../i18n/I18nProvider';
import { UNDO_MS } from '../kit/toast/undoMs';
import { useToast } from '../kit/toast/useToast';
import { printKitchenCancel } from '../kitchen/cancelSlip';
import { cancelLinesFromTab } from '../kitchen/tabLines';
import { ticketPlace } from '../kitchen/tabTickets';
import { withKitchenTold } from '../kitchen/withKitchenTold';
import { askManager } from '../session/approval/askManager';
import { isManagerOverrideRequired, useReversalNeedsPin } from '../session/approval/reversalPin';
import type { ManagerApproval } from '../session/approval/useManagerPin';
import { useCapMode } from '../session/permissions/useCan';
import { getStaffSession } from '../session/staffSession';
import { swapTo } from '../submit/swapTo';
import { useOpenCalledOff } from './useOpenCalledOff';

/**
 * Decides whether cancelling is offered at all, whether a PIN is asked for beforehand, and what
 * the manager is asked to approve.
 */
const CAPABILITY = 'sales.void.open';

/** Takes a whole order back, with a manager's PIN where it takes one, and tells the kitchen. */
export function useCancelOrder() {
  const t = useT();
  const toast = useToast();
  const needsPin = useReversalNeedsPin(CAPABILITY);
  const { open } = useOpenCalledOff();
  const isOffered = useCapMode(CAPABILITY) !== 'deny';

  /** `about` is its name and its sum, for whoever has to agree. */
  async function cancel(bill: ActiveTab, reason: string, about: string): Promise<void> {
    // Made once for each call, so that a second sending, after a PIN turned out to be needed,
    // carries the same id as the first.
    const clientEventId = newClientEventId();
    const ask = () =>
      askManager({ title: t('orders.board.cancelTitle'), subtitle: about, capability: CAPABILITY });
    // May run twice in one call. By the second time the cart has moved on to the next guest, so
    // `leaveBill` finds nothing to do.
    const send = (approval: ManagerApproval | null) => {
      leaveBill(bill);
      const actorUserId = getStaffSession()?.staffId ?? '';
      const how = { reason, actorUserId, clientEventId, approval: approval ?? undefined, shown: bill };
      return holdPaymentWhile(() => voidTab(bill.id, how));
    };
    // Without an approval nothing is sent, and `cancel` ends with neither slip nor toast.
    const sendApproved = async () => {
      const approval = await ask();
      return approval && send(approval);
    };

    try {
      // What the till knows decides whether the PIN comes first. If the request is refused for
      // want of a manager after all, it is asked for then and the void sent again; other errors go
      // on to the toast below.
      const sent = needsPin()
        ? await sendApproved()
        : await send(null).catch((error) => {
            if (isManagerOverrideRequired(error)) return sendApproved();
            throw error;
          });
      if (!sent) return;
      // Also for a queued cancellation, as the kitchen should stop either way. It isn't awaited,
      // so the printer can't hold up the toast.
      void printKitchenCancel(slipOf(bill, reason));
      const isQueued = sent === 'queued';
      const said = t(isQueued ? 'orders.board.cancelQueued' : 'orders.board.cancelOk');
      toast.show(withKitchenTold(said, t, getTillOutlet()), {
        tone: 'success',
        wrap: true,
        // What was paid of it has gone back, and who ordered on the web has read that nothing comes.
        ...(!isQueued &&
          bill.paid_to_date_minor === 0 &&
          bill.source !== 'site' && {
            ms: UNDO_MS,
            action: { label: t('order.undo'), onPress: () => void open(bill.id) },
          }),
      });
    } catch (error) {
      toast.show(translateApiError(error, t, 'recentOrders.errors.voidFailed'), { tone: 'danger', ms: 6000 });
    }
  }
  return { isOffered, cancel };
}

/** First, or the till would think that another one has closed the bill. */
function leaveBill({ id, outlet_id }: ActiveTab): void {
  // The cart may still hold the id this till gave the order, so it is resolved before comparing. A
  // cart with another bill is left alone.
  const { orderId } = getCart();
  if (orderId && resolveOrderId(orderId) === id) swapTo(outlet_id, nextGuest());
}

/**
 * The key rests on the bill alone, so bill `7` has `void|7` however often it is cancelled. With no
 * outlet known, the lines are chosen as for a kitchen without a display.
 */
function slipOf(bill: ActiveTab, reason: string) {
  const outlet = getTillOutlet();
  return {
    key: `void|${bill.id}`,
    orderId: bill.id,
    orderNumber: bill.order_number,
    tableLabel: ticketPlace(bill),
    lines: cancelLinesFromTab(bill, { usesKds: outlet?.uses_kds === true }),
    reason,
    customerName: bill.customer_name,
    fulfillmentType: bill.fulfillment_type,
    kitchenPrintMode: outlet?.kitchen_print_mode,
  };
}
