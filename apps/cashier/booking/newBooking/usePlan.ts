import {
  type BookingPlan,
  offStaffIn,
  outsideHoursOf,
  planAt,
  planIgnoringHours,
  planStarts,
  stayOf,
} from '@meradin/domain/booking/day/plan';
import { busyRangesOf } from '@meradin/domain/booking/day/slotsFromDay';
import { localMidnight } from '@meradin/domain/booking/dayWindow';
import { useMemo } from 'react';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { hourHeard } from '../schedule/heardHour';
import { type BookingDraft, linesOf } from './bookingDraft';

export interface DraftPlan {
  /** All starts at which everybody can be served. */
  starts: readonly BookingPlan[];
  /** What would be saved now. */
  chosen: BookingPlan | null;
  /** Whom the customer wants although they have the day off. */
  off: readonly string[];
  /** The hour that was tapped lies outside of the outlet's. */
  outside: { startMin: number } | null;
  /** Somebody else has the hour that the customer was told: until when, and what is free instead. */
  lost: LostHour | null;
}

export interface LostHour {
  atMin: number;
  /** Who is busy; null where the visit needs several people. */
  staffId: string | null;
  untilMs: number;
  next: number | null;
}

const NO_PLAN: DraftPlan = { starts: [], chosen: null, off: [], outside: null, lost: null };

/** Where a visit fits into the day, while it is being typed. */
export function usePlan(day: ShownDay | undefined, draft: BookingDraft | null, nowMs: number): DraftPlan {
  const { id, date, guests, startMin, forceWorking, anyHour, taken } = draft ?? {};
  return useMemo(() => {
    if (!day || !date || !guests || linesOf({ guests }).length === 0) return NO_PLAN;
    const visit = { date, guests };
    const stepMin = day.settings?.slot_step_min ?? 15;
    const options = {
      stepMin,
      nowMs,
      earliestMs: nowMs - stepMin * 60_000,
      forceWorking: new Set(forceWorking),
    };
    const known = taken ? withTaken(day, taken) : day;
    const starts = planStarts(known, visit, options);
    const wanted = startMin ?? null;
    const outside = wanted === null ? null : outsideHoursOf(day, visit, wanted);
    const off = offStaffIn(day, visit).filter((id) => !forceWorking?.includes(id));
    if (outside && wanted !== null && anyHour) {
      const chosen = planIgnoringHours(known, visit, wanted, nowMs);
      return { ...NO_PLAN, starts, chosen, off, lost: (taken && refusedHour(chosen, taken)) ?? null };
    }
    // The next free hour after the one that was tapped, or the last one of the day.
    const midnightMs = localMidnight(date, day.utc_offset_min);
    const from = wanted ?? (nowMs - midnightMs) / 60_000;
    const found = starts.find(({ atMin }) => atMin >= from) ?? starts.at(-1) ?? null;
    const services = linesOf(visit).map(({ localId, staffId, durationMin }) => [
      localId,
      staffId,
      durationMin,
    ]);
    const wish = JSON.stringify([id, date, wanted, forceWorking, services]);
    const told = hourHeard(wish, found?.atMin ?? null, { midnightMs, nowMs });
    const chosen =
      told === null || told === found?.atMin
        ? found
        : planAt(known, visit, told, { ...options, earliestMs: null });
    return {
      starts,
      chosen,
      off,
      outside: outside && { startMin: outside.startMin },
      lost: told === null || chosen ? null : lostHour(known, visit, { told, midnightMs, nowMs, starts }),
    };
  }, [day, id, date, guests, startMin, forceWorking, anyHour, taken, nowMs]);
}

/** Whoever comes outside of the hours is only told by the server that their person is busy. */
function refusedHour(
  { atMin, lines }: BookingPlan,
  { staffId, fromMs, untilMs }: NonNullable<BookingDraft['taken']>,
): LostHour | null {
  const isHeld = lines.some(
    (line) => line.staffId === staffId && line.startsMs < untilMs && line.endsMs > fromMs,
  );
  const next = atMin + Math.ceil((untilMs - Math.min(...lines.map(({ startsMs }) => startsMs))) / 60_000);
  return isHeld ? { atMin, staffId, untilMs, next } : null;
}

/** Who is busy at the hour that was told, of those whom the customer wants. */
function lostHour(
  day: ShownDay,
  visit: Pick<BookingDraft, 'guests'>,
  about: { told: number; midnightMs: number; nowMs: number; starts: readonly BookingPlan[] },
): LostHour {
  const { told, midnightMs, nowMs, starts } = about;
  const fromMs = midnightMs + told * 60_000;
  const endMs = fromMs + stayOf(visit) * 60_000;
  const asked = new Set(linesOf(visit).map(({ staffId }) => staffId));
  const held = busyRangesOf(day, nowMs).find(
    (range) => asked.has(range.staff_id) && range.from_ms < endMs && range.until_ms > fromMs,
  );
  const next = starts.find(({ atMin }) => atMin > told) ?? starts.at(-1);
  return {
    atMin: told,
    staffId: held?.staff_id ?? null,
    untilMs: held?.until_ms ?? 0,
    next: next?.atMin ?? null,
  };
}

/** This device doesn't know yet who was quicker. */
function withTaken(
  day: ShownDay,
  { staffId, fromMs, untilMs }: NonNullable<BookingDraft['taken']>,
): ShownDay {
  return {
    ...day,
    class_holds: [
      ...(day.class_holds ?? []),
      {
        staff_id: staffId,
        session_id: 'taken',
        name: '',
        from: new Date(fromMs).toISOString(),
        until: new Date(untilMs).toISOString(),
      },
    ],
  };
}
