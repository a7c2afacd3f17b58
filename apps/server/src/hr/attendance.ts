/*
 * Takes clock-ins and written reports from tills and stores them as rows. Both routes split the
 * picture from the other fields and let placeOf add the device, the outlet and the time before the
 * insert. Those come from the device's bearer and the server's clock, and no signed-in user is
 * needed.
 */
import { Id, Nullable, Time } from '@meradin/wire/fields';
import { PunchAnswer, PunchFields, StaffReportFields } from '@meradin/wire/hr/attendance';
import Type from 'typebox';
import { pictureType } from '../core/answer/pictureType.ts';
import { Bytes, Upload } from '../core/answer/upload.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';

const Came = {
  id: Id,
  client_event_id: Type.String(),
  outlet_id: Id,
  device_id: Id,
  kind: Type.String(),
  /** When the picture was taken, or the report written. */
  happened_at: Time,
  created_at: Time,
};

/** Clock-ins and clock-outs. Faces aren't compared here: someone in the office says whose each one is. */
export const punches = table(
  'attendance_punches',
  Type.Object({
    ...Came,
    surface: Type.Optional(Type.String()),
    employee_id: Nullable(Id),
    type: Type.String(),
    picture: Bytes,
  }),
  { indexes: [['outlet_id', 'happened_at']] },
);

export const staffReports = table(
  'staff_reports',
  Type.Object({
    ...Came,
    employee_id: Id,
    note: Type.Optional(Type.String()),
    intended_kind: Type.Optional(Type.String()),
    picture: Nullable(Bytes),
  }),
  { indexes: [['outlet_id', 'happened_at']] },
);

/**
 * The later picture replaces a field of that name from the shared shape. A punch must have one; a
 * report may come without.
 */
const Punch = Type.Object({ ...PunchFields.properties, picture: Upload });
const Report = Type.Object({ ...StaffReportFields.properties, picture: Type.Optional(Upload) });

/** The till's own bearer says where it was: people clock in before anyone has signed in. */
const who: Callers = { devices: ['cashier', 'kds', 'cfd'] };

export const attendanceRoutes = resource('attendance', (route) => {
  route.post('/v1/attendance/punches', { body: Punch, answer: PunchAnswer, who }, (call) => {
    const { picture, ...body } = call.body;
    const type = pictureType(picture.bytes);
    // placeOf is spread after the body, so its outlet and time win over fields of the same name
    // sent by the till.
    call.db.insert(punches, { ...body, ...placeOf(call, body), type, picture: picture.bytes });
    return { status: 'unmatched' as const };
  });

  route.post('/v1/attendance/reports', { body: Report, who }, (call) => {
    const { picture, ...body } = call.body;
    // The result is dropped, since reports keep no type.
    if (picture) pictureType(picture.bytes);
    // The id is looked up among the accounts, so a report is about someone with an account.
    const employee_id = call.db.get(users, body.employee_id).id;
    call.db.insert(staffReports, {
      ...body,
      ...placeOf(call, body),
      employee_id,
      picture: picture?.bytes ?? null,
    });
  });
});

/**
 * The device is certain here because both routes admit devices only.
 */
const placeOf = ({ caller, now }: BusinessCall, { captured_at }: { captured_at?: string | undefined }) => ({
  device_id: caller.device!.id,
  outlet_id: caller.device!.outlet_id,
  happened_at: tillTime(captured_at, now),
});
