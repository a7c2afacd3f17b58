import { findActiveTab } from '../../api/bills/tabsCache';
import { queueSentLineCancel } from '../../api/bills/tabsCancel';
import { wholeDishes } from '../../api/bills/wholeDishes';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { type CancelSlip, cancelSlipState } from '../../kitchen/cancelSlip';
import type { KitchenLineBody } from '../../kitchen/projectKitchenLines';
import type { CartLine } from '../../order/cartLine';
import { effectiveCustomerName } from '../../order/customerName';
import { fulfillmentForOrderType } from '../../order/orderType';
import type { ApprovalGrant } from '../../session/types';
import { billLines, localIdOf } from '../../submit/billLines';
import { componentsOf } from './cancelRules';

export interface ConfirmedCancel {
  line: CartLine;
  qty: number;
  reason: string;
  /** Missing for whoever may do it alone. */
  approval?: ApprovalGrant;
}

/** Takes a line, or some units of it, off the bill that the cart stands on. */
export function executeCancel(cart: Cart, { line, qty, reason, approval }: ConfirmedCancel) {
  const clientEventId = newClientEventId();
  const { orderId } = cart;
  if (!orderId) throw new Error('till: a line that was sent stands on no bill');
  const cancelQty = qty < line.qty ? qty : undefined;
  const lineKey = line.serverLineId ?? `${orderId}|${line.id}`;
  return queueSentLineCancel({
    clientEventId,
    orderId,
    orderItemId: line.serverLineId,
    line: { local_id: localIdOf(line) },
    lineName: line.name,
    cancelQty,
    reason,
    approverUserId: approval?.userId,
    overrideToken: approval?.token,
    overrideExpiresAt: approval?.expiresAt,
    slip: {
      key: cancelQty ? `split|${lineKey}|${clientEventId}` : `line|${lineKey}`,
      orderId,
      orderNumber: cart.orderNumber ?? '',
      tableCode: cart.table?.code,
      lines: slipLines(cart, line, cancelQty),
      reason,
      customerName: effectiveCustomerName(cart.customer, cart.customerName) ?? undefined,
      fulfillmentType: fulfillmentForOrderType(cart.orderType),
      kitchenPrintMode: getTillOutlet()?.kitchen_print_mode ?? 'cashier',
    } satisfies CancelSlip,
  });
}

/**
 * What the kitchen has to hear of. Not of those that other guests have cut with this one: it makes them all the same. Nor
 * of a fine.
 */
export function dishesOf({ orderId }: Cart, gone: readonly CartLine[]): readonly CartLine[] {
  const { lines = [], paid_apart = [] } = (orderId && findActiveTab(orderId)) || {};
  const ids = new Set(gone.map(({ serverLineId }) => serverLineId));
  const known = lines.filter(({ id }) => ids.has(id));
  const others = lines.filter(({ id, kitchen_state }) => kitchen_state !== 'cancelled' && !ids.has(id));
  const ended = wholeDishes(known, [...others, ...paid_apart]);
  const isIn = (list: typeof lines, line: CartLine) => list.some(({ id }) => id === line.serverLineId);
  return gone.filter((line) => !line.rentalFine && (isIn(ended, line) || !isIn(known, line)));
}

function slipLines(cart: Cart, line: CartLine, cancelQty: number | undefined): KitchenLineBody[] {
  const tellsStates = getTillOutlet()?.uses_kds === true;
  const lines = dishesOf(cart, [line, ...componentsOf(cart.order, line)]);
  return billLines(lines, getTotals(cart)).map((body, at) => {
    const { kitchenState, serverCourseNo: courseNo } = lines[at]!;
    // Without a display nobody says how far the kitchen is, and the server calls everything served.
    const known = tellsStates || kitchenState === 'held' ? kitchenState : undefined;
    return {
      ...body,
      // The kitchen never had the package itself.
      ...(at > 0 && { parent_local_id: localIdOf(line) }),
      kitchenState: cancelSlipState([known], { courseNo }),
      // Of the parts of a package as many as of the package.
      ...(cancelQty && {
        quantity: (lines[at]!.qty * cancelQty) / line.qty,
        remainingQty: (lines[at]!.qty * (line.qty - cancelQty)) / line.qty,
      }),
    };
  });
}
