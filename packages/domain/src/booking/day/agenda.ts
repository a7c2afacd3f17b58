import { localMidnight, MINUTE_MS, serviceBookingDayWindow } from '../dayWindow.ts';
import type { BlockState, BoardColumn, BookingBlock } from './board.ts';
import type { DayRecord } from './types.ts';

/** A stretch of somebody's day: what is booked, or a gap in which a booking fits. Minutes since midnight. */
export type AgendaEntry =
  { kind: 'block'; block: BookingBlock } | { kind: 'gap'; fromMin: number; toMin: number };

export interface AgendaGroup {
  column: BoardColumn;
  entries: readonly AgendaEntry[];
}

/** Who didn't come, and who still sits there and hasn't paid. */
const STAYS: readonly BlockState[] = ['no_show', 'arrived'];

/** The day as lists, for screens that have no room for a grid. What is over isn't listed. */
export function agendaGroups(
  day: DayRecord,
  columns: readonly BoardColumn[],
  query: { date: string; today: string; nowMs: number; stepMin: number },
): AgendaGroup[] {
  const midnight = localMidnight(query.date, day.utc_offset_min);
  const isToday = query.date === query.today;
  return columns.map((column) => {
    const blocks = column.blocks.filter(
      ({ untilMs, state }) => !isToday || untilMs > query.nowMs || STAYS.includes(state),
    );
    const entries: (AgendaEntry & { at: number })[] = [
      ...blocks.map((block) => ({
        kind: 'block' as const,
        block,
        at: (block.fromMs - midnight) / MINUTE_MS,
      })),
      ...gapsOf(day, column, query).map((gap) => ({ kind: 'gap' as const, ...gap, at: gap.fromMin })),
    ];
    // The sort is stable: a block stands before a gap of the same minute.
    return { column, entries: entries.sort((a, b) => a.at - b.at).map(({ at: _, ...entry }) => entry) };
  });
}

/** When somebody who works that day is free for at least one step. */
export function gapsOf(
  day: DayRecord,
  { working, blocks }: Pick<BoardColumn, 'working' | 'blocks'>,
  { date, today, nowMs, stepMin }: { date: string; today: string; nowMs: number; stepMin: number },
): { fromMin: number; toMin: number }[] {
  const window = serviceBookingDayWindow(date, day.hours.days, day.hours.fallback);
  if (!window || !working) return [];
  const midnight = localMidnight(date, day.utc_offset_min);
  const minuteOf = (ms: number) => (ms - midnight) / MINUTE_MS;
  const step = Math.max(1, stepMin);
  const gaps: { fromMin: number; toMin: number }[] = [];
  // As starts are offered: a gap begins where a booking can.
  const nextStart = (minute: number) => window.open + Math.ceil((minute - window.open) / step) * step;
  let cursor = date === today ? Math.max(window.open, nextStart(minuteOf(nowMs))) : window.open;
  const addUntil = (until: number) => {
    const toMin = Math.min(Math.floor(until), window.close);
    if (toMin - cursor >= step) gaps.push({ fromMin: cursor, toMin });
  };
  // Whoever came early has left early: what is over takes no more of today.
  const isFree = ({ state }: BookingBlock) =>
    state === 'no_show' || state === 'failed' || (state === 'done' && date === today);
  for (const block of blocks) {
    if (isFree(block)) continue;
    addUntil(minuteOf(block.fromMs));
    cursor = Math.max(cursor, nextStart(minuteOf(block.freeMs)));
  }
  addUntil(window.close);
  return gaps;
}
