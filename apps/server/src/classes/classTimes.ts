import type { Db } from '../core/store/store.ts';
import type { BusySpan, BusyTime } from '../service/busyTime.ts';

/** Of whoever gives a class. One that clashed with something else when it was planned holds nothing. */
export const classTimes = (db: Db, { outletId, from, until }: BusySpan): BusyTime[] =>
  db.select<BusyTime>(
    `SELECT id AS "of", instructor_staff_id AS staff_id, starts_at AS "from", ends_at AS until
     FROM class_sessions WHERE outlet_id = :outlet AND status = 'scheduled' AND conflicted = 0
       AND instructor_staff_id IS NOT NULL AND starts_at < :until AND ends_at > :from`,
    { outlet: outletId, from, until },
  );
