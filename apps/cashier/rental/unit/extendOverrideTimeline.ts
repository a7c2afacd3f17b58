/** Parts of a line, from 0 for now to 1. */
export interface Span {
  from: number;
  to: number;
}

export interface ExtendOverrideTimeline {
  ticks: { at: number; pct: number }[];
  current: Span;
  added: Span;
  booking: Span;
  overlap: Span | null;
  overlapMin: number;
  /** So long they wait from the minute for which they have booked. */
  waitMin: number;
  /** When the unit would be clean for the next guests. */
  readyAt: number;
  /** How they find it when they come. */
  guestMeets: 'inUse' | 'cleaning';
}

/** Guests who play on into the time of others, drawn to scale. All times in seconds. */
export function extendOverrideTimeline(of: {
  now: number;
  currentEnd: number;
  newEnd: number;
  bookingAt: number;
  bufferMin: number;
}): ExtendOverrideTimeline {
  const { now, currentEnd, newEnd, bookingAt } = of;
  const readyAt = newEnd + Math.max(0, of.bufferMin) * 60;
  // The next guests' time goes on beyond it.
  const scale = Math.max(60, readyAt - now) * 1.18;
  const place = (at: number) => Math.min(1, Math.max(0, (at - now) / scale));
  const span = (from: number, to: number): Span => ({ from: place(from), to: place(to) });
  const overlapFrom = Math.max(bookingAt, currentEnd);
  const overlapMin = Math.max(0, Math.round((readyAt - overlapFrom) / 60));
  const times = [...new Set([now, currentEnd, bookingAt, newEnd])].filter((at) => at >= now);
  return {
    ticks: times.sort((a, b) => a - b).map((at) => ({ at, pct: place(at) })),
    current: span(now, currentEnd),
    added: span(currentEnd, newEnd),
    booking: { from: place(bookingAt), to: 1 },
    overlap: overlapMin > 0 ? span(overlapFrom, readyAt) : null,
    overlapMin,
    waitMin: Math.max(0, Math.round((readyAt - bookingAt) / 60)),
    readyAt,
    guestMeets: bookingAt < newEnd ? 'inUse' : 'cleaning',
  };
}
