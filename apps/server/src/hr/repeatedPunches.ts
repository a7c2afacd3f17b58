import type { AttendancePunch } from '@meradin/domain/schedule/attendancePairings';

const HOUR_MS = 3_600_000;
/** Whoever taps “in” again so soon is already in. Later they may have forgotten to tap “out”. */
export const SAME_WORK_MS = 4 * HOUR_MS;
/** Whoever taps the same again so soon wasn't sure whether the first one counted. */
export const SAME_TAP_MS = 10 * 60_000;

/**
 * Two tills without a connection can't know that somebody came in at the other one a moment ago. What a manager has
 * written down was meant.
 */
export function withoutRepeats<Punch extends AttendancePunch & { by: string }>(
  punches: readonly Punch[],
): Punch[] {
  const kept: Punch[] = [];
  for (const punch of [...punches].sort((a, b) => Date.parse(a.at) - Date.parse(b.at))) {
    const isWork = punch.kind === 'in' || punch.kind === 'out';
    const last = isWork ? kept.findLast(({ kind }) => kind === 'in' || kind === 'out') : kept.at(-1);
    const since = last ? Date.parse(punch.at) - Date.parse(last.at) : Number.POSITIVE_INFINITY;
    const limit = punch.kind === 'in' ? SAME_WORK_MS : SAME_TAP_MS;
    const isRepeated = last?.kind === punch.kind && last.outletId === punch.outletId && since < limit;
    if (!isRepeated || punch.by === 'manager') kept.push(punch);
  }
  return kept;
}
