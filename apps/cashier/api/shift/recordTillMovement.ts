import type { RecurringLink } from '@meradin/wire/shift/recurringExpenses';
import type {
  BookedTillMovement,
  MovementPurpose,
  TillMovementType,
} from '@meradin/wire/shift/tillMovements';
import { getPairedDeviceId } from '../http/pairedDevice';
import { isOfflineConfirmed } from '../online/onlineStatus';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { isLocalShiftId } from './shifts';

export interface CashMovement {
  /** The same for each try of one movement. */
  clientEventId: string;
  shiftId: string;
  type: TillMovementType;
  amount: number;
  reason: string;
  actorUserId: string;
  purpose?: MovementPurpose | undefined;
  /** The due date that it settles. */
  recurring?: RecurringLink | undefined;
  /** What somebody has found in the drawer. */
  counted?: number;
  /** A manager who agreed. Without a token only this device has seen the PIN. */
  approval?: { userId: string; token: string } | undefined;
}

/** Longer than for a sale: a refusal has to be known before the cash leaves the drawer. */
const ANSWER_PATIENCE_MS = 3_000;

/** Records cash that moved beside the sales. Rejects when the server refuses it, or the device can't keep it. */
export async function recordTillMovementOrQueue(movement: CashMovement): Promise<{
  queued: boolean;
  /** Another till has paid that due date before. */
  recurringLinkDropped: boolean;
}> {
  const { approval, amount, type, reason, actorUserId, purpose, recurring, counted } = movement;
  const shiftId = resolveOrderId(movement.shiftId);
  const write = newWrite(movement.clientEventId);
  const isQueuedOnly = isLocalShiftId(shiftId) || approval?.token === '' || isOfflineConfirmed();
  const entry: EntryOf<'tillMovement'> = {
    kind: 'tillMovement',
    ...write,
    shiftId,
    movementType: type,
    amountMinor: type === 'no_sale' ? 0 : amount,
    reason,
    actorUserId,
    ...(approval && { managerOverrideUserId: approval.userId }),
    ...(purpose && { purpose }),
    ...(recurring && { recurring }),
    ...(counted !== undefined && { countedMinor: counted }),
    deviceId: getPairedDeviceId() ?? undefined,
    // A token doesn't last until the queue is sent: then the approver's name has to do.
    ...((isQueuedOnly || approval) && { authoredOffline: true }),
  };
  const send = () => sendWrite<BookedTillMovement>(entry, { approval: approval?.token });
  const sent = await holdPaymentWhile(() =>
    raceOrEnqueue(entry, isQueuedOnly ? null : send, ANSWER_PATIENCE_MS),
  );
  return {
    queued: sent.kind === 'queued',
    recurringLinkDropped: sent.kind === 'answered' && sent.answer.recurring_link_dropped === true,
  };
}
