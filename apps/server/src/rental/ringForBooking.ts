import { randomUUID } from 'node:crypto';
import { BOOKING_AHEAD_SEC } from '@meradin/domain/rental/session/bookingAhead';
import type { BusinessCall } from '../core/call.ts';
import { nextBookings } from './board.ts';
import { cleaningMinutes } from './configStore.ts';
import { rentalEvents } from './rows.ts';
import { happenedAt, note, secondOf, whoPlays } from './session.ts';

/**
 * Guests who play without an end have to hear when others have booked their unit: it rings in time for that, and no
 * longer once the others don't come. Answers the session that has a new alarm.
 */
export function ringForBooking(call: BusinessCall, tableId: string | null | undefined): string | null {
  const { db, now } = call;
  const playing = tableId ? whoPlays(call, { table_id: tableId, mode: 'open' }) : [];
  const session = playing.find(({ status }) => status !== 'conflicted');
  if (!session) return null;
  const second = secondOf(now);
  const { alarm_at, id: session_id, outlet_id } = session;
  const last = db
    .list(
      rentalEvents,
      { session_id, type: ['alarm_set', 'alarm_cleared', 'extended', 'extend_undone'] },
      { order: 'at' },
    )
    .at(-1);
  const ours = last?.payload['reason'] === 'booking' ? last.payload : null;
  const chosen = ours ? (ours['prior_alarm_at'] as number | null) : alarm_at;

  const booked = nextBookings(db, outlet_id, second).find(({ table_id }) => table_id === tableId);
  const until = booked && booked.at - cleaningMinutes(db, outlet_id) * 60;
  const isNear = booked && until !== undefined && until > second && booked.at - second <= BOOKING_AHEAD_SEC;
  const wanted = isNear && (chosen === null || until < chosen) ? until : chosen;
  if (wanted === alarm_at) return null;

  const event = {
    client_event_id: randomUUID(),
    at: happenedAt(call, session, second, second),
    ...(wanted === null
      ? { type: 'alarm_cleared' }
      : {
          type: 'alarm_set',
          payload: {
            alarm_at: wanted,
            ...(wanted !== chosen && { reason: 'booking', prior_alarm_at: chosen }),
          },
        }),
  };
  note(call, session, event, { alarm_at: wanted });
  return wanted === null || wanted === chosen ? null : session_id;
}
