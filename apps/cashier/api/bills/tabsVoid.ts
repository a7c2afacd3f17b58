import { getPairedDeviceId } from '../http/pairedDevice';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { slots } from '../outbox/slots';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
import { seenBill } from './seenBill';
import { noteTaken, showWhile } from './tabsCache';
import { sendInTurn, whileUnderWay } from './tabsUnderWay';
import type { ActiveTab } from './tabsView';

/** The till goes on meanwhile. Only what the server has called off can be taken up again. */
const PATIENCE_MS = 3_000;

interface TabVoid {
  reason: string;
  actorUserId: string;
  /** For another try after a refusal. */
  clientEventId?: string;
  /** Missing for whoever may do it alone. */
  approval?: { userId: string; token: string };
  /** As it was when they decided: it may have been paid since. */
  shown?: ActiveTab;
}

/** Takes an open bill back as if it had never been. Rejects when the server refuses; without an answer it waits. */
export async function voidTab(
  orderId: string,
  { reason, actorUserId, approval, clientEventId, shown }: TabVoid,
): Promise<'answered' | 'queued'> {
  const bill = resolveOrderId(orderId);
  const entry: EntryOf<'voidOrder'> = {
    kind: 'voidOrder',
    ...newWrite(clientEventId),
    ...slots.needsPrinter(),
    // From the queue it comes without the token, on the till's word.
    ...(approval && { authoredOffline: true }),
    orderId: bill,
    reason,
    actorUserId,
    managerOverrideUserId: approval?.userId ?? '',
    deviceId: getPairedDeviceId() ?? undefined,
    seen: seenBill(bill, shown),
  };
  const send = () => sendWrite(entry, { approval: approval?.token });
  const handOver = async () => {
    const { kind } = await sendInTurn([bill], entry, send, PATIENCE_MS);
    if (kind === 'answered') noteTaken({ entry });
    return kind;
  };
  return whileUnderWay(bill, showWhile(entry, handOver()));
}
