import type { KitchenState } from '@meradin/wire/bills/bills';
import { noteTaken, refreshActiveTabsSoon, showWhile } from '../bills/tabsCache';
import { apiErrorCode } from '../http/errors';
import type { EntryOf } from '../outbox/queue/entry';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { noteTicketMoved } from './kitchenTickets';

/**
 * Says how far the kitchen is with these lines of an outlet's orders. They show it at once; without an answer it waits
 * in the queue. Rejects when the server refuses one of them.
 */
export async function moveKitchenLines(
  outletId: string,
  lineIds: readonly string[],
  state: Exclude<KitchenState, 'cancelled'>,
): Promise<void> {
  const moves = await Promise.allSettled(lineIds.map((id) => moveLine(outletId, id, state)));
  // Also for what the kitchen has done meanwhile.
  refreshActiveTabsSoon(outletId);
  const refused = moves.find((move) => move.status === 'rejected');
  if (refused) throw refused.reason;
}

async function moveLine(outletId: string, orderItemId: string, state: KitchenState): Promise<void> {
  // It doesn't name the bill: nobody has to wait with the payment until the kitchen's progress got through.
  const entry: EntryOf<'kitchenState'> = { kind: 'kitchenState', ...newWrite(), orderItemId, state };
  const handOver = async () => {
    const { kind } = await raceOrEnqueue(entry, () => sendWrite(entry), TAB_ACK_RACE_MS);
    if (kind === 'queued') return;
    noteTaken({ entry });
    noteTicketMoved(outletId, orderItemId, state);
  };
  try {
    await showWhile(entry, handOver());
  } catch (error) {
    // The kitchen or another till was faster.
    if (apiErrorCode(error) !== 'invalid_kitchen_transition') throw error;
  }
}
