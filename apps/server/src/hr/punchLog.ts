/*
 * Builds the punches of some days as they stand after all corrections, and from them the work of
 * one person. readPunchLog loads the stored punches, then plays the corrections over them in
 * memory, leaving the rows untouched. sessionsOf takes one employee's punches from that log and
 * lets attendanceDayRecords pair them, along with the reviews. One log can serve many employees,
 * so it is read once and passed on.
 */
import {
  type AttendanceDayRecord,
  type AttendanceReview,
  type AttendanceReviews,
  attendanceDayRecords,
} from '@meradin/domain/schedule/attendanceDayRecord';
import type { AttendancePunch } from '@meradin/domain/schedule/attendancePairings';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { withoutRepeats } from './repeatedPunches.ts';
import { type CorrectionRow, corrections } from './rows.ts';

export interface LoggedPunch extends AttendancePunch {
  /**
   * Null while nobody is known for it. Such a punch counts in no one's sessions until a correction
   * assigns it.
   */
  employeeId: string | null;
  queued: boolean;
  /**
   * A stored punch has face or name. It becomes manager when a correction adds or assigns it.
   */
  by: 'face' | 'name' | 'manager';
  hasPhoto: boolean;
}

/** The punches of some days with all that was put right since. */
export interface PunchLog {
  punches: Map<string, LoggedPunch>;
  /** Taken away by somebody. */
  voided: LoggedPunch[];
  reviews: AttendanceReviews;
  /** The last correction of a punch. */
  correctionOf: Map<string, CorrectionRow>;
}

interface StoredPunch {
  id: string;
  employee_id: string | null;
  outlet_id: string;
  kind: string;
  happened_at: string;
  flags: string;
  queued: 0 | 1;
  known_by: 'face' | 'name';
  has_photo: 0 | 1;
}

const DAY_MS = 86_400_000;
/** Work that began or ended on the days around belongs to them, and times may have been put right. */
const AROUND_DAYS = 2;

export function readPunchLog(db: Db, from: string | number, to: string | number): PunchLog {
  // A plain date means midnight UTC. From the 10th to the 12th this loads from the 8th up to, but
  // without, the 14th.
  const begin = new Date(new Date(from).getTime() - AROUND_DAYS * DAY_MS).toISOString();
  const end = new Date(new Date(to).getTime() + AROUND_DAYS * DAY_MS).toISOString();
  const clocks = new Map(db.list(outlets).map((outlet) => [outlet.id, outletClock(outlet)]));
  // The day depends on the outlet's own clock. An outlet that isn't in the list gets the default
  // one.
  const dayOf = (at: string, outletId: string) =>
    businessToday(Date.parse(at), clocks.get(outletId) ?? outletClock());

  // Without their pictures.
  const stored = db.select<StoredPunch>(
    `SELECT id, employee_id, outlet_id, kind, happened_at, flags, queued, known_by, has_photo
    FROM attendance_punches WHERE happened_at >= :begin AND happened_at < :end`,
    { begin, end },
  );
  const punches = new Map(
    stored.map((row): [string, LoggedPunch] => [
      row.id,
      {
        id: row.id,
        employeeId: row.employee_id,
        outletId: row.outlet_id,
        kind: row.kind,
        at: row.happened_at,
        businessDate: dayOf(row.happened_at, row.outlet_id),
        flags: JSON.parse(row.flags),
        queued: row.queued === 1,
        by: row.known_by,
        hasPhoto: row.has_photo === 1,
      },
    ]),
  );

  const acknowledgements = new Map<string, AttendanceReview>();
  const acknowledgedFlags = new Map<string, Set<string>>();
  const punchCorrections = new Map<string, AttendanceReview>();
  const correctionOf = new Map<string, CorrectionRow>();
  const voided: LoggedPunch[] = [];
  // Chosen by when they were made, with no upper end, since a punch may be put right long after
  // its day. The order of turn matters: each correction works on what the ones before it left.
  const decided = db.where(corrections, 'created_at >= :begin ORDER BY turn', { begin });
  decided.forEach((correction, seq) => {
    const { id, kind, employee_id, outlet_id, at } = correction;
    const review = { seq, by: correction.by_name };
    // An added punch lives under the id of its correction, and later corrections name it by that
    // id.
    const punchId = kind === 'add' ? id : correction.punch_id!;
    if (kind === 'add') {
      // Its time isn't held against begin and end, so callers have to cut the log to their days
      // themselves.
      punches.set(id, {
        id,
        employeeId: employee_id,
        outletId: outlet_id!,
        kind: correction.punch_kind!,
        at: at!,
        businessDate: dayOf(at!, outlet_id!),
        flags: [],
        queued: false,
        by: 'manager',
        hasPhoto: false,
      });
    }
    const punch = punches.get(punchId);
    // The punch lies outside the days loaded or was voided by an earlier correction, so there is
    // nothing to change.
    if (!punch) return;
    // Accepting a flag changes nothing about the punch. It returns before correctionOf is set, so
    // the punch doesn't show as corrected. Several flags of one punch gather in one set.
    if (kind === 'acknowledge') {
      acknowledgements.set(punchId, review);
      const flags = acknowledgedFlags.get(punchId) ?? new Set();
      acknowledgedFlags.set(punchId, flags.add(correction.flag ?? ''));
      return;
    }
    // Later corrections overwrite earlier ones, which leaves the last in both maps. An addition
    // counts as one too.
    punchCorrections.set(punchId, review);
    correctionOf.set(punchId, correction);
    if (kind === 'void') {
      // Moved, not just dropped, so that the list of single punches can still show it.
      punches.delete(punchId);
      voided.push(punch);
    } else if (kind === 'assign') punches.set(punchId, { ...punch, employeeId: employee_id, by: 'manager' });
    else if (kind === 'retime') {
      // The day is worked out anew, since another time may belong to another business day.
      punches.set(punchId, { ...punch, at: at!, businessDate: dayOf(at!, punch.outletId) });
    }
  });
  const reviews = { acknowledgements, acknowledgedFlags, punchCorrections, dayCorrections: [] };
  return { punches, voided, reviews, correctionOf };
}

/** The work of one person, in its order. */
export function sessionsOf(log: PunchLog, employeeId: string, now: string): AttendanceDayRecord[] {
  // Picked after the corrections, so a reassigned punch counts for its new owner and no longer for
  // the old one.
  const own = [...log.punches.values()].filter((punch) => punch.employeeId === employeeId);
  return attendanceDayRecords(employeeId, withoutRepeats(own), log.reviews, Date.parse(now));
}
