import { freeSlots, type MoveStaff, staffFor } from '@meradin/domain/booking/day/moves';
import { type DayLine, liveLinesOf } from '@meradin/domain/booking/day/types';
import { localMidnight } from '@meradin/domain/booking/dayWindow';
import type { BookingSlot } from '@meradin/domain/booking/slots';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { useMemo } from 'react';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { hourHeard } from '../schedule/heardHour';
import type { MoveWish } from '../schedule/scheduleStore';

export interface MovePlan {
  booking: ShownBooking;
  /** Undefined where several people serve them: then each line says it. */
  staffId: string | null | undefined;
  staffOf: (line: DayLine) => string | null;
  /** Where it could go, other than where it is. */
  free: readonly BookingSlot[];
  chosen: BookingSlot | null;
  /** The hour that was said, once somebody else has it. */
  lostMin: number | null;
}

/** Where a booking that is being moved would come down on the day that is looked at. */
export function useMove(
  day: ShownDay | undefined,
  booking: ShownBooking | undefined,
  { date, now, wish }: { date: string; now: number; wish: MoveWish },
): MovePlan | null {
  const { staffId: wished, byLine, startMin, takenMin } = wish;
  return useMemo(() => {
    if (!day || !booking) return null;
    const people = new Set(liveLinesOf(booking).map(({ staff_id }) => staff_id));
    const [own] = people;
    const hasLeft = day.staff.find(({ id }) => id === own)?.has_left === true;
    const staffId = people.size > 1 ? undefined : wished !== undefined ? wished : hasLeft ? null : own;
    const staff: MoveStaff = staffId === undefined ? { byLine } : { staffId };
    const stepMin = day.settings?.slot_step_min ?? 15;
    const query = { date, stepMin, nowMs: now, ...staff };
    const slots = freeSlots(day, booking, query).filter(({ at_min }) => at_min !== takenMin);
    const start = Date.parse(booking.starts_at);
    const isSameDay = openDayAt(day, start) === date;
    const midnightMs = localMidnight(date, day.utc_offset_min);
    const isAt = isSameDay ? (start - midnightMs) / 60_000 : null;
    const free = slots.filter(({ at_min, staff }) => at_min !== isAt || staff[0] !== own);
    const from = startMin ?? isAt ?? 0;
    const found =
      free.find(({ at_min }) => at_min >= from) ?? free.at(startMin === undefined ? 0 : -1) ?? null;
    const wish = JSON.stringify([booking.id, date, staff, startMin]);
    const told = hourHeard(wish, found?.at_min ?? null, { midnightMs, nowMs: now });
    const chosen = free.find(({ at_min }) => at_min === told) ?? null;
    const staffOf = (line: DayLine) => staffFor(day, line, staff);
    return { booking, staffId, staffOf, free, chosen, lostMin: chosen ? null : told };
  }, [day, booking, date, now, wished, byLine, startMin, takenMin]);
}
