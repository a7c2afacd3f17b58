import { apiErrorCode } from '../http/errors';
import { resolveOrderId } from '../outbox/ids/serverIds';
import { slots } from '../outbox/slots';
import { type LineChange, lineCancelRefusal } from '../outbox/steps/lineCancels';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
import type { LineCancel, SentLine } from './lineCancel';
import { noteLineCancelRefusals } from './refusedCancels';
import { noteTaken, showWhile } from './tabsCache';
import { sendInTurn, whileUnderWay } from './tabsUnderWay';

export interface SentLineCancelRequest extends Omit<LineCancel, 'authoredOffline'> {
  clientEventId: string;
  orderId: string;
  /** Missing until the server has named the line; `line` then finds it. */
  orderItemId?: string;
  line: SentLine;
  /** By which the cashier knows the line. */
  lineName: string;
  /** Missing for the whole line. */
  cancelQty?: number;
  /** Tells the kitchen what it must not make any more. */
  slip: unknown;
}

/**
 * Cancels a line that the kitchen has, or some units of it. The bill shows it at once; without an answer it waits in
 * the queue. "refused": the line stays, and `useLineCancelRefusals` says so. Rejects when nobody took it over.
 */
export async function queueSentLineCancel(
  cancel: SentLineCancelRequest,
): Promise<'done' | 'queued' | 'refused'> {
  const { orderItemId, slip } = cancel;
  const bill = resolveOrderId(cancel.orderId);
  const entry = entryOf(cancel, bill);

  const handOver = async () => {
    const send = orderItemId ? () => sendWrite(entry) : null;
    const { kind } = await sendInTurn([bill], { ...entry, kitchenCancelPrint: slip }, send, TAB_ACK_RACE_MS);
    if (kind === 'answered') noteTaken({ entry });
    return kind;
  };
  try {
    const kind = await whileUnderWay(bill, showWhile(entry, handOver()));
    if (kind === 'queued') return 'queued';
    // From the queue it has gone to the kitchen already.
    slots.printKitchenCancel(slip);
    return 'done';
  } catch (error) {
    // Another till was faster.
    if (!cancel.cancelQty && apiErrorCode(error) === 'invalid_kitchen_transition') {
      noteTaken({ entry });
      return 'done';
    }
    const refusal = orderItemId && lineCancelRefusal(entry, error);
    if (!refusal) throw error;
    noteLineCancelRefusals([refusal]);
    return 'refused';
  }
}

function entryOf({ clientEventId, slip, ...cancel }: SentLineCancelRequest, orderId: string): LineChange {
  const { orderItemId, line, cancelQty, ...about } = cancel;
  const common = { ...newWrite(clientEventId), ...slots.needsPrinter(), ...about, orderId };
  if (!orderItemId) return { kind: 'cancelSentLine', ...common, line: { ...line }, cancelQty };
  return cancelQty
    ? { kind: 'splitCancel', ...common, orderItemId, cancelQty }
    : { kind: 'kitchenState', ...common, orderItemId, state: 'cancelled' };
}
