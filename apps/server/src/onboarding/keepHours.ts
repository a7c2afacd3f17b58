import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type KeptLine, reservations, serviceBookings } from '../booking/rows.ts';
import { classSessions } from '../classes/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { titipanStates } from '../titipan/rows.ts';

/**
 * Whoever was told "15.00" comes when the clock on the wall says so. Outlets don't move to another zone: somebody has
 * found out that this one went by the clock of another island.
 */
export function keepHours({ db, now, publish }: BusinessCall, before: Outlet, after: Outlet): void {
  const by = (utcOffsetOf(before) - utcOffsetOf(after)) * 60_000;
  if (by === 0) return;
  const moved = (time: string) => new Date(Date.parse(time) + by).toISOString();
  const movedLine = (line: KeptLine): KeptLine => ({
    ...line,
    starts_at: moved(line.starts_at),
    ends_at: moved(line.ends_at),
    block_until: moved(line.block_until),
  });
  const outlet = { outlet: after.id, now };
  const coming = `outlet_id = :outlet AND starts_at > :now AND status IN`;
  for (const row of db.where(serviceBookings, `${coming} ('pending_dp', 'booked')`, outlet)) {
    db.update(serviceBookings, row.id, {
      starts_at: moved(row.starts_at),
      ends_at: moved(row.ends_at),
      lines: row.lines.map(movedLine),
      link_lines_before: row.link_lines_before?.map(movedLine) ?? null,
    });
  }
  const kept = "outlet_id = :outlet AND reserved_for > :now AND status = 'booked'";
  for (const { id, reserved_for, ends_at, block_until } of db.where(reservations, kept, outlet)) {
    db.update(reservations, id, {
      reserved_for: moved(reserved_for),
      ends_at: ends_at && moved(ends_at),
      block_until: block_until && moved(block_until),
    });
  }
  for (const { id, starts_at, ends_at } of db.where(classSessions, `${coming} ('scheduled')`, outlet)) {
    db.update(classSessions, id, { starts_at: moved(starts_at), ends_at: moved(ends_at) });
  }
  for (const { id, ready_at } of db.list(titipanStates, {
    outlet_id: after.id,
    status: ['received', 'started', 'ready'],
  })) {
    db.update(titipanStates, id, { ready_at: moved(ready_at) });
  }
  for (const kind of ['booking_changed', 'tables_changed', 'kelas_changed', 'order_changed'] as const)
    publish(after.id, { kind });
}
