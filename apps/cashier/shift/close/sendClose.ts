import type { SeenBill } from '@meradin/wire/bills/seenBill';
import type { ClosedShift, CloseShift } from '@meradin/wire/shift/shifts';
import { seenBill } from '../../api/bills/seenBill';
import { ApiError } from '../../api/http/apiError';
import { codeInJson } from '../../api/http/errors';
import { currentStatus } from '../../api/online/onlineStatus';
import { drainWithin } from '../../api/outbox/drain';
import { wasAcked } from '../../api/outbox/ids/memos';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { closeShiftPendingCount } from '../../api/outbox/queue/counts';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { discardWhere } from '../../api/outbox/queue/removal';
import { sendUndoable } from '../../api/outbox/queue/undoable';
import { CloseShiftError, closeShift } from '../../api/shift/closeShift';
import { isLocalShiftId } from '../../api/shift/shifts';
import { newWrite } from '../../api/write/newWrite';
import { raceOrEnqueue } from '../../api/write/raceOrEnqueue';
import { clearCloseShiftNotice, loadCloseShiftNotice } from '../closeShiftNotice';

/** A counted drawer and what was decided with it. */
export interface CountedShift {
  shiftId: string;
  closedByUserId: string;
  countedCash: number;
  denominations?: Record<string, number> | undefined;
  notes?: string | undefined;
  isEndOfDay: boolean;
  voidTabIds: readonly string[];
  carryTabIds: readonly string[];
  noncashCounts?: Record<string, number> | undefined;
  cashCountSkipped?: true | undefined;
}

/** A manager who agreed to the difference. Without a token only this device has seen the PIN. */
export interface CloseApproval {
  userId: string;
  token?: string | undefined;
}

/** What the person was told that there should be when they agreed to close. */
export interface SeenMoney {
  cash: number;
  /** By payment method. */
  noncash: Record<string, number>;
}

/** How long a person looks at the spinner before the close goes into the queue. */
const ANSWER_PATIENCE_MS = 10_000;
/** So long the shift's last sales get to arrive before it. */
const QUEUE_PATIENCE_MS = 5_000;

export type SentClose = { kind: 'closed'; closed: ClosedShift | null } | { kind: 'queued' };

/**
 * Closes the shift at the server, or leaves it to the queue. `eventId` stays the same for one count, however often it
 * is sent. Rejects when the server refuses, and when the device can't keep it; nothing is closed then.
 */
export async function sendClose(
  counted: CountedShift,
  eventId: string,
  seen: SeenMoney,
  approval?: CloseApproval,
): Promise<SentClose> {
  const entry = { ...entryOf(counted, eventId, approval), noncashSeen: seen.noncash };
  sendUndoable();
  // Sales that arrive after the close would be booked into the next shift.
  const isBehindOthers = async () =>
    isLocalShiftId(resolveOrderId(entry.shiftId)) || (await closeShiftPendingCount()) > 0;
  if ((await isBehindOthers()) && currentStatus() === 'online') await drainWithin(QUEUE_PATIENCE_MS);
  const isQueuedOnly = (approval && !approval.token) || (await isBehindOthers());
  const send = () => {
    const carries_others = counted.carryTabIds.length > 0 && counted.voidTabIds.length === 0;
    const more = { expected_seen_minor: seen.cash, carries_others } satisfies Partial<CloseShift>;
    const known = { ...entry, shiftId: resolveOrderId(entry.shiftId) };
    return closeShift(known, { more, approval: approval?.token });
  };
  const sent = await raceOrEnqueue(entry, isQueuedOnly ? null : send, ANSWER_PATIENCE_MS);
  if (sent.kind === 'answered') return { kind: 'closed', closed: sent.answer };
  return currentStatus() === 'online' ? outcomeInQueue(entry) : { kind: 'queued' };
}

function entryOf(counted: CountedShift, eventId: string, approval?: CloseApproval): EntryOf<'closeShift'> {
  const { voidTabIds, carryTabIds, ...rest } = counted;
  const write = newWrite(eventId);
  return {
    kind: 'closeShift',
    ...write,
    ...rest,
    forceCloseOpenTabs: voidTabIds.length > 0,
    voidTabIds: [...voidTabIds],
    seenTabs: Object.fromEntries(voidTabIds.flatMap((id) => seenAs(id))),
    carryTabIds: [...carryTabIds],
    ...(approval && { managerOverrideUserId: approval.userId }),
    clientClosedAt: write.clientCreatedAt,
    authoredOffline: true,
  };
}

function seenAs(id: string): [string, SeenBill][] {
  const seen = seenBill(id);
  return seen ? [[resolveOrderId(id), seen]] : [];
}

/** It went behind the last sales, and may well be done a moment later. */
async function outcomeInQueue({ clientEventId, shiftId }: EntryOf<'closeShift'>): Promise<SentClose> {
  const isSame = (other: OutboxEntry) => other.clientEventId === clientEventId;
  await drainWithin(QUEUE_PATIENCE_MS);
  const refused = getLists().quarantine.find(isSame);
  if (refused) {
    // The person is still here to answer.
    await discardWhere(isSame);
    clearCloseShiftNotice(shiftId);
    throw refusalOf(refused);
  }
  if (loadCloseShiftNotice(shiftId)?.kind === 'auto_closed') {
    throw new CloseShiftError('shift_already_closed', 409, {});
  }
  return wasAcked(clientEventId) ? { kind: 'closed', closed: null } : { kind: 'queued' };
}

const NAMED = ['manager_override_required', 'variance_requires_override', 'open_tabs_remain'] as const;

function refusalOf({ lastError = '' }: OutboxEntry): ApiError {
  const kind = NAMED.find((code) => lastError.includes(code));
  if (kind) return new CloseShiftError(kind, 422, {});
  const code = codeInJson(lastError) ?? /\[([a-z0-9_]+)\]\s*$/.exec(lastError)?.[1];
  return new ApiError(lastError, 422, code ? { error: code } : undefined);
}
