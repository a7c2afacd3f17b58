import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { IdOf, Money } from '@meradin/wire/fields';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import Type, { type Static } from 'typebox';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { awaitsCount, type ShiftRow, shifts } from '../shift/shiftRows.ts';
import { moneyInBy } from './moneyIn.ts';

/** So long it may take until a till has a connection again, or somebody counts a drawer. */
const DAYS = 7;
const Day = Type.String({ format: 'date' });

/** What somebody knows of an outlet's last days. */
export const Heard = Type.Object({
  /** Nobody has told them of the days before. */
  since: Day,
  last: Day,
  /** The clock by which these days ended. */
  day_end: Type.String(),
  utc_offset_min: Type.Integer(),
  /** The money received on each day that had any. */
  received: Type.Record(Type.String(), Money),
  /** Those whose count they know. */
  drawers: Type.Array(IdOf('shifts')),
});
export type Heard = Static<typeof Heard>;

export interface LaterNews {
  /** Days that have another sum than they were told. */
  days: { day: string; told: number; received: number }[];
  /** Drawers that were counted since, whenever their shift began. */
  drawers: ShiftRow[];
  /** What they know once they have read it. */
  heard: Heard;
}

/**
 * What has become known since somebody was last told of an outlet, now that they hear of this day; `toldAt` when they
 * have heard of its first hours.
 */
export function laterNews(
  db: Db,
  outlet: Outlet,
  day: string,
  { heard, toldAt }: { heard: Heard | null; toldAt: string | null },
): LaterNews {
  const from = addDays(day, -DAYS);
  const counted = db
    .where(shifts, 'outlet_id = :outlet AND closed_at >= :from', {
      outlet: outlet.id,
      from: businessDayStart(from, outletClock(outlet)).toISOString(),
    })
    .filter((shift) => !awaitsCount(shift));
  const isNew = ({ id, opened_at, closed_at }: ShiftRow) =>
    heard
      ? !heard.drawers.includes(id)
      : businessDate(outlet, opened_at) === day && (toldAt === null || closed_at! > toldAt);
  return {
    days: heard ? changedDays(db, outlet, { from, day }, heard) : [],
    drawers: counted.filter(isNew),
    heard: {
      since: heard?.since ?? day,
      last: day,
      day_end: outlet.day_end_cutoff_time ?? '',
      utc_offset_min: utcOffsetOf(outlet),
      received: Object.fromEntries(moneyInBy(db, { outlets: [outlet], from, to: day }, 'day')),
      drawers: counted.map(({ id }) => id),
    },
  };
}

/** The outlet with the clock that it had when somebody was last told of it. */
const asHeard = (outlet: Outlet, { day_end, utc_offset_min }: Heard): Outlet => ({
  ...outlet,
  day_end_cutoff_time: day_end,
  utc_offset_min,
});

/** Until when they know what came in. */
export const heardUntil = (outlet: Outlet, heard: Heard): Date =>
  businessDayStart(addDays(heard.last, 1), outletClock(asHeard(outlet, heard)));

/**
 * Another end of the day moves sales to other days, which is no news: days that were told are compared by the clock of
 * then, and by that of now only what came in after them.
 */
function changedDays(
  db: Db,
  outlet: Outlet,
  { from, day }: { from: string; day: string },
  heard: Heard,
): LaterNews['days'] {
  const { since, last, received } = heard;
  const before = addDays(day, -1);
  const told = moneyInBy(db, { outlets: [asHeard(outlet, heard)], from, to: last }, 'day');
  const later = { outlets: [outlet], from: last > from ? last : from, to: before };
  const all = moneyInBy(db, later, 'day');
  const known = moneyInBy(db, { ...later, until: heardUntil(outlet, heard) }, 'day');
  const days = Array.from({ length: DAYS }, (_, ago) => addDays(before, -ago)).reverse();
  return days
    .filter((each) => each >= since)
    .map((each) => ({
      day: each,
      told: received[each] ?? 0,
      received: (told.get(each) ?? 0) + (all.get(each) ?? 0) - (known.get(each) ?? 0),
    }))
    .filter((each) => each.told !== each.received);
}
