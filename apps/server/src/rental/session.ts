import type { RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalSession } from '@meradin/wire/rental/rentalSessions';
import { orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { devices } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type RentalSessionRow, rentalEvents, rentalPlayers, rentalSessions } from './rows.ts';

export const LIVE: RentalSessionRow['status'][] = ['running', 'paused'];

/** A session as the boards of the tills show it. */
export function sessionOf(db: Db, row: RentalSessionRow): RentalSession {
  const { id, table_id, order_id, status, stopped_at, member_customer_id, guest_name } = row;
  const events = db.list(rentalEvents, { session_id: id }, { order: 'at' });
  return {
    id,
    table_id,
    order_id,
    order_number: db.get(orders, order_id).order_number,
    status,
    stopped_at,
    member_customer_id,
    guest_name,
    players: db
      .list(rentalPlayers, { session_id: id })
      .map(({ session_id: _session, member_customer_id: _member, ...player }) => player),
    record: {
      startedAt: row.started_at,
      mode: row.mode,
      status,
      terms: row.terms,
      snapshot: row.snapshot ?? null,
      events: events.map(({ type, at, device_id, client_event_id, payload }) => ({
        type,
        at,
        deviceId: device_id,
        clientEventId: client_event_id,
        payload,
      })),
    },
  };
}

/** What the price rules read. */
export const recordOf = (db: Db, row: RentalSessionRow) =>
  sessionOf(db, row).record as unknown as RentalSessionRecord;

/** Refuses what comes too late: the session has moved on. */
export function liveSession(db: Db, id: string): RentalSessionRow {
  const session = db.get(rentalSessions, id);
  return LIVE.includes(session.status) ? session : refuseLate(db, session);
}

export const refuseLate = (db: Db, session: RentalSessionRow): never =>
  refuse(409, 'rental_session_state_changed', {
    by_device_id: session.changed_by_device_id,
    session: sessionOf(db, session),
  });

interface Happened {
  client_event_id: string;
  type: string;
  at: number;
  device_id?: string | null | undefined;
  payload?: Record<string, unknown>;
}

/** Notes an event and what it changes about the session. */
export function note(
  { db, publish }: BusinessCall,
  session: RentalSessionRow,
  { device_id = null, payload = {}, ...event }: Happened,
  change: Partial<Omit<RentalSessionRow, 'id'>> = {},
): void {
  if (device_id) db.get(devices, device_id);
  db.insert(rentalEvents, { ...event, session_id: session.id, device_id, payload });
  db.update(rentalSessions, session.id, { ...change, changed_by_device_id: device_id });
  publish(session.outlet_id, { kind: 'rental_board_changed' });
}
