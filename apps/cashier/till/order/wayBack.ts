import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { createStore } from '../../platform/createStore';
import { getView, openView } from '../../shell/currentView';

const TILL = 'kasir';

/** Where the cashier was when the till took up a bill for a moment. */
const cameFrom = createStore<{ orderId: string | null; epoch?: number; view: string } | null>(null);

/** Shows a bill in the till, and afterwards the view from which it was opened. */
export function visitTill(orderId: string): void {
  const view = getView();
  if (view !== TILL) cameFrom.set({ orderId, view });
  openView(TILL);
}

/** The same for a new order, which another view has begun for somebody who stands there. */
export function beginInTill(epoch: number): void {
  cameFrom.set({ orderId: null, epoch, view: getView() });
  openView(TILL);
}

/** The guests of a bill have ordered, or paid. */
export function leaveTill(orderId: string | null, epoch?: number): void {
  const last = cameFrom.get();
  if (!last) return;
  const isBill = last.orderId && orderId && resolveOrderId(last.orderId) === resolveOrderId(orderId);
  if (!isBill && (last.epoch === undefined || last.epoch !== epoch)) return;
  cameFrom.set(null);
  if (getView() === TILL) openView(last.view);
}
