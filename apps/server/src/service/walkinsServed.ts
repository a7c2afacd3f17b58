import { openDaysOf } from '@meradin/domain/schedule/openDay';
import type { WalkinServed } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Db } from '../core/store/store.ts';
import type { BusyTime } from './busyTime.ts';
import { minutesServed } from './minutesServed.ts';

/** How long each person has served customers without an appointment who have paid and gone. */
export function walkinsServed(
  db: Db,
  outlet: Outlet,
  { from, to, serving }: { from: string; to: string; serving: readonly BusyTime[] },
): WalkinServed[] {
  const { utc_offset_min, day_end_min = 0 } = openDaysOf(outlet);
  const offset = `${(utc_offset_min - day_end_min) * 60} seconds`;
  // Who has paid first may still sit there, and stands in the schedule as being served.
  const still = serving.map((work) => work.of);
  const paid = db.select<{ id: string; date: string }>(
    `SELECT id, DATE(closed_at, :offset) AS date FROM orders
      WHERE outlet_id = :outlet AND closed_at >= DATE(:from, '-1 day') AND DATE(closed_at, :offset) BETWEEN :from AND :to
        AND status = 'closed' AND kind IS NULL AND titipan IS NULL
        AND id NOT IN (SELECT value FROM json_each(:still))
        AND id NOT IN (SELECT order_id FROM service_queue WHERE order_id IS NOT NULL
          AND id IN (SELECT value FROM json_each(:still)))`,
    { outlet: outlet.id, offset, from, to, still: JSON.stringify(still) },
  );
  const served = minutesServed(
    db,
    paid.map(({ id }) => id),
  );
  const sums = new Map<string, WalkinServed>();
  for (const { id, date } of paid) {
    for (const [staff_id, minutes] of served(id).minutes) {
      const key = `${date} ${staff_id}`;
      const before = sums.get(key)?.minutes ?? 0;
      if (minutes > 0) sums.set(key, { date, staff_id, minutes: before + minutes });
    }
  }
  return [...sums.values()];
}
