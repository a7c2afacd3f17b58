import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

export const PUNCH_KINDS = ['in', 'out', 'break_start', 'break_end'] as const;
export const PunchKind = OneOf(PUNCH_KINDS);
export type PunchKind = Static<typeof PunchKind>;

/** What a punch or report says that had to wait for the server. */
const Waited = {
  captured_at: Type.Optional(Time),
  sent_at: Type.Optional(Time),
  outlet_id: Type.Optional(IdOf('outlets')),
  device_id: Type.Optional(IdOf('devices')),
};

/** Comes with the face as `picture`. */
export const PunchFields = Type.Object({
  client_event_id: EventId,
  kind: PunchKind,
  surface: Type.Optional(Type.String({ maxLength: 100 })),
  /** Of somebody without an enrolled face, who has tapped their own name. */
  employee_id: Type.Optional(IdOf('employees')),
  /** What the person has answered to "confirm_intent". */
  confirm_kind: Type.Optional(PunchKind),
  confirm_token: Type.Optional(Type.String({ maxLength: 200 })),
  ...Waited,
});
export type PunchFields = Static<typeof PunchFields>;

/** Why the camera knows nobody. */
export const FACE_REASONS = [
  ...(['no_face', 'many_faces', 'face_too_small', 'too_dark', 'backlit', 'no_match', 'blank'] as const),
] as const;

export const PunchAnswer = Type.Object({
  /**
   * "duplicate": this very punch was taken before. "confirm_intent": the person is known, and what they mean isn't.
   * "unmatched": kept, and someone in the office says whose it is.
   */
  status: OneOf(['accepted', 'duplicate', 'already_in', 'confirm_intent', 'not_recognised', 'unmatched']),
  employee: Type.Optional(
    Type.Object({ id: Id, name: Type.String(), nickname: Type.Optional(Type.String()) }),
  ),
  kind: Type.Optional(PunchKind),
  punched_at: Type.Optional(Time),
  /** Of a clock-out. */
  worked_minutes_today: Type.Optional(Type.Integer()),
  /** Of a clock-out, when today's hours wait for a manager: nobody knows how long a break was. */
  lacks_break: Type.Optional(Type.Boolean()),
  since: Type.Optional(Time),
  confirm_token: Type.Optional(Type.String()),
  reason: Type.Optional(OneOf(FACE_REASONS)),
});
export type PunchAnswer = Static<typeof PunchAnswer>;

/** May come with a `picture`. */
export const StaffReportFields = Type.Object({
  client_event_id: EventId,
  /** "attendance": a punch that the camera didn't take. "delete_face": their face is to be forgotten. */
  kind: OneOf(['attendance', 'delete_face']),
  employee_id: IdOf('employees'),
  note: Type.Optional(Type.String({ maxLength: 2000 })),
  /** Of a report about a punch that the camera didn't take. */
  intended_kind: Type.Optional(PunchKind),
  ...Waited,
});
export type StaffReportFields = Static<typeof StaffReportFields>;

/** What the till shows beside the camera: who works there, who has come, and who has left. */
export const AttendanceToday = Type.Object({
  employees: Type.Array(
    Type.Object({ id: Id, name: Type.String(), nickname: Type.String(), has_face: Type.Boolean() }),
  ),
  in: Type.Array(Type.Object({ id: Id, name: Type.String(), at: Time })),
  left: Type.Array(Type.Object({ id: Id, name: Type.String(), in_at: Nullable(Time), out_at: Time })),
  has_breaks: Type.Boolean(),
});
export type AttendanceToday = Static<typeof AttendanceToday>;
