import { rentalShortenPlan } from '@meradin/domain/rental/price/shortenPlan';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { NewRentalEvent, RentalEventType } from '@meradin/wire/rental/rentalSessions';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { floorTables } from '../tables/tables.ts';
import { type RentalSessionRow, rentalSessions } from './rows.ts';
import { LIVE, note, recordOf, refuseLate } from './session.ts';

/** How the record calls what the tills send. */
const recordTypes: Record<RentalEventType, string> = {
  pause: 'paused',
  resume: 'resumed',
  extend: 'extended',
  extend_undo: 'extend_undone',
  shorten: 'alarm_set',
  alarm_set: 'alarm_set',
  alarm_clear: 'alarm_cleared',
  ask: 'asked',
  ack: 'alarm_acked',
  member: 'member_changed',
  move: 'moved',
  discount_hold: 'discount_held',
  discount_clear: 'discount_cleared',
  still_playing: 'still_playing_confirmed',
  undo: 'undone',
};

/** Later than this, guests have played: the time has to be stopped and paid, or voided by a manager. */
const START_UNDO_SECONDS = 120;

export function takeEvent(call: BusinessCall, session: RentalSessionRow, body: NewRentalEvent): void {
  const { type, device_time: at, client_event_id, device_id, device_sent_at: _sent, ...payload } = body;
  const { fields, change } = effectOf(call, session, body);
  const event = {
    client_event_id,
    device_id,
    at,
    type: recordTypes[type],
    payload: { ...payload, ...fields },
  };
  note(call, session, event, change);
}

interface Effect {
  /** What the record adds to the event as it came. */
  fields?: Record<string, unknown>;
  change?: Partial<Omit<RentalSessionRow, 'id'>>;
}

function effectOf({ db }: BusinessCall, session: RentalSessionRow, body: NewRentalEvent): Effect {
  const { device_time: at } = body;
  switch (body.type) {
    case 'pause':
      return session.status === 'paused' ? refuseLate(db, session) : { change: { status: 'paused' } };
    case 'resume':
      return session.status === 'running' ? refuseLate(db, session) : { change: { status: 'running' } };
    case 'undo':
      if (at - session.started_at > START_UNDO_SECONDS) refuse(422, 'undo_window_passed');
      return { change: { status: 'voided', stopped_at: at } };
    case 'shorten': {
      const { pastFloor, alarmAt, trims } = shortenPlan(db, session, at, Number(body.minutes) || 0);
      if (pastFloor) refuse(422, 'rental_shorten_past_floor');
      return { fields: { trims, ...(alarmAt !== undefined && { alarm_at: alarmAt }) } };
    }
    case 'member': {
      const id = typeof body.customer_id === 'string' ? db.get(customers, body.customer_id).id : null;
      return { change: { member_customer_id: id } };
    }
    case 'move': {
      const unit = db.get(floorTables, String(body.target_table_id));
      const taken = db.first(rentalSessions, { table_id: unit.id, status: LIVE });
      return taken ? refuseLate(db, taken) : { change: { table_id: unit.id } };
    }
    default:
      return {};
  }
}

function shortenPlan(db: Db, session: RentalSessionRow, at: number, minutes: number) {
  try {
    return rentalShortenPlan(rentalSessionInput(recordOf(db, session), at, true), at, minutes);
  } catch {
    // The terms are the till's own, and no rule can read them.
    return refuse(422, 'rental_terms_invalid');
  }
}
