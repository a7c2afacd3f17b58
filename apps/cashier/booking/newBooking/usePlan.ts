import {
  type BookingPlan,
  offStaffIn,
  outsideHoursOf,
  planIgnoringHours,
  planStarts,
} from '@meradin/domain/booking/day/plan';
import { localMidnight } from '@meradin/domain/booking/dayWindow';
import { useMemo } from 'react';
import type { ShownDay } from '../../api/booking/bookingOverlay';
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
}

const NO_PLAN: DraftPlan = { starts: [], chosen: null, off: [], outside: null };

/** Where a visit fits into the day, while it is being typed. */
export function usePlan(day: ShownDay | undefined, draft: BookingDraft | null, nowMs: number): DraftPlan {
  const { date, guests, startMin, forceWorking, anyHour, taken } = draft ?? {};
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
    const starts = planStarts(taken ? withTaken(day, taken) : day, visit, options);
    const wanted = startMin ?? null;
    const outside = wanted === null ? null : outsideHoursOf(day, visit, wanted);
    const off = offStaffIn(day, visit).filter((id) => !forceWorking?.includes(id));
    if (outside && wanted !== null && anyHour) {
      return { starts, chosen: planIgnoringHours(day, visit, wanted), off, outside: null };
    }
    // The next free hour after the one that was tapped, or the last one of the day.
    const from = wanted ?? (nowMs - localMidnight(date, day.utc_offset_min)) / 60_000;
    const chosen = starts.find(({ atMin }) => atMin >= from) ?? starts.at(-1) ?? null;
    return { starts, chosen, off, outside: outside && { startMin: outside.startMin } };
  }, [day, date, guests, startMin, forceWorking, anyHour, taken, nowMs]);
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
