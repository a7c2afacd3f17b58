import type { Db } from '../core/store/store.ts';
import type { BusySpan, BusyTime } from '../service/busyTime.ts';

/** No appointment lasts longer, with all its guests. */
const LONGEST_MS = 2 * 86_400_000;

/**
 * The time that appointments take, with what has to follow on them, of whoever serves and of whoever helps. Of two that
 * clash only the first holds its hour, and one that waits for its down payment only for as long as that was agreed. Who
 * has paid on arrival is being served.
 */
export const bookedTimes = (db: Db, { outletId, from, until, now }: BusySpan): BusyTime[] =>
  db.select<BusyTime>(
    `SELECT * FROM (
      SELECT service_bookings.id AS "of", person.value AS staff_id,
        line.value ->> 'starts_at' AS "from",
        COALESCE(line.value ->> 'block_until', line.value ->> 'ends_at') AS until
      FROM service_bookings, json_each(service_bookings.lines) line,
        json_each(json_array(line.value ->> 'staff_id', line.value ->> 'assistant_staff_id')) person
      WHERE outlet_id = :outlet AND starts_at >= :earliest AND starts_at < :until
        AND (status IN ('pending_dp', 'booked', 'arrived') OR (status = 'done' AND paid_first = 1)) AND conflicted = 0
        AND (status <> 'pending_dp' OR hold_expires_at IS NULL OR hold_expires_at > :now)
        AND line.value ->> 'cancelled_at' IS NULL
    ) WHERE staff_id IS NOT NULL AND "from" < :until AND until > :from`,
    { outlet: outletId, from, until, now, earliest: new Date(Date.parse(from) - LONGEST_MS).toISOString() },
  );
