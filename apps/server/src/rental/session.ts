import { mirrorAuto } from '@meradin/domain/rental/session/autoChanges';
import type { RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalSession } from '@meradin/wire/rental/rentalSessions';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { followGame } from '../booking/followGame.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import { devices, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Where } from '../core/store/rows.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { leaveUnit, takeUnit } from './cleaning.ts';
import { rentalOutlets } from './configRows.ts';
import { playerView } from './players.ts';
import { playRecordOf, pricedRecord } from './playRecord.ts';
import { lotsOfSession } from './prepaid/lots.ts';
import { LIVE, type RentalSessionRow, rentalEvents, rentalPlayers, rentalSessions } from './rows.ts';

export const secondOf = (time: string): number => Math.floor(Date.parse(time) / 1000);

/** A session as the boards of the tills show it. */
export function sessionOf(db: Db, row: RentalSessionRow): RentalSession {
  const { id, outlet_id, table_id, order_id, status, member_customer_id } = row;
  const order = db.get(orders, order_id);
  const member = db.find(customers, member_customer_id);
  const record: RentalSession['record'] = {
    ...playRecordOf(db, row),
    ...(row.kuota_lot_ids?.length && { kuota: lotsOfSession(db, row).map((lot) => ({ ...lot })) }),
  };
  return {
    id,
    outlet_id,
    table_id,
    order_id,
    order_number: order.order_number,
    order_status: order.status,
    order_table_id: order.table_id,
    status,
    conflict_of: row.conflict_of,
    stopped_at: row.stopped_at,
    unbilled: row.unbilled ?? false,
    time_line_ids: row.time_line_ids ?? [],
    alarm_at: row.alarm_at,
    member_customer_id,
    ...(member && { member: { id: member.id, name: member.name, tier: member.tier } }),
    guest_name: row.guest_name,
    staff_name: row.started_by && db.find(users, row.started_by)?.display_name,
    players: db
      .list(rentalPlayers, { session_id: id })
      .map((player) => playerView(player, pricedRecord(record))),
    record,
  };
}

/** The same as the price rules read it. */
export type PricedRental = Omit<RentalSession, 'record'> & {
  record: RentalSessionRecord & { status: string };
};

export const pricedOf = (db: Db, row: RentalSessionRow) => sessionOf(db, row) as unknown as PricedRental;

export const recordOf = (db: Db, row: RentalSessionRow): RentalSessionRecord => pricedOf(db, row).record;

/** With what has happened by itself since the last write: a pause that ended, or closing time. */
export const mirrored = (db: Db, session: PricedRental, at: number): PricedRental =>
  mirrorAuto(session, at, db.find(rentalOutlets, session.outlet_id)?.hours ?? null);

/** Who plays now. What has happened by itself since the last write is written down first. */
export function whoPlays(
  call: Telling,
  where: Omit<Where<RentalSessionRow>, 'status'> = {},
): RentalSessionRow[] {
  const live = () => call.db.list(rentalSessions, { ...where, status: LIVE });
  const known = live();
  return known.some((row) => catchUp(call, row) !== row) ? live() : known;
}

/** Whether somebody plays, or has played until closing time and their time stands on no bill yet. */
export const owesTime = (call: Telling, where: Omit<Where<RentalSessionRow>, 'status'> = {}): boolean =>
  whoPlays(call, where).length > 0 ||
  call.db.list(rentalSessions, { ...where, status: 'stopped', unbilled: true }).length > 0;

/** Refuses what comes too late: the session has moved on. */
export function liveSession(call: BusinessCall, id: string): RentalSessionRow {
  const { db, isFromQueue } = call;
  const session = catchUp(call, db.get(rentalSessions, id));
  if (LIVE.includes(session.status)) return session;
  // What a till brings later happened before closing time ended it.
  return isFromQueue && session.unbilled ? playingAgain(db, session) : refuseLate(db, session);
}

/** As if it hadn't ended. */
const playingAgain = (db: Db, { id }: RentalSessionRow): RentalSessionRow =>
  db.update(rentalSessions, id, { status: lastTurn(db, id), stopped_at: null, unbilled: false });

/** Whether the clock ran when a session ended. */
export function lastTurn(db: Db, session_id: string): 'paused' | 'running' {
  const turns = db.list(rentalEvents, { session_id, type: ['paused', 'resumed'] }, { order: 'at' });
  return turns.at(-1)?.type === 'paused' ? 'paused' : 'running';
}

/** Whatever has become of it. */
export const anySession = (call: BusinessCall, id: string): RentalSessionRow =>
  catchUp(call, call.db.get(rentalSessions, id));

/** Also one that has ended, for as long as its bill is open. */
export function unpaidSession(call: BusinessCall, id: string): RentalSessionRow {
  const { db } = call;
  const session = catchUp(call, db.get(rentalSessions, id));
  const isUnpaid = session.status === 'stopped' && isOpen(db.get(orders, session.order_id));
  return isUnpaid || LIVE.includes(session.status) ? session : refuseLate(db, session);
}

/** Writes down what had happened by itself, so that the next event follows on it. */
function catchUp(call: Telling, row: RentalSessionRow): RentalSessionRow {
  const { db, now } = call;
  if (!LIVE.includes(row.status)) return row;
  const stored = pricedOf(db, row);
  const current = mirrored(db, stored, secondOf(now));
  if (current === stored) return row;
  for (const { type, at, payload = {} } of (current.record.events ?? []).slice(
    stored.record.events?.length,
  )) {
    db.insert(rentalEvents, { session_id: row.id, client_event_id: `auto:${at}`, type, at, payload });
  }
  const { status, stopped_at, unbilled } = current;
  const caughtUp = db.update(rentalSessions, row.id, { status, stopped_at, unbilled });
  if (status === 'stopped') {
    leaveUnit(call, row);
    const last = endConflict(db, row.table_id);
    if (last) catchUp(call, last);
  }
  return caughtUp;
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

/** What something that happens to a session says and does. */
export interface Effect {
  /** What the record adds to the event as it came. */
  fields?: Record<string, unknown>;
  change?: Partial<Omit<RentalSessionRow, 'id'>>;
}

/** Notes an event and what it changes about the session. */
export function note(
  call: BusinessCall,
  session: RentalSessionRow,
  { device_id = null, payload = {}, ...event }: Happened,
  change: Partial<Omit<RentalSessionRow, 'id'>> = {},
): RentalSessionRow {
  const { db, publish } = call;
  if (device_id) db.get(devices, device_id);
  db.insert(rentalEvents, { ...event, session_id: session.id, device_id, payload });
  publish(session.outlet_id, { kind: 'rental_board_changed' });
  const changed = db.update(rentalSessions, session.id, { ...change, changed_by_device_id: device_id });
  const [played, plays] = [session, changed].map(({ status }) => LIVE.includes(status));
  const hasLeft = !plays || changed.table_id !== session.table_id;
  if (hasLeft) endConflict(db, session.table_id);
  if (hasLeft || !played) followGame(call, changed, event.at);
  if (played && (event.type === 'moved' || changed.status === 'stopped')) leaveUnit(call, session);
  if (plays && (event.type === 'moved' || !played)) takeUnit(call, changed);
  return changed;
}

/** With one start left on a unit there is nothing to decide any more. */
function endConflict(db: Db, table_id: string): RentalSessionRow | undefined {
  const [last, ...others] = db.list(rentalSessions, { table_id, status: LIVE });
  if (last?.status !== 'conflicted' || others.length > 0) return undefined;
  return db.update(rentalSessions, last.id, { status: lastTurn(db, last.id), conflict_of: null });
}

/** A second of the till's clock by the server's, whatever the till's says. It lies neither ahead nor before the start. */
export function serverSecond(
  { now }: Pick<BusinessCall, 'now'>,
  { started_at }: RentalSessionRow,
  deviceTime: number,
  sentAt: number,
): number {
  const arrival = secondOf(now);
  return Math.max(started_at, Math.min(deviceTime + arrival - sentAt, arrival));
}

/** When something happened that can't lie before the last change of the clock. */
export function happenedAt(
  call: BusinessCall,
  session: RentalSessionRow,
  deviceTime: number,
  sentAt: number,
): number {
  const turns = call.db.list(rentalEvents, { session_id: session.id, type: ['paused', 'resumed'] });
  return Math.max(serverSecond(call, session, deviceTime, sentAt), ...turns.map(({ at }) => at));
}
