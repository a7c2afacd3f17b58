/*
 * Arithmetic on spans of time, each a pair of start and end. Units are the caller's affair,
 * provided that spans used together share one. Empty or reversed spans are dropped by subtracting
 * and merging.
 */
import type { RentalSpan } from '../types.ts';

/** What is left of the spans once the cuts are taken out. */
export function subtractSpans(spans: readonly RentalSpan[], cuts: readonly RentalSpan[]): RentalSpan[] {
  let left = spans.filter(([from, to]) => from < to);
  for (const [cutFrom, cutTo] of cuts) {
    left = left.flatMap(([from, to]): RentalSpan[] => {
      if (cutTo <= from || to <= cutFrom) return [[from, to]];
      // A cut past either edge leaves a reversed part, which the filter drops: [0, 60] less [-5,
      // 10] gives [0, -5] and [10, 60].
      const parts: RentalSpan[] = [
        [from, cutFrom],
        [cutTo, to],
      ];
      return parts.filter(([start, end]) => start < end);
    });
  }
  return left.sort(byStart);
}

/** The same time as runs that neither overlap nor touch. */
export function mergeSpans(spans: readonly RentalSpan[]): RentalSpan[] {
  const runs: RentalSpan[] = [];
  for (const [from, to] of [...spans].sort(byStart)) {
    if (from >= to) continue;
    const last = runs.at(-1);
    // Keeps the later end, so a span inside the run cannot shorten it.
    if (last && from <= last[1]) last[1] = Math.max(last[1], to);
    else runs.push([from, to]);
  }
  return runs;
}

export function overlap([a, b]: Readonly<RentalSpan>, [from, to]: Readonly<RentalSpan>): number {
  return Math.max(0, Math.min(b, to) - Math.max(a, from));
}

/**
 * Time shared by two spans counts twice unless they were merged first.
 */
export function totalLength(spans: readonly RentalSpan[]): number {
  return spans.reduce((sum, [from, to]) => sum + to - from, 0);
}

function byStart(a: RentalSpan, b: RentalSpan): number {
  return a[0] - b[0];
}
