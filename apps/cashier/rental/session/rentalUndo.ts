import type { RentalPriceResult } from '@meradin/domain/rental/types';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { cancelEntry } from '../../api/outbox/queue/queue';
import {
  postRentalStopRestore,
  postRentalStopRevert,
  postRentalTicketsUndo,
} from '../../api/rental/rentalSessions';
import { newClientEventId } from '../../api/write/clientEventId';
import { newWrite } from '../../api/write/newWrite';
import { returnKnownHours } from '../prepaid/knownHours';
import {
  findRentalSession,
  markArrival,
  notifyRental,
  queuedRentalEntries,
  refreshRentalBoard,
  rentalNow,
} from './rentalStore';
import { type StartedHere, sendRentalEvent, write } from './rentalWrites';

/**
 * Takes a start back. While it waits here, everything that followed it goes too; else the server is told. "paid": a down
 * payment has arrived there, so money must go back to the guest.
 */
export async function undoQueuedStart(
  sessionId: string,
  { dpEventId: takenId, madeBills = [] }: Partial<StartedHere> = {},
): Promise<'cancelled' | 'sent' | 'paid'> {
  const start = queuedRentalEntries().find(
    (entry) => entry.kind === 'rentalStart' && entry.sessionId === sessionId,
  ) as EntryOf<'rentalStart'> | undefined;
  const dpEventId = takenId ?? start?.dpClientEventId ?? null;
  if (!start || !(await cancelStart(start, sessionId, dpEventId))) {
    const isUnpaid = dpEventId === null || (await cancelEntry(dpEventId));
    const found = findRentalSession(sessionId);
    const device_time = rentalNow(found?.outletId ?? '');
    await sendRentalEvent(sessionId, { type: 'undo', device_time }, { madeBills });
    return isUnpaid ? 'sent' : 'paid';
  }
  return 'cancelled';
}

/**
 * Takes a start that still waits out of the queue, with its alarm, its down payment and all else that needs it. Not once
 * its guests have ordered: only with the start does their bill come to the server.
 */
async function cancelStart(
  start: EntryOf<'rentalStart' | 'bookingArrive'>,
  sessionId: string,
  dpEventId: string | null,
): Promise<boolean> {
  const isPartOfIt = (entry: OutboxEntry) =>
    ('sessionId' in entry && entry.sessionId === sessionId) || entry.clientEventId === dpEventId;
  const { queue } = getLists();
  const hasOrdered = queue.some(
    (entry) => 'localOrderId' in entry && entry.localOrderId === start.localOrderId && !isPartOfIt(entry),
  );
  if ((hasOrdered && start.billMode === 'new') || !(await cancelEntry(start.clientEventId))) return false;
  for (const { clientEventId } of getLists().queue.filter(isPartOfIt)) await cancelEntry(clientEventId);
  notifyRental();
  return true;
}

/** Takes added or cut time back; `priorAlarmAt` is the alarm before it. */
export async function undoRentalEvent(
  sessionId: string,
  eventId: string,
  priorAlarmAt: number | null,
  deviceTime: number,
): Promise<'cancelled' | 'compensated'> {
  if (await cancelEntry(eventId)) {
    notifyRental();
    return 'cancelled';
  }
  await sendRentalEvent(
    sessionId,
    priorAlarmAt === null
      ? { type: 'alarm_clear', undo_of: eventId, device_time: deviceTime }
      : { type: 'alarm_set', alarm_at: priorAlarmAt, undo_of: eventId, device_time: deviceTime },
  );
  return 'compensated';
}

/** Tickets that were sold by mistake go off the bills again. */
export async function undoTickets(sessionId: string, soldBy: readonly string[]): Promise<void> {
  const { queue } = getLists();
  const waiting = queue.filter(({ clientEventId }) => soldBy.includes(clientEventId));
  // What they have ordered since needs the bill that comes with the ticket.
  const bills = new Set(
    waiting.flatMap((entry) => (entry.kind === 'rentalTicket' && entry.billAt ? entry.localOrderId : [])),
  );
  const isUsed = queue.some(
    (entry) => !waiting.includes(entry) && 'localOrderId' in entry && bills.has(String(entry.localOrderId)),
  );
  const sent: string[] = [];
  for (const id of soldBy) if (isUsed || !(await cancelEntry(id))) sent.push(id);
  notifyRental();
  if (sent.length === 0) return;
  const { outletId = '' } = findRentalSession(sessionId) ?? {};
  await postRentalTicketsUndo(sessionId, { client_event_id: newClientEventId(), sold_by: sent });
  await Promise.all([refreshRentalBoard(outletId), refreshActiveTabs(outletId)]);
}

/**
 * The guests play on after all, or with `fromNow` again: then what they did since the stop doesn't count. Answers how to
 * take that back; null while the stop hadn't left this till.
 */
export async function revertStop(
  sessionId: string,
  { fromNow = false } = {},
): Promise<null | (() => Promise<void>)> {
  const stop = queuedRentalEntries().find(
    (entry) => entry.kind === 'rentalStop' && entry.sessionId === sessionId,
  );
  const { outletId = '' } = findRentalSession(sessionId) ?? {};
  if (stop && (await cancelEntry(stop.clientEventId))) {
    notifyRental();
    if (stop.kind !== 'rentalStop') return null;
    const { stopped_at_device: stoppedAt, device_result } = stop.body;
    returnKnownHours((device_result as RentalPriceResult | null)?.kuotaUsed ?? []);
    if (fromNow) {
      await sendRentalEvent(sessionId, { type: 'pause', auto_resume_min: null, device_time: stoppedAt });
      await sendRentalEvent(sessionId, { type: 'resume', device_time: rentalNow(outletId) });
    }
    return null;
  }
  const client_event_id = newClientEventId();
  const readAnew = () => Promise.all([refreshRentalBoard(outletId), refreshActiveTabs(outletId)]);
  await postRentalStopRevert(sessionId, { client_event_id, ...(fromNow && { from_now: true }) });
  await readAnew();
  return async () => {
    const again = { client_event_id: newClientEventId(), reverted_by: client_event_id };
    await postRentalStopRestore(sessionId, again);
    await readAnew();
  };
}

/** Guests who were seated at their booked unit leave it again, before they have played. Answers like `undoQueuedStart`. */
export async function unseatBooking(
  booking: { outletId: string; tableId: string; reservationId: string; sessionId: string },
  dpEventId: string | null = null,
): Promise<'cancelled' | 'sent' | 'paid'> {
  const { outletId, reservationId, sessionId } = booking;
  const arrival = queuedRentalEntries().find(
    (entry) => entry.kind === 'bookingArrive' && entry.sessionId === sessionId,
  ) as EntryOf<'bookingArrive'> | undefined;
  if (arrival && (await cancelStart(arrival, sessionId, dpEventId))) {
    markArrival(outletId, reservationId, null);
    return 'cancelled';
  }
  const isUnpaid = dpEventId === null || (await cancelEntry(dpEventId));
  markArrival(outletId, reservationId, false);
  await write({ kind: 'bookingUnseat', ...newWrite(), ...booking });
  return isUnpaid ? 'sent' : 'paid';
}
