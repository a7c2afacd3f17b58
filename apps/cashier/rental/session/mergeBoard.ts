import type { RentalOutletHours, RentalPackage } from '@meradin/domain/rental/config';
import { endToTakeBack, mirrorAll, mirrorAuto } from '@meradin/domain/rental/session/autoChanges';
import { RENTAL_RECORD_TYPES, type RentalWireType } from '@meradin/domain/rental/session/eventTypes';
import type { RentalSnapshot, RentalTerms } from '@meradin/domain/rental/types';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import type { RentalBoard, RentalSession } from '../../api/rental/rentalBoard';
import { absorbed, applyQueuedTickets, bonPlayerOf, startPlayersOf, withTicketEnds } from './openTable';
import { isLive } from './reading';

export const RENTAL_STALE_AFTER_SEC = 60;

export interface UnitBooking {
  id: string;
  at: number;
  name: string;
  customer_id?: string | null;
  seated: boolean;
  startAt: number | null;
  dp: number;
  minutes?: number | null;
  package_id?: string | null;
  /** As it was when they booked it. */
  package?: RentalPackage | null;
  arrivals?: number;
}

/** What screens read: the server's board with everything that this till has done since. */
export interface RentalBoardView {
  sessions: RentalSession[];
  byTable: ReadonlyMap<string, RentalSession[]>;
  /** All who are still to come to a unit, in time order. */
  bookingsByTable: ReadonlyMap<string, readonly UnitBooking[]>;
  /** Since when it hasn't been in step with the server; null while it is. */
  staleSince: number | null;
  /** Without a connection another till writes for the outlet, and this one must not start sessions. */
  readOnlyOffline: boolean;
  lastStops: ReadonlyMap<string, number>;
  /** Who played there last, as far as the server knows. */
  lastPlayed: ReadonlyMap<string, string>;
  /** By unit: what guests still owe whose time was voided. */
  leftBills: ReadonlyMap<string, LeftBill>;
  /** When the outlet was closed for the last night. */
  closedAt: number | null;
}

export interface LeftBill {
  orderId: string;
  since: number;
}

export interface MergeOptions {
  nowSec: number;
  /** When the outlet is open: closing time may end what is played. */
  hours?: readonly RentalOutletHours[] | null;
  lastSyncedAt: number | null;
  online: boolean;
  myDeviceId: string;
  offlinePrimaryDeviceId: string | null;
  seatedReservationIds?: ReadonlySet<string>;
  unseatedReservationIds?: ReadonlySet<string>;
}

export function mergeRentalBoard(
  board: RentalBoard,
  queue: readonly OutboxEntry[],
  options: MergeOptions,
): RentalBoardView {
  const { nowSec, lastSyncedAt, online, myDeviceId, offlinePrimaryDeviceId } = options;
  const known = new Set(board.sessions.map(({ id }) => id));
  const started = queue.flatMap((entry) => {
    const isStart = entry.kind === 'rentalStart' || entry.kind === 'bookingArrive';
    return isStart && !known.has(entry.sessionId) ? (localSession(entry, board.outlet_id) ?? []) : [];
  });
  const merged = [...board.sessions, ...started].flatMap((session) => withQueued(session, queue) ?? []);
  const sessions = mirrorAll(withoutRivals(merged, queue), nowSec, options.hours ?? null).map(withTicketEnds);

  const byTable = new Map<string, RentalSession[]>();
  for (const session of sessions) {
    byTable.set(session.table_id, [...(byTable.get(session.table_id) ?? []), session]);
  }
  const paid = new Set(
    queue.flatMap((entry) => (entry.kind === 'closeAndPay' ? resolveOrderId(entry.localOrderId) : [])),
  );
  const isStale = lastSyncedAt !== null && nowSec - lastSyncedAt > RENTAL_STALE_AFTER_SEC;
  return {
    sessions,
    byTable,
    bookingsByTable: bookingsOf(board, options),
    staleSince: isStale ? lastSyncedAt : null,
    readOnlyOffline: !online && Boolean(offlinePrimaryDeviceId) && offlinePrimaryDeviceId !== myDeviceId,
    lastStops: lastStopsOf(board, sessions),
    lastPlayed: new Map(
      (board.last_stops ?? []).flatMap(({ table_id, session_id }) =>
        session_id ? [[table_id, session_id] as const] : [],
      ),
    ),
    leftBills: new Map(
      board.left_bills
        ?.filter(({ order_id }) => !paid.has(order_id))
        .map(({ table_id, order_id: orderId, since }) => [table_id, { orderId, since }]),
    ),
    closedAt: board.closed_at ?? null,
  };
}

function bookingsOf(
  { bookings = [], later_bookings = [] }: RentalBoard,
  options: MergeOptions,
): Map<string, UnitBooking[]> {
  const byTable = new Map<string, UnitBooking[]>();
  for (const booking of [...bookings, ...later_bookings]) {
    // Whoever plays on what they had booked neither comes nor waits any more.
    if (options.seatedReservationIds?.has(booking.id)) continue;
    const { table_id } = booking;
    byTable.set(table_id, [...(byTable.get(table_id) ?? []), seatedNow(booking, options)]);
  }
  return byTable;
}

/** Of two starts on one unit this till has billed one, and nobody pays for the other. */
function withoutRivals(sessions: RentalSession[], queue: readonly OutboxEntry[]): RentalSession[] {
  const billed = new Set(
    queue.flatMap((entry) => (entry.kind === 'rentalStop' ? (entry.body.billed_start_id ?? []) : [])),
  );
  if (billed.size === 0) return sessions;
  const settled = new Set(sessions.flatMap(({ id, table_id }) => (billed.has(id) ? table_id : [])));
  return sessions.filter((session) => !settled.has(session.table_id) || !isLive(session));
}

/** Also by what this till has just stopped. */
function lastStopsOf({ last_stops = [] }: RentalBoard, sessions: readonly RentalSession[]) {
  const stops = new Map(last_stops.map(({ table_id, at }) => [table_id, at]));
  for (const { table_id, status, stopped_at } of sessions) {
    if (status === 'stopped') stops.set(table_id, Math.max(stops.get(table_id) ?? 0, stopped_at ?? 0));
  }
  return stops;
}

const seatedNow = (booking: UnitBooking, { unseatedReservationIds }: MergeOptions): UnitBooking =>
  unseatedReservationIds?.has(booking.id) ? { ...booking, seated: false } : booking;

/** A session that only this till knows, since its start still waits. */
function localSession(
  entry: EntryOf<'rentalStart' | 'bookingArrive'>,
  outletId: string,
): RentalSession | null {
  const { sessionId, tableId, localOrderId, body } = entry;
  const { terms, snapshot } = body as { terms?: RentalTerms; snapshot?: RentalSnapshot };
  if (!tableId || !terms || !snapshot) return null;
  const { started_at_device: startedAt, mode } = body;
  const memberId = body.member_customer_id ?? null;
  return {
    id: sessionId,
    outlet_id: entry.outletId ?? outletId,
    table_id: tableId,
    order_id: localOrderId,
    order_status: 'open',
    order_table_id: tableId,
    status: 'running',
    conflict_of: null,
    stopped_at: null,
    unbilled: false,
    time_line_ids: [],
    alarm_at: null,
    member_customer_id: memberId,
    guest_name: body.guest_name ?? null,
    players:
      mode === 'open_table'
        ? [bonPlayerOf(entry, startedAt, terms), ...startPlayersOf(entry, startedAt, terms)]
        : [],
    record: {
      startedAt,
      mode,
      status: 'running',
      memberAtStart: memberId !== null,
      terms,
      snapshot,
      events: [],
      ...(entry.kuota && { kuota: entry.kuota }),
    },
    pending: true,
    localOnly: true,
  };
}

/** The session as it is with what waits in the queue; null when its start is being taken back. */
function withQueued(session: RentalSession, queue: readonly OutboxEntry[]): RentalSession | null {
  const known = new Set(session.record.events.flatMap(({ clientEventId }) => clientEventId ?? []));
  let merged = session;
  const change = (more: Partial<RentalSession>, event?: RentalSession['record']['events'][number]) => {
    const { record } = merged;
    merged = {
      ...merged,
      pending: true,
      ...more,
      record: {
        ...record,
        status: more.status ?? record.status,
        events: event ? [...record.events, event] : record.events,
      },
    };
  };
  for (const entry of queue) {
    if (entry.kind === 'orderAbsorb') {
      const order_id = merged.order_id && absorbed(merged.order_id, entry);
      if (order_id !== merged.order_id) merged = { ...merged, order_id };
      continue;
    }
    if (entry.kind === 'closeAndPay') {
      const stop = entry.body.rental_stops?.find(({ session_id }) => session_id === session.id);
      const isBilled =
        !entry.body.split &&
        merged.order_id !== null &&
        resolveOrderId(merged.order_id) === resolveOrderId(entry.localOrderId);
      if (stop) change(stoppedAt(stop.stopped_at_device));
      if (stop || (isBilled && merged.status === 'stopped')) change({ order_status: 'closed' });
      continue;
    }
    if (!('sessionId' in entry) || entry.sessionId !== session.id || known.has(entry.clientEventId)) continue;
    if (entry.kind === 'bookingUnseat') return null;
    if (entry.kind === 'rentalEvent') {
      const { type, device_time, client_event_id: _id, device_id, ...payload } = entry.body;
      if (type === 'undo') return null;
      merged = mirrorAuto(type === 'resume' ? pausedStill(merged, device_time) : merged, device_time, null);
      const effect = effectOf(type as RentalWireType, payload);
      // The pause has ended by itself a moment before, or another till has paused them: the server leaves it at that.
      if (effect.status === merged.status) continue;
      change(effect, {
        type: RENTAL_RECORD_TYPES[type as RentalWireType] ?? String(type),
        at: Math.max(device_time, latestTurn(merged.record)),
        deviceId: device_id ?? null,
        clientEventId: entry.clientEventId,
        payload,
      });
    }
    if (entry.kind === 'rentalStop' || entry.kind === 'rentalOpenTableClose') {
      const lines = entry.kind === 'rentalStop' ? (entry.timeLines ?? []) : [];
      // As this till has put them on the bill.
      const time_line_ids = lines.map((_, at) => `${entry.clientEventId}:${at}`);
      change({ ...stoppedAt(entry.body.stopped_at_device), time_line_ids });
    }
  }
  // Hours pay for nobody but their owner, who may yet be put back.
  if (merged.member_customer_id !== session.member_customer_id && merged.record.kuota)
    merged = { ...merged, record: { ...merged.record, kuota: [] } };
  return merged.record.mode === 'open_table' ? applyQueuedTickets(merged, queue) : merged;
}

/** The server may have ended a pause by itself before it hears that it was over sooner. */
function pausedStill(session: RentalSession, wentOnAt: number): RentalSession {
  const { record, status } = session;
  const end = status === 'running' && endToTakeBack(record.events, wentOnAt);
  if (!end) return session;
  const events = record.events.filter((event) => event !== end);
  return { ...session, status: 'paused', record: { ...record, status: 'paused', events } };
}

/**
 * Nothing is done before the start, nor before the last pause. The server's clock may be a moment ahead, and it takes
 * what this till tells it the same way.
 */
const latestTurn = ({ startedAt, events }: RentalSession['record']): number =>
  Math.max(
    startedAt,
    ...events.flatMap(({ type, at }) => (type === 'paused' || type === 'resumed' ? at : [])),
  );

/** Closing time may have ended it meanwhile for the server, which doesn't know yet that it is billed. */
const stoppedAt = (second: number): Partial<RentalSession> => ({
  status: 'stopped',
  stopped_at: second,
  unbilled: false,
});

function effectOf(type: RentalWireType, payload: Record<string, unknown>): Partial<RentalSession> {
  switch (type) {
    case 'pause':
      return { status: 'paused' };
    case 'resume':
      return { status: 'running' };
    case 'move':
      return { table_id: String(payload['target_table_id']) };
    case 'member':
      return {
        member_customer_id: (payload['customer_id'] as string | null) ?? null,
        member: undefined,
        memberQueued: true,
        ...('guest_name' in payload && { guest_name: (payload['guest_name'] as string | null) ?? null }),
      };
    case 'alarm_set':
      return { alarm_at: Number(payload['alarm_at']) || null };
    case 'alarm_clear':
      return { alarm_at: null };
    default:
      return {};
  }
}
