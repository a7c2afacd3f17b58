/*
 * Describes the tables behind attendance and the row types that the routes work with. Punches and
 * staff reports share the fields of whatever comes in from a device, while corrections hold the
 * office's decisions and point at a punch by its id. Faces and settings have no id of their own:
 * they borrow that of the employee or outlet, so there is one row at most for each.
 */
import { PHOTO_DAYS } from '@meradin/domain/hr/faceRules';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { AttendanceSettings } from '@meradin/wire/hr/hours';
import Type from 'typebox';
import { Bytes } from '../core/answer/upload.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';

/**
 * Whoever leaves gets an archived_at and keeps the row, since older punches still need a name, and
 * a punch that waited in a till may date from before they left. A user account belongs to one
 * employee at most, which lets followWorkplaces look for a single row.
 */
export const employees = table(
  'employees',
  Type.Object({
    id: Id,
    name: Type.String(),
    nickname: Nullable(Type.String()),
    phone_e164: Nullable(Type.String()),
    job_title: Nullable(Type.String()),
    outlet_ids: Type.Array(IdOf('outlets')),
    user_id: Nullable(IdOf('users')),
    service_staff_id: Nullable(IdOf('service_staff')),
    created_at: Time,
    archived_at: Nullable(Time),
  }),
  { unique: [['user_id'], ['service_staff_id']] },
);
export type EmployeeRow = RowOf<typeof employees>;

/** By the id of the employee, who has agreed to it. */
export const faces = table(
  'faces',
  Type.Object({
    id: Id,
    numbers: Type.Array(Type.Array(Type.Number())),
    photo: Bytes,
    consent_version: Type.String(),
    /** The manager who was there. */
    consent_by: IdOf('users'),
    created_at: Time,
  }),
  { lookups: [['id']] },
);

/**
 * The two times differ when something had to wait in a till: happened_at is worked out from the
 * till's clock, created_at belongs to the row itself. The client_event_id stays the same when a
 * till sends again, which is how a punch that was already taken is recognised.
 */
const Came = {
  id: Id,
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  device_id: IdOf('devices'),
  kind: Type.String(),
  /** When the picture was taken, or the report written. */
  happened_at: Time,
  created_at: Time,
};

/** Clock-ins and clock-outs as they came. Whatever is put right stands beside them. */
export const punches = table(
  'attendance_punches',
  Type.Object({
    ...Came,
    surface: Type.Optional(Type.String()),
    employee_id: Nullable(IdOf('employees')),
    type: Type.String(),
    picture: Nullable(Bytes),
    has_photo: Type.Boolean({ default: true }),
    queued: Type.Boolean(),
    known_by: OneOf(['face', 'name']),
    flags: Type.Array(Type.String()),
  }),
  {
    indexes: [
      ['outlet_id', 'happened_at'],
      ['happened_at'],
      ['client_event_id'],
      ['has_photo', 'outlet_id', 'happened_at'],
    ],
    lookups: [['id']],
  },
);
export type PunchRow = RowOf<typeof punches>;

/**
 * A report waits for a decision while settled_at is null; the review list asks for just those. The
 * kind “delete_face” asks for a face to be removed, while other kinds become a punch when
 * accepted, with intended_kind as what the person meant to tap.
 */
export const staffReports = table(
  'staff_reports',
  Type.Object({
    ...Came,
    employee_id: IdOf('employees'),
    note: Type.Optional(Type.String()),
    intended_kind: Type.Optional(Type.String()),
    picture: Nullable(Bytes),
    settled_at: Nullable(Time),
  }),
  { indexes: [['outlet_id', 'happened_at'], ['settled_at']], lookups: [['id']] },
);

/** What somebody in the office has decided. */
export const corrections = table(
  'attendance_corrections',
  Type.Object({
    id: Id,
    kind: OneOf(['add', 'void', 'retime', 'assign', 'acknowledge']),
    punch_id: Nullable(IdOf('attendance_punches')),
    employee_id: Nullable(IdOf('employees')),
    outlet_id: Nullable(IdOf('outlets')),
    punch_kind: Nullable(Type.String()),
    at: Nullable(Time),
    flag: Nullable(Type.String()),
    reason: Type.String(),
    by_user_id: IdOf('users'),
    by_name: Type.String(),
    created_at: Time,
    /** The later one holds, also within a millisecond. */
    turn: Type.Integer(),
  }),
  { indexes: [['created_at'], ['turn']] },
);
export type CorrectionRow = RowOf<typeof corrections>;

/** By the id of the outlet; without a row it follows the usual rules. */
export const attendanceSettings = table(
  'attendance_settings',
  Type.Object({ id: Id, ...AttendanceSettings.properties }),
);

/**
 * Photo days come from the second entry of PHOTO_DAYS, so the order of that list matters here.
 */
const USUAL: AttendanceSettings = { has_breaks: false, photo_days: PHOTO_DAYS[1] };

/**
 * What the outlet has set wins over the usual values. Without a row nothing is laid over them, so
 * has_breaks is false. The id is taken off, so that only settings are handed on.
 */
export function attendanceSettingsOf(db: Db, outletId: string): AttendanceSettings {
  const { id: _, ...own } = db.find(attendanceSettings, outletId) ?? { id: '' };
  return { ...USUAL, ...own };
}
