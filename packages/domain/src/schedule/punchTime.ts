import { ATTENDANCE_LONGEST_SESSION_MIN } from './attendancePairings.ts';

/** A punch whose time somebody sets. */
export interface PunchToSet {
  kind: 'in' | 'out' | 'break_start' | 'break_end';
  /** The other end of the same work or break, where it is known. */
  other?: string | null;
  /** Of a break: the work that it interrupts. */
  work?: { in: string | null; out: string | null } | undefined;
}

export type PunchTimeProblem =
  'before_in' | 'after_out' | 'before_break' | 'after_break' | 'too_long' | 'in_future';

const MINUTE_MS = 60_000;
/** What a time is that lies on the wrong side of the other end. */
const WRONG_SIDE: Record<PunchToSet['kind'], PunchTimeProblem> = {
  in: 'after_out',
  out: 'before_in',
  break_start: 'after_break',
  break_end: 'before_break',
};

/** Whether work or a break ends with it. */
export const isLastEnd = (kind: PunchToSet['kind']): boolean => kind === 'out' || kind === 'break_end';

/** Why somebody can't have come or left at this time; null when they can. */
export function punchTimeProblem(
  { kind, other, work }: PunchToSet,
  at: string,
  now: string | number,
): PunchTimeProblem | null {
  const time = Date.parse(at);
  if (work?.in && time < Date.parse(work.in)) return 'before_in';
  if (work?.out && time > Date.parse(work.out)) return 'after_out';
  if (other) {
    const minutes = ((time - Date.parse(other)) / MINUTE_MS) * (isLastEnd(kind) ? 1 : -1);
    if (minutes <= 0) return WRONG_SIDE[kind];
    if (minutes > ATTENDANCE_LONGEST_SESSION_MIN) return 'too_long';
  }
  return time > Number(new Date(now)) ? 'in_future' : null;
}
