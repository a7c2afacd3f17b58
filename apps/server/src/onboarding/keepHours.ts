import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { offerClock } from '@meradin/domain/promo/offerClock';
import { businessDayShiftMs, type OutletClock, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import { type KeptLine, reservations, serviceBookings } from '../booking/rows.ts';
import { plannedPrices } from '../catalog/itemRows.ts';
import { classSessions } from '../classes/rows.ts';
import type { Telling } from '../core/call.ts';
import type { Change, Table } from '../core/store/table.ts';
import { vouchers } from '../customers/vouchers.ts';
import { siteRequests } from '../guests/siteRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { paketLots } from '../packs/rows.ts';
import { keptOf, promotions } from '../promo/promotionRows.ts';
import { plannedRecipes } from '../stock/recipes/recipeRows.ts';
import { titipanStates } from '../titipan/rows.ts';

type Moved = <Time extends string | null | undefined>(time: Time) => Time;

interface Kept {
  /** What belongs to the outlet and to no other. */
  isOfOutlet: boolean;
  /** "15.00" is read off the clock on the wall; the end of "31 December" is that of the outlet's business day. */
  tells: 'hours' | 'days';
  move: (call: Telling, outletId: string, moved: Moved) => void;
}
function kept<Row extends { id: string }>(
  table: Table<Row, 'business'>,
  tells: Kept['tells'],
  fields: (keyof Row & string)[],
  { still = 'TRUE', also }: { still?: string; also?: (row: Row, moved: Moved) => Change<Row> } = {},
): Kept {
  const isOfOutlet = table.columns.some(({ name }) => name === 'outlet_id');
  const where = isOfOutlet ? `outlet_id = :outlet AND ${still}` : still;
  return {
    isOfOutlet,
    tells,
    move({ db, now }, outlet, moved) {
      const values = { ...(isOfOutlet && { outlet }), ...(still.includes(':now') && { now }) };
      for (const row of db.where(table, where, values)) {
        const times = Object.fromEntries(fields.map((field) => [field, moved(row[field] as string)]));
        db.update(table, row.id, { ...(times as Change<Row>), ...also?.(row, moved) });
      }
    },
  };
}

const movedLine =
  (moved: Moved) =>
  (line: KeptLine): KeptLine => ({
    ...line,
    starts_at: moved(line.starts_at),
    ends_at: moved(line.ends_at),
    block_until: moved(line.block_until),
  });

/** All that somebody was told as an hour or a day to come. What is counted from a moment, such as a code's ten minutes, isn't. */
const KEPT: readonly Kept[] = [
  kept(serviceBookings, 'hours', ['starts_at', 'ends_at'], {
    still: "starts_at > :now AND status IN ('pending_dp', 'booked')",
    also: ({ lines, link_lines_before }, moved) => ({
      lines: lines.map(movedLine(moved)),
      link_lines_before: link_lines_before?.map(movedLine(moved)) ?? null,
    }),
  }),
  kept(serviceBookings, 'days', ['credit_expires_at'], { still: 'credit_expires_at IS NOT NULL' }),
  kept(reservations, 'hours', ['reserved_for', 'ends_at', 'block_until'], {
    still: "reserved_for > :now AND status = 'booked'",
  }),
  kept(classSessions, 'hours', ['starts_at', 'ends_at'], { still: 'starts_at > :now' }),
  kept(titipanStates, 'hours', ['ready_at'], { still: "status IN ('received', 'started', 'ready')" }),
  kept(siteRequests, 'hours', ['wanted_at'], {
    still: "wanted_at > :now AND status IN ('open', 'accepted')",
  }),
  kept(orders, 'hours', ['wanted_at'], { still: 'wanted_at > :now' }),
  kept(plannedPrices, 'hours', ['effective_at'], { still: "status = 'pending'" }),
  kept(plannedRecipes, 'hours', ['valid_from'], { still: "status = 'pending'" }),
  kept(paketLots, 'days', ['expires_at']),
  kept(vouchers, 'days', ['valid_from', 'valid_to']),
];

/**
 * Whoever was told "15.00" comes when the clock on the wall says so, and what is good until the 31st is so until that
 * day ends here. Outlets don't move to another zone: somebody has found out that this one went by the clock of another
 * island, or that its day ends later.
 */
export function keepHours(call: Telling, before: Outlet, after: Outlet): void {
  const own = [outletClock(before), outletClock(after)] as const;
  if (SHIFTS.hours(...own) === 0 && SHIFTS.days(...own) === 0) return;
  const all = call.db.list(outlets);
  const allBefore = all.map((outlet) => (outlet.id === before.id ? before : outlet));
  const shared = [offerClock(allBefore, []), offerClock(all, [])] as const;
  for (const { isOfOutlet, tells, move } of KEPT) {
    if (!isOfOutlet && tells === 'days') continue;
    const by = SHIFTS[tells](...(isOfOutlet ? own : shared));
    // What was over by the wrong clock may still lie ahead by the right one.
    const now = new Date(Date.parse(call.now) - Math.max(0, by)).toISOString();
    if (by !== 0) move({ ...call, now }, after.id, movedBy(by));
  }
  keepSharedDays(call, allBefore);
  for (const kind of ['booking_changed', 'tables_changed', 'kelas_changed', 'order_changed'] as const)
    call.publish(after.id, { kind });
}

/** What all outlets share goes by the one whose day ends last, which another one may be once it has opened. */
export function keepSharedDays(call: Telling, before: readonly Outlet[]): void {
  const { db, now } = call;
  const after = db.list(outlets);
  const shiftOf = (givenBy: readonly string[]) =>
    SHIFTS.days(offerClock(before, givenBy), offerClock(after, givenBy));
  const by = shiftOf([]);
  for (const { isOfOutlet, tells, move } of KEPT)
    if (!isOfOutlet && tells === 'days' && by !== 0) move(call, '', movedBy(by));
  for (const offer of db.list(promotions)) {
    const by = shiftOf(readConditions(offer.conditions).outletIds);
    if (by === 0 || !(offer.valid_from || offer.valid_to)) continue;
    const moved = movedBy(by);
    db.update(promotions, offer.id, {
      valid_from: moved(offer.valid_from),
      valid_to: moved(offer.valid_to),
      former: keptOf(offer),
      changed_at: now,
    });
  }
}

type Shift = (before: OutletClock, after: OutletClock) => number;
const SHIFTS: Record<Kept['tells'], Shift> = {
  hours: (before, after) => (before.utcOffsetMin - after.utcOffsetMin) * 60_000,
  days: (before, after) => businessDayShiftMs(before) - businessDayShiftMs(after),
};

const movedBy = (by: number): Moved =>
  ((time: string | null | undefined) => time && new Date(Date.parse(time) + by).toISOString()) as Moved;
