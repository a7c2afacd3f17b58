import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

const Text = (maxLength: number) => Type.String({ maxLength });

/** Whoever they are linked to has left the team, or is linked to somebody else, too. */
const LinkWarning = OneOf(['gone', 'double']);
export type LinkWarning = Static<typeof LinkWarning>;

export const Employee = Type.Object({
  id: Id,
  name: Type.String(),
  nickname: Nullable(Type.String()),
  phone_e164: Nullable(Type.String()),
  job_title: Nullable(Type.String()),
  outlet_ids: Type.Array(IdOf('outlets')),
  user_id: Nullable(IdOf('users')),
  service_staff_id: Nullable(IdOf('service_staff')),
  archived_at: Nullable(Time),
  /** When the camera learned their face. */
  enrolled_at: Nullable(Time),
  photo_url: Nullable(Type.String()),
  /** Works only where whoever asks doesn't. */
  restricted: Type.Boolean(),
  /** Only in the list of all. */
  link_warning: Type.Optional(LinkWarning),
});
export type Employee = Static<typeof Employee>;

/** Somebody who works here already, at the till or with customers. */
export const Candidate = Type.Object({
  name: Type.String(),
  phone_e164: Nullable(Type.String()),
  outlet_ids: Type.Array(IdOf('outlets')),
  user_id: Nullable(IdOf('users')),
  service_staff_id: Nullable(IdOf('service_staff')),
});
export type Candidate = Static<typeof Candidate>;

export const EmployeeList = Type.Object({
  employees: Type.Array(Employee),
  candidates: Type.Array(Candidate),
});
export type EmployeeList = Static<typeof EmployeeList>;

const Details = {
  name: Type.String({ minLength: 1, maxLength: 80 }),
  nickname: Type.Optional(Nullable(Text(40))),
  phone_e164: Type.Optional(Nullable(Text(20))),
  job_title: Type.Optional(Nullable(Text(60))),
  outlet_ids: Type.Array(IdOf('outlets', { anywhere: true }), { minItems: 1, maxItems: 200 }),
};

export const NewEmployee = Type.Object({
  client_event_id: EventId,
  ...Details,
  user_id: Type.Optional(Nullable(IdOf('users'))),
  service_staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
});
export type NewEmployee = Static<typeof NewEmployee>;

export const EmployeeChange = Type.Partial(Type.Object({ ...Details, archived: Type.Boolean() }));
export type EmployeeChange = Static<typeof EmployeeChange>;

export const EnrolmentFields = Type.Object({ consent_version: Text(20) });
