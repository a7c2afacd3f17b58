import { type AttendancePairing, type AttendancePunch, attendancePairings } from './attendancePairings.ts';

export const ATTENDANCE_FLAGS = [
  'forgot_out',
  'out_without_in',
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
  flags: AttendanceFlag[];
  /** Of these, what somebody still has to look at. */
  openFlags: AttendanceFlag[];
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
  const openFlags = flags.filter((flag) => !isSettled(flag, pairing, reviews, correction !== null));
  return {
    employeeId,
    outletId: first.outletId,
    businessDate: first.businessDate,
    in: pairing.in?.at ?? null,
    out: pairing.out?.at ?? null,
    inPunchId: pairing.in?.id ?? '',
    outPunchId: pairing.out?.id ?? '',
    ...minutesOf(pairing, now),
    flags,
    openFlags,
    corrected: correction !== null,
    correctedBy: correction?.by ?? '',
    acknowledgedBy: openFlags.length === 0 ? (acknowledgement?.by ?? '') : '',
  };
}

function minutesOf({ in: clockIn, out, forgotOut, breakMinutes }: AttendancePairing, now: number) {
  if (!clockIn || forgotOut) return { breakMinutes: 0, workedMinutes: 0 };
  const until = out ? Date.parse(out.at) : now;
  const minutes = Math.floor((until - Date.parse(clockIn.at)) / 60_000);
  return { breakMinutes, workedMinutes: Math.max(0, minutes - breakMinutes) };
}

function flagsOf({ in: clockIn, forgotOut, punches }: AttendancePairing): AttendanceFlag[] {
  const raised = new Set(punches.flatMap((punch) => punch.flags));
  return ATTENDANCE_FLAGS.filter((flag) => {
    if (flag === 'forgot_out') return forgotOut;
    if (flag === 'out_without_in') return !clockIn;
    return raised.has(flag);
  });
}

function isSettled(
  flag: AttendanceFlag,
  pairing: AttendancePairing,
  { acknowledgedFlags }: AttendanceReviews,
  corrected: boolean,
): boolean {
  const isAcknowledged = (punch: AttendancePunch | null) => {
    const flags = punch?.id ? acknowledgedFlags.get(punch.id) : undefined;
    return flags !== undefined && (flags.has(flag) || flags.has(''));
  };
  if (flag === 'forgot_out') return isAcknowledged(pairing.in);
  if (flag === 'out_without_in') return isAcknowledged(pairing.out);
  if (flag === 'queued_offline' || corrected) return true;
  return pairing.punches.filter((punch) => punch.flags.includes(flag)).every(isAcknowledged);
}

function latest(reviews: readonly (AttendanceReview | undefined)[]): AttendanceReview | null {
  return reviews.reduce<AttendanceReview | null>(
    (best, review) => (review && review.seq > (best?.seq ?? -1) ? review : best),
    null,
  );
}
