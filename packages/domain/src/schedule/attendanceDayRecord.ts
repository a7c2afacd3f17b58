import {
  type AttendancePairing,
  type AttendancePunch,
  attendancePairings,
  wholeMinutesBetween,
} from './attendancePairings.ts';

export const ATTENDANCE_FLAGS = [
  'forgot_out',
  'out_without_in',
  'half_break',
  'queued_offline',
  'time_gap_review',
] as const;
export type AttendanceFlag = (typeof ATTENDANCE_FLAGS)[number];

/** Somebody's decision about a punch or a day; the highest `seq` is the latest. */
export interface AttendanceReview {
  seq: number;
  by: string;
}

/** What the back office has decided so far. Maps go by punch id. */
export interface AttendanceReviews {
  acknowledgements: ReadonlyMap<string, AttendanceReview>;
  /** The flags acknowledged on a punch; the empty text stands for all of them. */
  acknowledgedFlags: ReadonlyMap<string, ReadonlySet<string>>;
  punchCorrections: ReadonlyMap<string, AttendanceReview>;
  dayCorrections: readonly (AttendanceReview & { employee: string; date: string })[];
}

export interface AttendanceDayRecord {
  employeeId: string;
  outletId: string;
  businessDate: string;
  in: string | null;
  out: string | null;
  /** Empty without the punch. */
  inPunchId: string;
  outPunchId: string;
  breakMinutes: number;
  workedMinutes: number;
  /** Breaks of which only the one end is known. */
  halfBreaks: readonly AttendancePunch[];
  flags: AttendanceFlag[];
  /** Of these, what somebody still has to look at, and the first punch that it is about. */
  open: { flag: AttendanceFlag; punchId: string }[];
  corrected: boolean;
  correctedBy: string;
  /** Empty while a flag still waits for somebody to look at it. */
  acknowledgedBy: string;
}

/** An employee's day records, one for each clock-in with its clock-out. `now` is in milliseconds. */
export function attendanceDayRecords(
  employeeId: string,
  punches: readonly AttendancePunch[],
  reviews: AttendanceReviews,
  now: number,
): AttendanceDayRecord[] {
  return attendancePairings(punches, now).map((pairing) =>
    attendanceDayRecord(employeeId, pairing, reviews, now),
  );
}

export function attendanceDayRecord(
  employeeId: string,
  pairing: AttendancePairing,
  reviews: AttendanceReviews,
  now: number,
): AttendanceDayRecord {
  const [first] = pairing.punches;
  const flags = flagsOf(pairing);
  const correction = latest([
    ...pairing.punches.map(({ id }) => reviews.punchCorrections.get(id)),
    ...reviews.dayCorrections.filter((day) => day.employee === employeeId && day.date === first.businessDate),
  ]);
  const acknowledgement = latest(pairing.punches.map(({ id }) => reviews.acknowledgements.get(id)));
  const open = flags.flatMap((flag) => {
    const [punch] = openPunches(flag, pairing, reviews, correction !== null);
    return punch ? [{ flag, punchId: punch.id }] : [];
  });
  return {
    employeeId,
    outletId: first.outletId,
    businessDate: first.businessDate,
    in: pairing.in?.at ?? null,
    out: pairing.out?.at ?? null,
    inPunchId: pairing.in?.id ?? '',
    outPunchId: pairing.out?.id ?? '',
    ...minutesOf(pairing, now),
    halfBreaks: pairing.halfBreaks,
    flags,
    open,
    corrected: correction !== null,
    correctedBy: correction?.by ?? '',
    acknowledgedBy: open.length === 0 ? (acknowledgement?.by ?? '') : '',
  };
}

function minutesOf({ in: clockIn, out, forgotOut, breakMinutes }: AttendancePairing, now: number) {
  if (!clockIn || forgotOut) return { breakMinutes: 0, workedMinutes: 0 };
  const minutes = wholeMinutesBetween(clockIn.at, out?.at ?? now);
  return { breakMinutes, workedMinutes: Math.max(0, minutes - breakMinutes) };
}

function flagsOf({ in: clockIn, forgotOut, halfBreaks, punches }: AttendancePairing): AttendanceFlag[] {
  const raised = new Set(punches.flatMap((punch) => punch.flags));
  return ATTENDANCE_FLAGS.filter((flag) => {
    if (flag === 'forgot_out') return forgotOut;
    if (flag === 'out_without_in') return !clockIn;
    // Before anybody knows when they left, it says nothing.
    if (flag === 'half_break') return !forgotOut && halfBreaks.length > 0;
    return raised.has(flag);
  });
}

/** The punches that raise a flag, and that nobody has called all right. */
function openPunches(
  flag: AttendanceFlag,
  { in: clockIn, out, halfBreaks, punches }: AttendancePairing,
  { acknowledgedFlags }: AttendanceReviews,
  corrected: boolean,
): AttendancePunch[] {
  const raising: Record<AttendanceFlag, readonly (AttendancePunch | null)[]> = {
    forgot_out: [clockIn],
    out_without_in: [out],
    half_break: halfBreaks,
    queued_offline: [],
    time_gap_review: corrected ? [] : punches.filter((punch) => punch.flags.includes(flag)),
  };
  return raising[flag].filter((punch) => {
    const seen = punch?.id ? acknowledgedFlags.get(punch.id) : undefined;
    return punch !== null && !seen?.has(flag) && !seen?.has('');
  }) as AttendancePunch[];
}

function latest(reviews: readonly (AttendanceReview | undefined)[]): AttendanceReview | null {
  return reviews.reduce<AttendanceReview | null>(
    (best, review) => (review && review.seq > (best?.seq ?? -1) ? review : best),
    null,
  );
}
