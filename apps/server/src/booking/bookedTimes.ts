import type { Db } from '../core/store/store.ts';
import type { BusySpan, BusyTime } from '../service/busy.ts';

/** No appointment lasts longer, with all its guests. */
const LONGEST_MS = 2 * 86_400_000;

/** The time that appointments take, with what has to follow on them. Of two that clash only the first holds its hour. */
export const bookedTimes = (db: Db, { outletId, from, until }: BusySpan): BusyTime[] =>
  db.select<BusyTime>(
    `SELECT * FROM (
      SELECT service_bookings.id AS "of", line.value ->> 'staff_id' AS staff_id,
        line.value ->> 'starts_at' AS "from",
        COALESCE(line.value ->> 'block_until', line.value ->> 'ends_at') AS until
      FROM service_bookings, json_each(service_bookings.lines) line
      WHERE outlet_id = :outlet AND starts_at >= :earliest AND starts_at < :until
        AND status IN ('pending_dp', 'booked', 'arrived') AND conflicted = 0
    ) WHERE staff_id IS NOT NULL AND "from" < :until AND until > :from`,
    { outlet: outletId, from, until, earliest: new Date(Date.parse(from) - LONGEST_MS).toISOString() },
  );
