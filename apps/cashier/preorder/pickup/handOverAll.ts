/*
 * Hands over several orders one after another as a single moment. handOverAll skips what has left,
 * shares the payment out with planPickup, stores every step and then lets handOverEach send them
 * in turn. The first refusal stops the row, and the records of steps that weren't sent are
 * dropped. The PickupPress carries ids and progress from one attempt to the next, so callers have
 * to pass the same one again when they retry.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import type { HandOverPreorder } from '@meradin/wire/preorder/preorders';
import { type Collecting, collectTitipan, keepAllCollecting } from '../../api/titipan/titipanWrites';
import { newClientEventId } from '../../api/write/clientEventId';
import { dropRecord } from '../../api/write/writeRecords';
import { getStaffSession } from '../../session/staffSession';
import type { Preorder } from '../board/preorder';
import { type Leaving, NOTHING_SAID } from './PickupDetails';
import { planPickup } from './planPickup';

/** One handover, however often somebody presses: what has left stays gone, and the rest keeps its ids. */
export interface PickupPress {
  /**
   * Shared by the orders of one attempt, and renewed when an order is refused.
   */
  momentId: string;
  /**
   * By order_id. A retry sends the same id again, so that it can be recognised as the same
   * handover.
   */
  eventIds: Map<string, string>;
  gone: Set<string>;
}

export const newPickupPress = (): PickupPress => ({
  momentId: newClientEventId(),
  eventIds: new Map(),
  gone: new Set(),
});

export type PickedUp =
  | { kind: 'done'; orderId: string; orderNumber: string }
  | { kind: 'queued'; orderId: string }
  /** The others haven't left, and nothing was booked for them. */
  | { kind: 'stopped'; at: Preorder; why: 'already' | 'billChanged'; due?: number };

const NOTHING: Tender = { method: 'cash', amount: 0 };

export async function handOverAll(
  preorders: readonly Preorder[],
  tender: Tender | undefined,
  press: PickupPress,
  leaving: Leaving = NOTHING_SAID,
): Promise<PickedUp> {
  // The plan is made over these alone, so a retry asks no money for an order that has left.
  const left = preorders.filter(({ order_id }) => !press.gone.has(order_id));
  const plan = planPickup(left, tender ?? NOTHING);
  const steps = left.map((preorder, index) => {
    const { order_id: orderId } = preorder;
    const clientEventId = press.eventIds.get(orderId) ?? newClientEventId();
    press.eventIds.set(orderId, clientEventId);
    const serials = serialsOf(leaving.serials[orderId]);
    const body: Omit<HandOverPreorder, 'client_event_id'> = {
      ...plan[index]!,
      moment_id: press.momentId,
      ...(leaving.by.trim() && { picked_up_by: leaving.by.trim() }),
      ...(serials.length > 0 && { serials }),
      ...(plan[index]!.payment.method === 'tab' && leaving.debt && { bon: leaving.debt }),
      cashier_user_id: getStaffSession()?.staffId,
      // What was paid too much is given back by itself afterwards, with somebody's word.
      ...(preorder.balance_minor < 0 && { hand_back: { method: 'kept' } }),
    };
    return { row: preorder, body, clientEventId };
  });
  // Everything is stored before the first is sent, so an interruption midway doesn't lose the
  // later ones.
  await keepAllCollecting(steps);
  const unsent = new Set(steps.map(({ clientEventId }) => clientEventId));
  try {
    return await handOverEach(steps, press, (clientEventId) => unsent.delete(clientEventId));
  } finally {
    // The cashier hears that they haven't left.
    for (const clientEventId of unsent) dropRecord(clientEventId);
  }
}

async function handOverEach(
  steps: readonly { row: Preorder; body: Collecting; clientEventId: string }[],
  press: PickupPress,
  onSend: (clientEventId: string) => void,
): Promise<PickedUp> {
  let last: PickedUp | undefined;
  for (const { row: preorder, body, clientEventId } of steps) {
    const { order_id: orderId } = preorder;
    // Called before the sending, not after: if that throws, the outcome is unknown, and the record
    // of this step must not be dropped with the unsent ones.
    onSend(clientEventId);
    const outcome = await collectTitipan(preorder, body, { clientEventId });
    if (outcome.kind === 'already' || outcome.kind === 'billChanged') {
      // This order was refused, so another attempt is a new event and needs a new id.
      press.eventIds.delete(orderId);
      // The rest is rounded anew.
      press.momentId = newClientEventId();
      return {
        kind: 'stopped',
        at: preorder,
        why: outcome.kind,
        ...('due' in outcome && { due: outcome.due }),
      };
    }
    press.gone.add(orderId);
    last =
      outcome.kind === 'queued'
        ? { kind: 'queued', orderId }
        : { kind: 'done', orderId, orderNumber: outcome.answer.order_number };
  }
  // Needs at least one step. For several orders the answer is that of the last one.
  return last!;
}

/**
 * Splits at commas and line breaks: 'PB-1, , PB-2' gives PB-1 and PB-2. Each is cut at 100
 * characters, and an order without an entry gives an empty list.
 */
export const serialsOf = (typed = ''): string[] =>
  typed
    .split(/[,\n]/)
    .map((serial) => serial.trim().slice(0, 100))
    .filter(Boolean);
