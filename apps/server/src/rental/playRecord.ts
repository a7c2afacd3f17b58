import type { RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalSession } from '@meradin/wire/rental/rentalSessions';
import type { Db } from '../core/store/store.ts';
import { type RentalSessionRow, rentalEvents } from './rows.ts';

/** What was played and by which terms, but for the hours that pay for it. */
export function playRecordOf(db: Db, row: RentalSessionRow): RentalSession['record'] {
  const events = db.list(rentalEvents, { session_id: row.id }, { order: 'at' });
  return {
    startedAt: row.started_at,
    mode: row.mode,
    status: row.status,
    ...(row.member_at_start && { memberAtStart: true }),
    terms: row.terms,
    snapshot: row.snapshot ?? {},
    events: events.map(({ type, at, device_id, client_event_id, payload }) => ({
      type,
      at,
      deviceId: device_id,
      clientEventId: client_event_id,
      payload,
    })),
  };
}

/** The same as the price rules read it. */
export const pricedRecord = (record: RentalSession['record']) => record as unknown as RentalSessionRecord;
