import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
import { noteTaken, showWhile } from './tabsCache';
import { sendInTurn, whileUnderWay } from './tabsUnderWay';

/**
 * The kitchen begins with what guests have ordered by themselves, though they pay later. Rejects when the server refuses;
 * without an answer it waits in the queue.
 */
export async function sendHeld(orderId: string): Promise<void> {
  const bill = resolveOrderId(orderId);
  const entry: EntryOf<'fireCourse'> = { kind: 'fireCourse', ...newWrite(), localOrderId: bill };
  const handOver = async () => {
    const { kind } = await sendInTurn([bill], entry, () => sendWrite(entry), TAB_ACK_RACE_MS);
    if (kind === 'answered') noteTaken({ entry });
  };
  await whileUnderWay(bill, showWhile(entry, handOver()));
}
