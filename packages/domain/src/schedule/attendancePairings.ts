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
  /** In order, with those of the breaks. */
  punches: Run;
}

/** Nobody works longer at a stretch: after this the clock-out was forgotten. */
export const ATTENDANCE_LONGEST_SESSION_MIN = 16 * 60;

const MINUTE_MS = 60_000;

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
    const breakMinutes = Math.floor(breakMs(run, now) / MINUTE_MS);
    return { in: clockIn, out, breakMinutes, forgotOut: out === null && !atWork, punches: run };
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
function breakMs(run: Run, now: number): number {
  let total = 0;
  let since: number | null = null;
  for (const punch of run) {
    if (punch.kind === 'break_start') since ??= timeOf(punch);
    else if (since !== null) {
      total += timeOf(punch) - since;
      since = null;
    }
  }
  return since === null ? total : total + now - since;
}

function timeOf(punch: AttendancePunch): number {
  return Date.parse(punch.at);
}
