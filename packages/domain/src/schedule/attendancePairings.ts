export interface AttendancePunch {
  id: string;
  /** "in", "out", "break_start" or "break_end" */
  kind: string;
  /** ISO time */
  at: string;
  outletId: string;
  businessDate: string;
  flags: readonly string[];
}

/** A clock-in and what follows it until the clock-out, or a clock-out alone. */
type Run = [AttendancePunch, ...AttendancePunch[]];

export interface AttendancePairing {
  in: AttendancePunch | null;
  out: AttendancePunch | null;
  breakMinutes: number;
  /** The clock-out never came. */
  forgotOut: boolean;
  /** Breaks of which only the one end is known. Somebody may still be on the last one. */
  halfBreaks: AttendancePunch[];
  /** In order, with those of the breaks. */
  punches: Run;
}

/** Nobody works longer at a stretch: after this the clock-out was forgotten. */
export const ATTENDANCE_LONGEST_SESSION_MIN = 16 * 60;

const MINUTE_MS = 60_000;

/** As the two times are written, without seconds: 21.30 to 05.45 is 8 hours and a quarter, whenever in the minute. */
export const wholeMinutesBetween = (from: string | number, to: string | number): number =>
  wholeMinute(to) - wholeMinute(from);
const wholeMinute = (at: string | number) => Math.floor(new Date(at).getTime() / MINUTE_MS);

/** Pairs one employee's punches by their times. `now`, in milliseconds, tells who is still at work. */
export function attendancePairings(punches: readonly AttendancePunch[], now: number): AttendancePairing[] {
  const runs: Run[] = [];
  for (const punch of [...punches].sort((a, b) => timeOf(a) - timeOf(b))) {
    const run = runs.at(-1);
    if (run && belongsTo(run, punch)) run.push(punch);
    // A break outside working time says nothing.
    else if (punch.kind === 'in' || punch.kind === 'out') runs.push([punch]);
  }
  return runs.map((run) => {
    const clockIn = run[0].kind === 'in' ? run[0] : null;
    const out = run.find(({ kind }) => kind === 'out') ?? null;
    const atWork = run === runs.at(-1) && clockIn !== null && !isTooLate(clockIn, now);
    return {
      in: clockIn,
      out,
      breakMinutes: breakMinutesOf(run, now),
      forgotOut: out === null && !atWork,
      halfBreaks: halfBreaksOf(run),
      punches: run,
    };
  });
}

function halfBreaksOf(run: Run): AttendancePunch[] {
  return run.filter(({ kind }, at) => {
    if (kind === 'break_end') return run[at - 1]?.kind !== 'break_start';
    return kind === 'break_start' && at < run.length - 1 && run[at + 1]?.kind !== 'break_end';
  });
}

function belongsTo(run: Run, punch: AttendancePunch): boolean {
  const isClosed = run.at(-1)?.kind === 'out';
  return !isClosed && punch.kind !== 'in' && !isTooLate(run[0], timeOf(punch));
}

function isTooLate(clockIn: AttendancePunch, at: number): boolean {
  return at - timeOf(clockIn) > ATTENDANCE_LONGEST_SESSION_MIN * MINUTE_MS;
}

/** A break that nobody ended lasts until the clock-out, or until now. */
function breakMinutesOf(run: Run, now: number): number {
  let total = 0;
  let since: string | null = null;
  for (const { kind, at } of run) {
    if (kind === 'break_start') since ??= at;
    else if (since !== null) {
      total += wholeMinutesBetween(since, at);
      since = null;
    }
  }
  return since === null ? total : total + wholeMinutesBetween(since, now);
}

function timeOf(punch: AttendancePunch): number {
  return Date.parse(punch.at);
}
