import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { createStore } from '../../platform/createStore';
import { getView, openView } from '../../shell/currentView';

const TILL = 'kasir';

/** Where the cashier was when the till took up a bill for a moment. */
const cameFrom = createStore<{ orderId: string; view: string } | null>(null);

/** Shows a bill in the till, and afterwards the view from which it was opened. */
export function visitTill(orderId: string): void {
  const view = getView();
  if (view !== TILL) cameFrom.set({ orderId, view });
  openView(TILL);
}

/** The guests of a bill have ordered, or paid. */
export function leaveTill(orderId: string | null): void {
  const last = cameFrom.get();
  if (!last || !orderId || resolveOrderId(last.orderId) !== resolveOrderId(orderId)) return;
  cameFrom.set(null);
  if (getView() === TILL) openView(last.view);
}
