import { ATTENDANCE_FLAGS } from '@meradin/domain/schedule/attendanceDayRecord';
import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';
import { PunchKind } from './attendance.ts';

export const HoursQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  from: Day,
  to: Day,
  employee_id: Type.Optional(IdOf('employees')),
});
export type HoursQuery = Static<typeof HoursQuery>;

/** A clock-in with its clock-out, or one of them alone. */
export const WorkSession = Type.Object({
  date: Day,
  outlet_id: IdOf('outlets'),
  in: Nullable(Time),
  out: Nullable(Time),
  in_punch_id: Nullable(IdOf('attendance_punches')),
  out_punch_id: Nullable(IdOf('attendance_punches')),
  worked_minutes: Type.Integer(),
  break_minutes: Type.Integer(),
  /** Punches of breaks whose other end nobody has tapped. */
  half_breaks: Type.Array(Type.Object({ id: Id, kind: PunchKind, at: Time })),
  flags: Type.Array(OneOf(ATTENDANCE_FLAGS)),
  /** Of these, what nobody has looked at. */
  open_flags: Type.Array(OneOf(ATTENDANCE_FLAGS)),
  /** Who has put it right, and why. */
  corrected_by: Nullable(Type.String()),
  reason: Nullable(Type.String()),
});
export type WorkSession = Static<typeof WorkSession>;

export const PunchRecord = Type.Object({
  id: Id,
  date: Day,
  kind: PunchKind,
  at: Time,
  outlet_id: IdOf('outlets'),
  /** Without a connection, and sent later. */
  queued: Type.Boolean(),
  /** Who says whose it is: the camera, the person who tapped their name, or a manager. */
  by: OneOf(['face', 'name', 'manager']),
  photo_url: Nullable(Type.String()),
  /** Who has put it right, and why. */
  corrected_by: Nullable(Type.String()),
  reason: Nullable(Type.String()),
  /** Taken away: it stands here for whoever wonders, and counts no longer. */
  is_void: Type.Boolean(),
});
export type PunchRecord = Static<typeof PunchRecord>;

export const HoursReport = Type.Object({
  employees: Type.Array(
    Type.Object({
      id: Id,
      name: Type.String(),
      sessions: Type.Array(WorkSession),
      /** Only where one person was asked for. */
      punches: Type.Array(PunchRecord),
    }),
  ),
});
export type HoursReport = Static<typeof HoursReport>;

export const REVIEW_KINDS = [
  ...(['delete_face', 'report', 'unmatched', 'forgot_out', 'out_without_in', 'half_break'] as const),
  'time_gap_review',
] as const;

/** Something that a manager should look at. */
export const ReviewItem = Type.Object({
  kind: OneOf(REVIEW_KINDS),
  /** Of the report, else of the punch. */
  id: Id,
  employee_id: Nullable(IdOf('employees')),
  name: Nullable(Type.String()),
  date: Day,
  at: Time,
  /** Of a report: what the person meant. */
  punch_kind: Nullable(PunchKind),
  /** The other end of the session, where there is one. */
  in: Nullable(Time),
  out: Nullable(Time),
  note: Nullable(Type.String()),
  photo_url: Nullable(Type.String()),
});
export type ReviewItem = Static<typeof ReviewItem>;
export const ReviewList = Type.Object({ items: Type.Array(ReviewItem) });

const Reason = Type.String({ minLength: 1, maxLength: 200 });

/** Stands beside the punches and changes none of them. */
export const NewCorrection = Type.Object({
  client_event_id: EventId,
  kind: OneOf(['add', 'void', 'retime', 'assign', 'acknowledge']),
  /** Of an added one: the punch that it completes. */
  punch_id: Type.Optional(IdOf('attendance_punches')),
  employee_id: Type.Optional(IdOf('employees')),
  outlet_id: Type.Optional(IdOf('outlets')),
  punch_kind: Type.Optional(PunchKind),
  at: Type.Optional(Time),
  flag: Type.Optional(OneOf(ATTENDANCE_FLAGS)),
  reason: Reason,
});
export type NewCorrection = Static<typeof NewCorrection>;

export const ReportDecision = Type.Object({
  client_event_id: EventId,
  decision: OneOf(['accept', 'reject']),
  punch_kind: Type.Optional(PunchKind),
  at: Type.Optional(Time),
  reason: Reason,
});
export type ReportDecision = Static<typeof ReportDecision>;

export const AttendanceSettings = Type.Object({
  has_breaks: Type.Boolean(),
  /** After which pictures of punches are deleted. */
  photo_days: Type.Integer({ minimum: 1, maximum: 365 }),
});
export type AttendanceSettings = Static<typeof AttendanceSettings>;
export const AttendanceSettingsChange = Type.Partial(AttendanceSettings);
