import { ATTENDANCE_LONGEST_SESSION_MIN } from './attendancePairings.ts';

/** A clock-in or clock-out whose time somebody sets. */
export interface PunchToSet {
  kind: 'in' | 'out';
  /** The other end of the same work, where it is known. */
  other?: string | null;
}

export type PunchTimeProblem = 'before_in' | 'after_out' | 'too_long' | 'in_future';

const MINUTE_MS = 60_000;

/** Why somebody can't have come or left at this time; null when they can. */
export function punchTimeProblem(
  { kind, other }: PunchToSet,
  at: string,
  now: string | number,
): PunchTimeProblem | null {
  const time = Date.parse(at);
  if (other) {
    const minutes = ((time - Date.parse(other)) / MINUTE_MS) * (kind === 'out' ? 1 : -1);
    if (minutes <= 0) return kind === 'out' ? 'before_in' : 'after_out';
    if (minutes > ATTENDANCE_LONGEST_SESSION_MIN) return 'too_long';
  }
  return time > Number(new Date(now)) ? 'in_future' : null;
}
