import { getPairedDeviceId } from '../http/pairedDevice';
import { isPlaceholderId } from '../outbox/ids/placeholders';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryFields, EntryOf } from '../outbox/queue/entry';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { noteTaken, showWhile } from './tabsCache';
import { isBehindQueue, whileUnderWay } from './tabsUnderWay';

/**
 * Puts onto a player's bill what they have played past their tickets. Rejects when the server refuses; without an answer
 * it waits in the queue. Either way the bill shows it from the tap on.
 */
export function addOvertime(owed: EntryFields['rentalOvertime']): Promise<void> {
  const { sessionId, playerId } = owed;
  const bill = resolveOrderId(owed.localOrderId);
  const entry: EntryOf<'rentalOvertime'> = {
    kind: 'rentalOvertime',
    ...newWrite(),
    ...owed,
    localOrderId: bill,
    deviceId: getPairedDeviceId() ?? undefined,
  };
  const waits = isPlaceholderId(playerId) || isBehindQueue(bill) || isBehindQueue(sessionId);
  const handOver = async () => {
    const { kind } = await raceOrEnqueue(entry, waits ? null : () => sendWrite(entry), TAB_ACK_RACE_MS);
    if (kind === 'answered') noteTaken({ entry });
  };
  return whileUnderWay(bill, showWhile(entry, handOver()));
}
