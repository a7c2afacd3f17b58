import { gapsOf } from '@meradin/domain/booking/day/agenda';
import type { BoardColumn, BookingBlock } from '@meradin/domain/booking/day/board';
import { stayOf } from '@meradin/domain/booking/day/plan';
import { liveLinesOf } from '@meradin/domain/booking/day/types';
import { serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { useEffect, useMemo } from 'react';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { type BookingDraft, changeBooking, linesOf, useBookingDraft } from '../newBooking/bookingDraft';
import { type DraftPlan, usePlan } from '../newBooking/usePlan';
import { type MovePlan, useMove } from '../visit/useMove';
import type { DayFacts } from './ListPaper';
import type { FreeStretch, GhostBlock } from './StaffColumn';
import { useSchedule } from './scheduleStore';

export interface Planned {
  plan: DraftPlan;
  move: MovePlan | null;
  /** By whom; null while no hour is being chosen. */
  free: ReadonlyMap<string, readonly FreeStretch[]> | null;
  ghosts: ReadonlyMap<string, readonly GhostBlock[]>;
}

/** What is being planned on the day that is looked at: a new visit, or one that goes elsewhere. */
export function usePlanned(
  facts: DayFacts | null,
  columns: readonly BoardColumn[],
  {
    date,
    today,
    now,
    opened,
  }: { date: string; today: string; now: number; opened: ShownBooking | undefined },
): Planned {
  const { paper } = useSchedule();
  const stored = useBookingDraft();
  const day = facts?.day;
  const draft = paper.kind === 'new' ? stored : null;
  const isElsewhere = draft !== null && draft.date !== date;
  // What is typed belongs to the day that is looked at.
  useEffect(() => {
    if (isElsewhere) changeBooking({ date });
  }, [isElsewhere, date]);

  const plan = usePlan(day, draft, now);
  const moved = paper.kind === 'move' ? opened : undefined;
  const move = useMove(day, moved, { date, now, wish: paper.kind === 'move' ? paper : {} });
  const planned = draft && linesOf(draft).length > 0 ? stayOf(draft) : null;
  const minutes = moved ? (Date.parse(moved.ends_at) - Date.parse(moved.starts_at)) / 60_000 : planned;
  const movedId = moved?.id;
  const free = useMemo(() => {
    if (!day || minutes === null) return null;
    const stepMin = day.settings?.slot_step_min ?? 15;
    const close = serviceBookingDayWindow(date, day.hours.days, day.hours.fallback)?.close;
    // A booking that is being moved doesn't stand in its own way.
    const isOther = ({ bookingId }: BookingBlock) => bookingId === null || bookingId !== movedId;
    return new Map(
      columns.map(({ staffId, working, blocks }) => [
        staffId,
        gapsOf(day, { working, blocks: blocks.filter(isOther) }, { date, today, nowMs: now, stepMin })
          .filter(({ fromMin, toMin }) => toMin - fromMin >= minutes)
          .map((gap): FreeStretch => {
            const lastMin = Math.floor((gap.toMin - minutes) / stepMin) * stepMin;
            return { ...gap, lastMin, isOpenEnded: gap.toMin === close };
          }),
      ]),
    );
  }, [day, minutes, movedId, columns, date, today, now]);
  const { chosen } = plan;
  const ghosts = useMemo(() => {
    const all = move ? ghostsOfMove(move) : draft && chosen ? ghostsOfPlan(draft, chosen) : [];
    const people = new Set(all.map(({ staffId }) => staffId));
    return new Map([...people].map((id) => [id, all.filter(({ staffId }) => staffId === id)]));
  }, [draft, chosen, move]);
  return { plan, move, free, ghosts };
}

function ghostsOfPlan(draft: BookingDraft, chosen: NonNullable<DraftPlan['chosen']>): GhostBlock[] {
  const lines = linesOf(draft);
  return chosen.lines.flatMap(({ staffId, localId, startsMs, endsMs }) => {
    const service = lines.find((line) => line.localId === localId)?.name ?? '';
    return staffId ? [{ staffId, name: draft.name.trim(), service, fromMs: startsMs, untilMs: endsMs }] : [];
  });
}

function ghostsOfMove({ booking, chosen }: MovePlan): GhostBlock[] {
  const name = booking.contact_name;
  const services = liveLinesOf(booking).map((line) => line.name);
  return (chosen?.lines ?? []).map(({ staff_id, starts_ms, ends_ms }, at) => ({
    staffId: staff_id,
    name,
    service: services[at] ?? '',
    fromMs: starts_ms,
    untilMs: ends_ms,
  }));
}
